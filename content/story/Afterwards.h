#pragma once

namespace content {

/// What the story leaves in the city. Nobody points it out.
void AddWhatStays();

}  // namespace content
