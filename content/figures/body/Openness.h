#pragma once
#include "content/figures/body/Stature.h"

namespace content {

/// Keeps soft shadow in the vertices of a finished model (metres): hollows and folds, and what stands before each other
/// when the figure stands. Without it simple figures look like paper.
void BakeOpenness(FigureModel& model, const Stature& stature);

}  // namespace content
