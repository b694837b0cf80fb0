#pragma once

namespace content {

/// The servers inside the program have something to tell.
void PrintNews();

}  // namespace content
