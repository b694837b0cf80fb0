/*
 * Keeps the enabled lights in the order in which they came on, and picks the sun among them.
 */
#include "engine/render/Light.h"

#include "engine/render/frame/Lights.h"
#include "engine/render/frame/ShadowMaps.h"

#include <algorithm>

namespace engine {

namespace {
std::vector<Light*> On;
}

void Light::OnEnabled() { On.push_back(this); }
void Light::OnDisabled() { std::erase(On, this); }

Ref<Light> Light::Sun() {
    Light* brightest = nullptr;
    for (Light* light : On)
        if (light->Kind == Shape::Sun && light->Intensity > (brightest ? brightest->Intensity : 0)) brightest = light;
    return brightest;
}

void Light::RenewShadows() { detail::ShadowMaps::RenewAll(); }

// The span is good only until a light goes on or off.
std::span<Light* const> detail::LightsOn() { return On; }

}  // namespace engine
