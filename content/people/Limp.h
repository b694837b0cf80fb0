#pragma once
#include "content/people/Townsfolk.h"

namespace content {

/// Lets a body go: from now on its bones fall as they may. `push` in m/s, away from what threw him; `Rise` is not for
/// him any more.
void GoLimp(const Townsman& man, Vec3 moves, Vec3 push);

}  // namespace content
