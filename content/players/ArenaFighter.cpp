// Somebody who fights in the arena by the same keys and the same mouse as a player. `2 call arena` brings the hero into
// its ring, `2 call arena fight` makes him fight there, `2 call arena few` leaves six bats, and `2 call arena many`
// brings a hundred again.
#include "content/arena/Arena.h"
#include "content/players/Hands.h"
#include "engine/core/Log.h"
#include "engine/input/Script.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/enemies/BatBunch.h"
#include "game/foundation/Controls.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"

#include <algorithm>

namespace content {

using namespace engine;
using game::BatSwarmChallenge;

namespace {

class Fighter : public Component {
    void OnStarted() override {
        Watch::Add("arena", this, [] { return Json(Told()); });
        Watch::Add("bats", this, [] { return BatSwarmChallenge::Instance()->Swarm->KilledCount(); });
    }
    static std::string Told() {
        const BatSwarmChallenge& arena = *BatSwarmChallenge::Instance();
        return arena.isIntroPlaying ? "intro" : arena.isActive ? "fight" : arena.isEnding ? "end" : "none";
    }
    void OnFrame() override {
        const BatSwarmChallenge& arena = *BatSwarmChallenge::Instance();
        if (std::exchange(_fights, arena.isActive) && !_fights) {
            Log::Info("arena: ", arena.Swarm->KilledCount(), " bats after ", arena.elapsed, " s, health ",
                      game::VyrnState::Instance()->Health);
            _hands.Rest();
        }
        if (!_fights) return;
        const game::VyrnState& hero = *game::VyrnState::Instance();
        constexpr float Tired = 3, Rested = 50;
        _burns = hero.Energy > (_burns ? Tired : Rested);
        _hands.Turn(ToNextBat(arena));
        _hands.Hold(game::Controls::Laser, _burns);
        if (_burns)
            _hands.Hold(game::Controls::Attack, false);
        else
            _hands.Tap(game::Controls::Attack);
    }

    /// The one that he sees nearest to where he looks.
    static Vec3 ToNextBat(const BatSwarmChallenge& arena) {
        const SceneObject& eye = *Camera::Main()->Object();
        Vec3 next = eye.Forward();
        float least = 1e9f;
        for (const Ref<game::VyrnCombatTarget>& bat : arena.Swarm->Object()->InChildren<game::VyrnCombatTarget>()) {
            const Vec3 way = bat->Object()->Position() - eye.Position();
            const float costs = Angle(way, eye.Forward()) + glm::length(way);
            if (bat->Health <= 0 || costs >= least) continue;
            least = costs;
            next = way;
        }
        return next;
    }

    void OnDisabled() override { _hands.Rest(); }

    Hands _hands;
    bool _fights = false, _burns = true;
};

void Enter() {
    game::VyrnController& hero = *game::VyrnController::Instance();
    hero.state->state = game::VyrnState::State::Hover;
    hero.AnimatedBody->Play(game::AnimHashes::Hover, game::AnimatorLayers::Air);
    hero.SetPositionForced(ArenaMiddle);
}

/// Owns what is offered, as long as the program runs.
const struct Guide : Referable {
    Guide() {
        const auto fighter = [] { BatSwarmChallenge::Instance()->Object()->GetOrAdd<Fighter>(); };
        Script::Offer("arena", {this, Enter});
        Script::Offer("arena fight", {this, fighter});
        Script::Offer("arena few", {this, [] { BatSwarmChallenge::Instance()->BatCount = 6; }});
        Script::Offer("arena many", {this, [] { BatSwarmChallenge::Instance()->BatCount = 100; }});
    }
} Offered;

}  // namespace
}  // namespace content
