#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class BuildingRenderer;
class SingleBuilding;

/// Brings buildings down. A part of the `WorldManager`.
class BuildingDestructionSystem : public Part {
public:
    void Initialize(const Ref<BuildingRenderer>& renderer) {}
    void CreateBuildingDestruction(const Ref<SingleBuilding>& building) {}
};

}  // namespace game
