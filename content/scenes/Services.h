#pragma once

namespace content {

/// What the scenes in which one plays have of the world outside: ads, notifications, and what friends may see. The
/// first two stay for the whole run.
void AddServices();

}  // namespace content
