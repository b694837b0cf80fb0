#pragma once

namespace content {

/// Blood, fire and smoke on whoever is hurt.
void AddGore();

}  // namespace content
