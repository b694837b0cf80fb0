#pragma once
#include "content/modelling/Model.h"

namespace content::places {

/// The one that belongs in the gap on the hill, around the hill's origin.
void EighthHead(modelling::Model& t);

}  // namespace content::places
