#pragma once
// The small things of streets, roofs, gardens and the beach. Each is written as its pieces: whole they are one mesh;
// when it breaks, every piece flies on its own.
#include "content/modelling/Model.h"
#include "game/foundation/tables/StaticRendererType.h"

namespace engine {
class Material;
class Mesh;
}  // namespace engine

namespace content {

using engine::Color, engine::Vec2, engine::Vec3;
using game::StaticRendererType;
using modelling::DetailLevel, modelling::Model;

/// How a kind of prop looks, how it is found in the scene and how much of it one sees.
struct PropDesign {
    StaticRendererType Kind;
    const char* Name;
    void (*Build)(Model& model);
    int Levels;  ///< 1 to 3 forms, for near, middle and far.
    // Metres at which the second and the third form take over, and at which it is gone.
    float Middle, Far, End;
    bool CastsShadows;

    /// As it stands in the city; `InPieces` for what breaks.
    Model Make(DetailLevel level, Model::Build build = Model::Build::Whole) const;
    /// Made once.
    std::shared_ptr<engine::Mesh> Mesh(DetailLevel level) const;
};

const PropDesign& DesignOf(StaticRendererType kind);

/// Colours each copy by its place, so that all its forms look the same.
std::shared_ptr<engine::Material> PropMaterial(StaticRendererType kind);

/// For tall things: when they stand between the camera and the hero, or up to so many metres beside that, nothing of
/// them is drawn.
void FadeAsAWhole(engine::Material& material, const engine::Mesh& mesh, float width);

namespace props {

// Green.cpp
void Tree(Model& t);
void Bush(Model& t);
void Hedge(Model& t);
void PalmTree(Model& t);
// Street.cpp
void Pole(Model& t);
void Bench(Model& t);
void FireHydrant(Model& t);
void MailBox(Model& t);
void TrashBin(Model& t);
void Fence(Model& t);
// Works.cpp
void GarbageBag(Model& t);
void Dumpster(Model& t);
void Debris(Model& t);
void Container(Model& t);
void TrainTrack(Model& t);
// Beach.cpp
void Umbrella(Model& t);
void DeckChair(Model& t);
// Roofs.cpp
void RoofVent(Model& t);
void RooftopAccess(Model& t);
void WaterTank(Model& t);
void SkyLight(Model& t);
void Antenna(Model& t);
// Billboards.cpp
void Billboard(Model& t);
void AnimatedBillboard(Model& t);
void CornerBillboard(Model& t);

}  // namespace props
}  // namespace content
