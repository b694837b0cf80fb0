/*
 * Adds up the winds of all enabled zones.
 */
#include "engine/animation/WindZone.h"

namespace engine {

void WindZone::OnEnabled() { All.Add(*this); }
void WindZone::OnDisabled() { All.Remove(*this); }

Vec3 WindZone::Velocity(float& turbulence) {
    Vec3 sum(0);
    turbulence = 0;
    All.ForEach("blowing", [&](WindZone& zone) {
        // Opposite winds cancel out, but the turbulence is that of the gustiest zone, not a sum.
        sum += zone.Wind.Velocity(zone.Object()->Rotation());
        turbulence = std::max(turbulence, zone.Wind.Turbulence);
    });
    return sum;
}

}  // namespace engine
