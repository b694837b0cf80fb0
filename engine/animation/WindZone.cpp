#include "engine/animation/WindZone.h"

namespace engine {

void WindZone::OnEnabled() { All.push_back(this); }
void WindZone::OnDisabled() { std::erase(All, Ref<WindZone>(this)); }

Vec3 WindZone::Velocity(float& turbulence) {
    Vec3 sum(0);
    turbulence = 0;
    for (const Ref<WindZone>& zone : All) {
        if (!zone) continue;
        sum += zone->Wind.Velocity(zone->Object()->Rotation());
        turbulence = std::max(turbulence, zone->Wind.Turbulence);
    }
    return sum;
}

}  // namespace engine
