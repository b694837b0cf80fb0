#pragma once
#include "game/city/drawing/BuildingRenderer.h"

namespace content {

/// Gives a renderer all designs with their forms from near to far.
void SetBuildingForms(game::BuildingRenderer& renderer);

/// What the walls of whole buildings are made of. Each building has colours of its own.
std::shared_ptr<engine::Material> WallMaterial(bool withWindowFrames);

/// Those that all buildings share: near ones with their shops, and the boxes that stand for far ones.
const std::shared_ptr<engine::Material>& NearWalls();
const std::shared_ptr<engine::Material>& ShopFronts();
const std::shared_ptr<engine::Material>& FarWalls();

}  // namespace content
