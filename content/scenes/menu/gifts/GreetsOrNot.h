#pragma once
#include "content/interface/Panel.h"

namespace content {

/// Whoever would rather look for himself isn't led to the gifts when the menu opens. For the keys it belongs to the
/// days.
void PutGreetsOrNot(const Panel& days);

}  // namespace content
