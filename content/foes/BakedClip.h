#pragma once
#include "content/modelling/Model.h"
#include "game/destruction/fracture/FractureCellVATAsset.h"

#include <functional>

namespace content::foes {

/// Where each part of a model is in its parent at a moment of a clip, 0..1; how large, for what comes and goes.
struct PartPose {
    engine::Vec3 Turn{0}, Move{0};  ///< Degrees about its pivot; metres.
    float Size = 1;
};
using PartPoses = std::function<PartPose(std::string_view part, float share)>;

/// Works out in advance how a model moves, so that hundreds of it need no objects: a draw for each moment that is
/// shown. Wear it with `BakedMaterial`.
std::shared_ptr<game::FractureCellVATAsset> Bake(const modelling::Model& model, float seconds, const PartPoses& pose);
std::shared_ptr<engine::Material> BakedMaterial(const game::FractureCellVATAsset& clip, float seenFrom);

}  // namespace content::foes
