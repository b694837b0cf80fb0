/*
 * Adds one shape to the canvas for each particle of the system on the same object. Places go from
 * the system's space to window pixels and from there to units from the painted rectangle's centre;
 * size, turn and colour are worked out anew from the particle's age in each call.
 */
#include "engine/ui/ParticleImage.h"

#include "engine/render/particles/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Painter.h"

#include <algorithm>
#include <cmath>

namespace engine {

void ParticleImage::Paint(Painter& painter, Vec2) {
    const Ref<ParticleSystem> system = Object()->Get<ParticleSystem>();
    if (!system || system->Count() == 0) return;
    const auto& material = Material ? Material : Painter::MaterialOf(Sprite ? "CanvasPicture" : "CanvasPlain");
    const Rect part = Sprite ? Sprite->Part : Rect{Vec2(0), Vec2(1)};
    const Mat4 toWindow = system->SpaceToWorld();
    const bool isInUnits = system->In == ParticleSettings::Space::Object;  // else sizes are pixels already
    // `Up` is as long as one canvas unit in pixels, so 20 pixels at 2 pixels a unit become 10
    // units. The lower bound prevents a division by zero when the canvas is scaled to nothing.
    const float unit = isInUnits ? 1 : 1 / std::max(glm::length(painter.Now.Up), 1e-5f);
    for (const ParticleSystem::Particle& particle : system->Particles()) {
        const float age = std::min(particle.Age / particle.Life, 1.f);
        const float height = particle.Size * system->Growth.At(age) * unit, turn = Radians(particle.Turn);
        // The particle's number shifts the phase, so particles with the same turn don't flip in
        // step.
        const float seen = Flutters ? std::abs(std::cos(turn * 1.7f + particle.Number * 9)) : 1;
        painter.Add(material,
                    {.Center = painter.Now.FromWindow(Vec2(TransformPoint(toWindow, particle.Place))),
                     .Size = {height * Aspect, height * seen},
                     .Axis = {std::cos(turn), std::sin(turn)},
                     .A = {part.Min, part.Size()},
                     .First = system->Colors.At(age) * particle.Tint * Color * Tint},
                    Sprite ? Sprite->Texture : nullptr);
    }
}

}  // namespace engine
