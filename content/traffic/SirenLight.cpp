/*
 * Lets two lamps flash in turn. AddTo puts the component on the siren object and hangs one point
 * light and two glares under it. OnLateFrame reads the phase from the clock, so that sirens flash
 * in step without knowing of each other, fades the light and fires a glare at each change of lamp.
 */
#include "content/traffic/SirenLight.h"

#include "content/effects/Emitter.h"
#include "engine/core/Time.h"

#include <cmath>

namespace content {

using engine::Color, engine::Ref, engine::SceneObject;

static constexpr float Rate = 1.4f;  // turns a second, as content/shaders/shared/Finishes.glsl paints the lamps
static constexpr Color Colors[] = {Color::Hex(0xFF3A22), Color::Hex(0x4C86FF)};

void SirenLight::AddTo(const Ref<SceneObject>& siren, float apart, float size) {
    constexpr float Half = 0.5f / Rate;  // seconds
    const Ref<SirenLight> glow = siren->Add<SirenLight>();
    glow->_light = engine::NewObject("light", siren)->Add<engine::Light>();
    glow->_light->Object()->SetLocalPosition({0, 1.8f, 0});
    glow->_light->Kind = engine::Light::Shape::Point;
    glow->_light->Range = 11 * size;
    for (size_t i = 0; i < std::size(Colors); ++i) {
        const Ref<SceneObject> lamp = engine::NewObject("glare", siren);
        lamp->SetLocalPosition({(i ? 0.5f : -0.5f) * apart, 0.08f, 0});
        const Emitter glare{.Name = "glare",
                            .Of = Emitter::Stuff::Sparks,
                            .Count = 1,
                            .Life = {Half, Half},
                            .Size = {0.95f * size, 0.95f * size},
                            .Heat = engine::Curve{{0, 3.2f}, {0.6f, 2.2f}, {1, 0}},
                            .From = Colors[i],
                            .To = Colors[i]};
        glow->_glare[i] = Add(glare, lamp);
        glow->_glare[i]->In = engine::ParticleSettings::Space::Object;
        glow->_glare[i]->Duration = Half / 2;
        glow->_glare[i]->PlaysWhenEnabled = false;
    }
}

void SirenLight::OnLateFrame() {
    constexpr float Bright = 0.7f;
    const double turn = engine::Time::Now() * double(Rate), share = turn - std::floor(turn);
    // The first half of a turn is blue, the second red. At a share of 0.75 red is half through:
    // `since` is 0.5 and the light at 0.7 * 0.75 = 0.525.
    const int lit = share > 0.5 ? 0 : 1;
    const float since = float(share > 0.5 ? share - 0.5 : share) * 2;
    _light->Intensity = Bright * (1 - since * since);
    // Colour and glare are touched only when the lamp changes; _lit starts at -1, so the first
    // frame counts as a change, too.
    if (std::exchange(_lit, lit) == lit) return;
    _light->Color = Colors[lit];
    _glare[size_t(lit)]->Play();
}

}  // namespace content
