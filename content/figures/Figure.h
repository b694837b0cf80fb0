#pragma once
#include <optional>

#include "content/figures/body/Hair.h"
#include "content/figures/body/HeadBuilder.h"
#include "content/figures/body/Stature.h"
#include "content/figures/clothes/Headgear.h"
#include "content/figures/clothes/Outfit.h"
#include "engine/render/MeshData.h"

namespace content {

struct CapeColours {
    Color Outside, Inside;
};

/// What somebody looks like.
struct Look {
    content::Build Build;
    float Height = 1.8f;  ///< Metres, without hair.
    content::Proportions Proportions;

    Features Face;  ///< `Female` and `Fat` come from the build.
    HairStyle Hair;
    content::Beard Beard = content::Beard::None;
    Color SkinColour = Color::Hex(0xd9a27e), HairColour = Color::Hex(0x5a3a24), EyeColour = Color::Hex(0x3f7fa8);
    Color LipColour = Color::Hex(0, 0);  ///< Transparent: as nature made them.

    std::vector<Headgear> OnHead;
    Outfit Wears;
    std::optional<CapeColours> Cape;
};

/// A finished body, shared by everybody who looks like that.
struct Figure {
    engine::Skeleton Skeleton;
    engine::MeshData Body;
    engine::MeshData Face;    ///< Head and hair, with the blend shapes.
    engine::MeshData Collar;  ///< Where a cape is pinned, see `engine::Cape`; empty without one.
};

Figure MakeFigure(const Look& look);

/// The same person from afar, in one mesh for each number of triangles, falling: 2200 look the same from 10 m on, 900
/// from 25, 350 from 60.
std::vector<engine::MeshData> FarLevels(const Look& look, std::initializer_list<size_t> triangles = {2200, 900, 350});

}  // namespace content
