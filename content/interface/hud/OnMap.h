#pragma once

namespace content {

/// The map's camera, the city as only it sees it, the hero on it, and the place where he wants to go.
void PutMapOfCity();

}  // namespace content
