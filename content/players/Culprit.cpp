// For scripts: `2 call do harm` sends somebody who strikes down whoever is next until one calls the police, and then
// stands there. `2 call silence callers` goes after the caller, too. Either leaves when nobody calls any more.
#include "content/players/Rescuer.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/platform/Watch.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>

namespace content {
namespace {

using namespace engine;
using game::GenericPedestrian;
namespace Controls = game::Controls;

class Culprit : public Component {
public:
    bool Silences = false;

private:
    void OnStarted() override {
        _player = Object()->Add<Rescuer>();
        _player->Hands.Late = 0.2f;
        _player->SetEnabled(false);
        Watch::Add("caller", this, [this] { return Json(_caller ? Distance(Here(), Place(*_caller)) : -1.f); });
    }
    void OnFrame() override {
        const Ref<GenericPedestrian> caller = Nearest([](const GenericPedestrian& one) { return one.IsCallingSWAT(); });
        if (caller && !_caller) Log::Info("somebody calls at ", float(Time::Now()));
        if (_caller && !caller) return Destroy(Ref<SceneObject>(Object()));
        _caller = caller;
        if (_caller && !Silences) return _player->Hands.Rest();
        if (const auto next =
                _caller ? _caller : Nearest([](const GenericPedestrian& one) { return one.CanCallSWAT(); }))
            GoFor(*next);
    }

    void GoFor(const GenericPedestrian& person) {
        constexpr float Near = 3, Flies = 25;  // metres
        const Vec3 way = Place(person) - Here();
        Hands& hands = _player->Hands;
        if (glm::length(way) >= Near) hands.Hold(Controls::Attack, false);
        if (glm::length(way) > Flies) return void(_player->FlyTo(Place(person), Flies));
        if (!_player->Land()) return hands.Turn(way);
        hands.Turn(way);
        hands.Walk(way);
        if (glm::length(way) < Near) hands.Tap(Controls::Attack);
    }

    static Vec3 Here() { return Rescuer::Here(); }
    static Vec3 Place(const GenericPedestrian& person) { return person.Object()->Position() + Up; }
    static Ref<GenericPedestrian> Nearest(bool (*suits)(const GenericPedestrian&)) {
        constexpr float Seen = 120;  // metres
        auto people = game::CityAliveManager::Instance()->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(
            Here(), Seen);
        std::erase_if(people, [=](const auto& one) { return !suits(*one); });
        const auto nearest =
            std::ranges::min_element(people, {}, [](const auto& one) { return Distance(Here(), Place(*one)); });
        return nearest == people.end() ? nullptr : *nearest;
    }

    Ref<Rescuer> _player;
    Ref<GenericPedestrian> _caller;
};

const struct Guide : Referable {
    Guide() {
        Script::Offer("do harm", {this, [] { NewObject("culprit")->Add<Culprit>(); }});
        Script::Offer("silence callers", {this, [] { NewObject("culprit")->Add<Culprit>()->Silences = true; }});
    }
} Offered;

}  // namespace
}  // namespace content
