#pragma once
#include "content/figures/Figure.h"

namespace content {

/// Eight people who read at once, each with one strong colour: for crowds in the foreground, and to judge changes by.
std::vector<Look> Townspeople();

}  // namespace content
