#pragma once
#include "engine/core/Event.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class BuildingRenderer;
class SingleBuilding;

/// Brings buildings down. In the place of each comes something that breaks, sinks into the ground and leaves rubble. A
/// part of the `WorldManager`.
class BuildingDestructionSystem : public Part {
public:
    void Initialize(const Ref<BuildingRenderer>& renderer);
    /// To be called before the building counts as destroyed. Waits until the hero is out of all buildings.
    void CreateBuildingDestruction(const Ref<SingleBuilding>& building);
    /// One has come down there, and buries what stands within so many metres. Props of the city know by themselves.
    static inline Event<Vec3, float> OnStreetBuried;

private:
    Routine BeginCollapse(Ref<SingleBuilding> building);
    Ref<SceneObject> CreateImposter(const Ref<SingleBuilding>& building) const;
    Ref<SceneObject> CopyPlainly(const SingleBuilding& building) const;
    Routine SinkImposter(Ref<SingleBuilding> building, Ref<SceneObject> imposterBuilding);
    Routine BuryStreet(Ref<SingleBuilding> building, float radius);
    static void StrikeHero(const SingleBuilding& building);
    static void ScatterDebris(const SingleBuilding& building);

    Ref<BuildingRenderer> _renderer;
    PropertyBlock imposterBlock;  // its lights are out
};

}  // namespace game
