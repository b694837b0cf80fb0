/*
 * Adds a component to the mutant that makes it leap early and turns one of its leaps into a prompt
 * for the player. A routine asks for a leap every five seconds, and OnFrame watches the animator
 * for the start of each. The first one in view is merely noted; a later one, if the hero is free
 * to act, brings up the prompt. Its outcome goes back to the mutant as IsLeapMet, or is kept until
 * the hero is dead, to mark the fight as failed by the prompt.
 */
#include "content/story/chapter1/park/Leap.h"

#include "engine/animation/Animator.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "game/enemies/SuperMutant.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnState.h"
#include "game/hero/prompts/QTE_Click.h"
#include "game/hud/GameplayHUD.h"
#include "game/session/progress/VariablePass.h"

#include <algorithm>

namespace content::park {

using namespace engine;
using game::SuperMutant;

namespace {

class Leap : public Component {
    void OnStarted() override {
        _mutant = Object()->Get<SuperMutant>();
        StartRoutine(LeapEarly());
    }

    /// Once to be seen, once to be met: by his own turns that would come late, or never.
    Routine LeapEarly() {
        constexpr double Every = 5;  // seconds
        while (!_isMet) {
            co_await Seconds(Every);
            _mutant->IsLeapDue = true;
        }
    }

    void OnFrame() override {
        const game::VyrnState& hero = *game::VyrnState::Instance();
        if (_isMissed && hero.IsDead()) game::VariablePass::Current()->isFailedonQTE = true;
        const Animator& body = *_mutant->Animator;
        // During a blend the next state counts, so a leap is noticed when the blend into it begins
        // and not when it is over.
        const bool leaps = (body.Next(0).Name ? body.Next(0) : body.Current(0)).Name == SuperMutant::PunchState;
        // The exchange stands first so that _leaps is brought up to date in every picture. Only
        // the first picture of a leap gets past this line.
        if (std::exchange(_leaps, leaps) || !leaps || _mutant->IsDead || !IsInView()) return;
        const bool hasHands = !hero.IsDead() && !hero.cutsceneMode && !hero.isDoingAction && !hero.isInsideBuilding();
        // The order matters: the first leap sets _isSeen and goes no further. If he has no hands
        // free at a later one, _isMet stays false and the next leap is tried.
        if (std::exchange(_isSeen, true) && hasHands && !std::exchange(_isMet, true)) Meet();
    }

    bool IsInView() const {
        constexpr float Edge = 0.1f, Chest = 3;  // of the picture; metres: his feet are below it when he is near
        const Vec3 seen = Camera::Main()->WorldToViewport(_mutant->Pivot->Position() + Up * Chest);
        return seen.z > 0 && std::min({seen.x, seen.y, 1 - seen.x, 1 - seen.y}) > Edge;
    }

    void Meet() {
        constexpr float Lasts = 3;  // seconds, of which the second half counts
        const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
        if (!hud) return;
        const Ref<SceneObject> place = hud->NulliteQTE_Parent->Object();
        const Ref<SceneObject> shown =
            game::SelectorSpawner::SpawnSelector({"prompts", "press", 0}, place->Pose(), place);
        const auto prompt = shown ? shown->Get<game::QTE_Click>() : nullptr;
        if (!prompt) return;
        prompt->Duration = Lasts;
        prompt->ShowMissionFailedScreen = false;  // the leap hits him, that is enough
        prompt->onSuccess.Add(this, [this] { _mutant->IsLeapMet = true; });
        prompt->onFail.Add(this, [this] { _isMissed = true; });
    }

    Ref<SuperMutant> _mutant;
    bool _leaps = false, _isSeen = false, _isMet = false, _isMissed = false;
};

}  // namespace

void LetHimMeetLeap(const Ref<SuperMutant>& mutant) { mutant->Object()->Add<Leap>(); }

}  // namespace content::park
