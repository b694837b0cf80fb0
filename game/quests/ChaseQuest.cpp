#include "game/quests/ChaseQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/timeline/Director.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

namespace game {

void ChaseQuest::StartQuest() {
    if (_isRunning) return;
    if (!Root || !Timeline) {
        Log::Error("a chase needs somebody who flees and a timeline that moves him");
        return End(Result::Aborted);
    }
    _isRunning = true;
    OutOfRange = 0;
    Timeline->Play();
    LiftView(true);
}

void ChaseQuest::UpdateMe() {
    constexpr double EndTolerance = 0.05;  // seconds
    if (!_isRunning) return;
    if (!Root) {
        if (failOnRootDestroy) End(Result::Failed);
        return;
    }
    if (!Timeline->IsPlaying() || Timeline->Time() >= Timeline->Duration() - EndTolerance) return End(Result::Success);

    const Ref<VyrnController> hero = VyrnController::Instance();
    if (!hero) return;
    RemainingDistance = Distance(Root->Position(), hero->Object()->Position());
    OutOfRange = RemainingDistance > TimeOutDistance ? OutOfRange + Time::Delta() : 0;
    if (OutOfRange > TimeOutTimer) return End(Result::Failed);

    const float far = InverseLerp(MinMaxDistance.x, MinMaxDistance.y, RemainingDistance);
    Timeline->Speed = hero->state->cutsceneMode ? cutsceneSpeed : Lerp(MinMaxSpeed.x, MinMaxSpeed.y, far);
    if (hero->state->state == VyrnState::State::Flight) LeadView();
}

/// Only while he is in sight: behind a corner it would lead into the wall.
void ChaseQuest::LeadView() const {
    constexpr LayerMask walls = 1u << Layers::Building | 1u << Layers::Ground;
    const Vec3 from = VyrnController::Instance()->Object()->Position(), there = Root->Position() + markerOffset;
    if (!Physics::CastRay(from, there - from, RemainingDistance, walls, Triggers::Ignored))
        CamControl::Instance()->LeadView(there, LeadsView);
}

void ChaseQuest::LiftView(bool lifted) {
    constexpr size_t Above = 3;  // of the additional values, see `CamControl::View`
    const Ref<CamControl> camera = CamControl::Instance();
    if (!camera) return;
    const float by = lifted ? LiftsView : 0;
    camera->properties[CamControl::Flying].additionalValues[Above] += by - std::exchange(_lifted, by);
}

void ChaseQuest::End(Result result) {
    _isRunning = false;
    LiftView(false);
    OnQuestEnd(result);
}

}  // namespace game
