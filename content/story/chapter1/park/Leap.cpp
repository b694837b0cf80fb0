#include "content/story/chapter1/park/Leap.h"

#include "content/texts/Texts.h"
#include "engine/animation/Animator.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "game/enemies/SuperMutant.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnState.h"
#include "game/hero/prompts/QTE_Click.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionData.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/tutorial/Cards.h"
#include "game/tutorial/InstructionPanelManager.h"

#include <algorithm>

namespace content::park {

using namespace engine;
using game::SuperMutant;

namespace {

class Leap : public Component {
    void OnStarted() override { _mutant = Object()->Get<SuperMutant>(); }

    void OnFrame() override {
        const Animator& body = *_mutant->Animator;
        const bool leaps = (body.Next(0).Name ? body.Next(0) : body.Current(0)).Name == SuperMutant::PunchState;
        if (std::exchange(_leaps, leaps) || !leaps || _mutant->IsDead || !IsInView()) return;
        const game::VyrnState& hero = *game::VyrnState::Instance();
        const bool hasHands = !hero.IsDead() && !hero.cutsceneMode && !hero.isDoingAction && !hero.isInsideBuilding();
        if (std::exchange(_isSeen, true) && hasHands && !std::exchange(_isMet, true)) StartRoutine(Meet());
    }

    bool IsInView() const {
        constexpr float Edge = 0.1f;  // of the picture
        const Vec3 seen = Camera::Main()->WorldToViewport(_mutant->Pivot->Position());
        return seen.z > 0 && std::min({seen.x, seen.y, 1 - seen.x, 1 - seen.y}) > Edge;
    }

    Routine Meet() {
        constexpr float Lasts = 3;  // seconds, of which the second half counts
        game::cards::Show({game::cards::MissedPrompt});
        co_await Until([] { return !game::InstructionPanelManager::IsBusy(); });
        const Ref<game::GameplayHUD> hud = game::GameplayHUD::Instance();
        if (!hud || _mutant->IsDead) co_return;
        const Ref<SceneObject> place = hud->NulliteQTE_Parent->Object();
        const Ref<SceneObject> shown =
            game::SelectorSpawner::SpawnSelector({"prompts", "press", 0}, place->Pose(), place);
        const auto prompt = shown ? shown->Get<game::QTE_Click>() : nullptr;
        if (!prompt) co_return;
        prompt->Duration = Lasts;
        prompt->onSuccess.Add(this, [this] { _mutant->IsLeapMet = true; });
        prompt->onFail.Add(this, [prompt] { SayWhy(prompt->IsEarly()); });
    }

    /// The screen that comes now tells how he has lost.
    static void SayWhy(bool isEarly) {
        if (!game::QuestInstructionHUD::Data()) return;
        const auto lost = std::make_shared<game::QuestInstructionData>(*game::QuestInstructionHUD::Data());
        lost->Lost = Say(isEarly ? "objective/1/defeatMutant/early" : "objective/1/defeatMutant/missed");
        game::QuestInstructionHUD::SetData(lost);
    }

    Ref<SuperMutant> _mutant;
    bool _leaps = false, _isSeen = false, _isMet = false;
};

}  // namespace

void LetHimMeetLeap(const Ref<SuperMutant>& mutant) { mutant->Object()->Add<Leap>(); }

}  // namespace content::park
