// What the city does when the game's authors have declared a day a special one.
#include "content/interface/Confetti.h"
#include "content/scenes/menu/MenuScene.h"
#include "game/online/EventManager.h"

namespace content {

using namespace engine;

void PutEvents(const Panel& screen) {
    const auto events = NewObject("Events")->Add<game::EventManager>();
    const Ref<ParticleSystem> confetti = PutConfetti(screen, "Feast", {T, 0, -20, 10, 10});
    events->events.push_back({.EventName = "feast"});
    events->events.back().OnEventEnter.Wire(confetti.Raw(), [confetti] { confetti->Play(); });
}

}  // namespace content
