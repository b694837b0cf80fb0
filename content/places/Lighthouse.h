#pragma once

namespace content {

/// The lamp of the lighthouse looks there, so many degrees below the horizon, and reaches so many times as far as it
/// does every night. Whoever takes it lets it go again.
void PointLighthouse(float compass, float below = 0, float reach = 1);
void FreeLighthouse();

}  // namespace content
