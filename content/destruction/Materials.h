#pragma once
#include "engine/render/Material.h"

namespace content {

using MaterialRef = std::shared_ptr<engine::Material>;

const MaterialRef& PiercedWalls();  ///< The walls of the city with holes,
const MaterialRef& BrokenWalls();   ///< and in pieces;
const MaterialRef& BrokenFloors();  ///< what is behind them where a building breaks apart,

/// and the rooms behind the holes. `isEdge`: the broken wall around them, which doesn't move.
const MaterialRef& RoomMaterial(bool isEdge);

MaterialRef WithMotion(MaterialRef material);  ///< For what else breaks.

inline const engine::PropertyId HalfLengthId = "HalfLength";  ///< Of a room, in metres.

}  // namespace content
