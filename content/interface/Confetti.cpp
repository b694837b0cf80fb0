#include "content/interface/Confetti.h"

#include "engine/ui/ParticleImage.h"

namespace content {

using namespace engine;

Ref<ParticleSystem> PutConfetti(const Panel& panel, std::string name, const Spot& spot) {
    const Panel place = panel.Group(std::move(name), spot);
    const Ref<ParticleImage> image = place.Add<ParticleImage>();
    image->Aspect = 0.55f;
    image->Flutters = true;

    const Ref<ParticleSystem> burst = place.Add<ParticleSystem>();
    burst->PlaysWhenEnabled = false;
    burst->UnscaledTime = true;  // most menus hold the game
    burst->Delay = 0.05f;        // what has just appeared is laid out first
    burst->Duration = 0.1f;
    burst->Bursts = {{0, 90}};
    burst->Shape.Axis = Up;
    burst->Shape.Spread = 65;
    burst->Speed = {400, 1900};  // canvas units, as all lengths here
    burst->Drag = 2.2f;
    burst->Gravity = 75;
    burst->Spin = {-420, 420};
    burst->Life = {1.6f, 3};
    burst->Size = {20, 38};
    burst->Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}};
    burst->Tints = {Magenta, Gold, Glove, Color::Hex(0x21B6C4)};
    return burst;
}

}  // namespace content
