// For scripts: `2 call do harm` sends somebody who strikes down whoever is next until one calls the police, and then
// stands there until that call gets through. `2 call silence callers` goes after the caller, too, and leaves when
// nobody calls any more.
#include "content/players/Rescuer.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/GlobalAssets.h"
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
        Watch::Add("to the caller", this, [this] { return _caller ? Distance(Here(), Place(*_caller)) : 0.f; });
    }

    void OnFrame() override {
        _caller = Nearest([](const GenericPedestrian& one) { return one.IsCallingSWAT(); });
        const bool hasEnded = std::exchange(_isCalled, bool(_caller)) && !_caller;
        // A car may run over who stands there and calls; then another one has to.
        if (hasEnded && (Silences || game::CityAliveManager::Instance()->inHeat())) return Leave();
        if (_caller && !Silences) return _player->Hands.Rest();
        if (const auto next =
                _caller ? _caller : Nearest([](const GenericPedestrian& one) { return one.CanCallSWAT(); }))
            GoFor(*next);
    }

    void Leave() {
        const bool isInTime = !game::CityAliveManager::Instance()->inHeat();
        Log::Info("the call ", isInTime ? "was cut short" : "got through", " at ", float(Time::Now()));
        Destroy(Object());
    }

    /// Who is far is hit by the beam, as soon as he is in sight.
    void GoFor(const GenericPedestrian& person) {
        constexpr float Near = 3, Flies = 25, Aims = 35, LosesAim = 60;  // metres
        const Vec3 way = Place(person) - Here();
        const float away = glm::length(way);
        Hands& hands = _player->Hands;
        const bool burns = _caller && away > Near && away < (hands.Holds(Controls::Laser) ? LosesAim : Aims) &&
                           !Physics::CastRay(Here(), way, away - 1, game::GlobalAssets::GroundMask);
        hands.Hold(Controls::Laser, burns);
        if (away >= Near) hands.Hold(Controls::Attack, false);
        if (burns) {
            hands.Hold(Controls::Boost, false);
            hands.Walk(Vec3(0));
            return _player->LookAt(Place(person));
        }
        if (away > Flies) return void(_player->FlyTo(Place(person), Flies));
        const bool stands = _player->Land();
        hands.Turn(way);
        if (!stands) return;
        hands.Walk(way);
        if (away < Near) hands.Tap(Controls::Attack);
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
    bool _isCalled = false;
};

const struct Guide : Referable {
    Guide() {
        Script::Offer("do harm", {this, [] { NewObject("culprit")->Add<Culprit>(); }});
        Script::Offer("silence callers", {this, [] { NewObject("culprit")->Add<Culprit>()->Silences = true; }});
    }
} Offered;

}  // namespace
}  // namespace content
