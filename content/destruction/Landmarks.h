#pragma once
#include "content/places/Places.h"
#include "game/city/grid/ChunkLOD_Local.h"

namespace content {

/// Lets a place break in its own way, if it can: the great bridge in sections, the big wheel as a whole. `forms` shows
/// it.
void MakeBreakable(const Place& place, game::ChunkLOD_MultiLocal& forms);

}  // namespace content
