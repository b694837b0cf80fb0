/*
 * Recomputes a light's intensity late in each frame from its first value, a decay, a flicker and,
 * if there is a fire, how far that has kindled.
 */
#include "content/effects/Flash.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

#include <cmath>

namespace content {

void Flash::OnEnabled() { _age = _burns = 0; }

void Flash::OnLateFrame() {
    const auto light = Object()->Get<engine::Light>();
    // Read once, before the first write below. `OnEnabled` leaves it alone, since by then the
    // light may hold a dimmed value.
    if (_full < 0) _full = light->Intensity;
    const float noise = engine::PerlinNoise(_age * 11, 3) * 2 - 1;
    light->Intensity = _full * (Lasts ? 1 : std::exp(-Decay * _age)) * (1 + Flicker * noise);
    if (Fire) {
        constexpr float Kindles = 5;  // a second
        // The fire's yes or no is the goal, 1 or 0, so the light fades in or out within 0.2
        // seconds.
        _burns = engine::MoveTowards(_burns, Fire->IsEmitting(), Kindles * engine::Time::Delta());
        light->Intensity *= _burns;
    }
    if (!Lasts && light->Intensity < _full * 0.01f) light->Intensity = 0;
    _age += engine::Time::Delta();
}

}  // namespace content
