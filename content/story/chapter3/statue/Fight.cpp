#include "content/story/chapter3/statue/Fight.h"

#include "content/effects/StandingWave.h"
#include "content/foes/Tells.h"
#include "content/story/Films.h"
#include "content/story/chapter3/statue/HoldsOut.h"
#include "content/story/chapter3/statue/Statue.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/enemies/InfantBoss.h"
#include "game/enemies/InfantMind.h"

namespace content {

using engine::Ref, engine::SceneObject;

namespace {

/// The wave and the gull. It stands a little farther off than in the film: one would fight inside it.
class StandsStill : public engine::Component {
    static constexpr WavePlace Aside{{165, -3.5f, -1470}, statue::WaveHeads};

public:
    void LetGo() { StartRoutine(Fall()); }

private:
    void OnCreated() override {
        _wave = statue::PutWave(Object());
        _gull = statue::PutGull(Object());
        RaiseStandingWave(*_wave, Aside, 1);
        statue::Dive(*_gull, 0);
    }
    engine::Routine Fall() {
        constexpr float Sinks = 3, Dives = 0.9f;  // seconds
        for (float t = 0; t < Sinks; t += engine::Time::Delta()) {
            RaiseStandingWave(*_wave, Aside, 1 - t / Sinks);
            if (t < Dives)
                statue::Dive(*_gull, t);
            else if (_gull->IsSwitchedOn())
                Splash();
            co_await engine::NextFrame();
        }
        _wave->SetActive(false);
    }
    void Splash() {
        foes::ShowEffect("splash", _gull->Position());
        _gull->SetActive(false);
    }

    Ref<SceneObject> _wave, _gull;
};

}  // namespace

Fight<game::InfantBoss> PutStatueFight() {
    constexpr float Territory = 74;  // metres: it reaches whoever hovers before her, but not her
    const Fight<game::InfantBoss> fight =
        PutInfant({statue::Fights, engine::FromEuler(0, statue::South, 0)}, Territory);
    fight.Foe->Object()->Get<game::InfantMind>()->BlowRadius = 110;  // also who has his back to her robe
    const auto still = engine::NewObject("what it keeps from falling", fight.All)->Add<StandsStill>();
    fight.Foe->OnBeaten.Add(still.Raw(), &StandsStill::LetGo);
    engine::NewObject("what she can bear", fight.All)->Add<statue::HoldsOut>()->Clock =
        fight.All->FirstInChildren<engine::Director>(true);
    return fight;
}

namespace {

/// `2 call statue` plays the film, and the fight after it; `9 call statue suffers` takes half a minute from her.
const struct Trial : engine::Referable {
    Trial() {
        engine::Script::Offer(
            "statue", {this, [this] {
                           game::SequenceInstance::PlayFromKey(films::SkellyStartKey, true)->_onEnd.Add(this, [] {
                               PutStatueFight().All->SetActive(true);
                           });
                       }});
        engine::Script::Offer("statue suffers", {this, [] {
                                                     const auto clock =
                                                         FightPutLast()->FirstInChildren<engine::Director>(true);
                                                     clock->SetTime(clock->Time() + 30);
                                                 }});
    }
} Offered;

}  // namespace
}  // namespace content
