/*
 * Lets somebody flee along a timeline whose speed depends on how far behind the hero is.
 * `BeginQuest` needs both the one who flees and his timeline. After that `TickQuest` decides
 * everything in a fixed order: he is gone, the timeline is over, the hero is dead, the hero has
 * lost him; only then are speed and view set. Marker, bar and raised camera are borrowed for the
 * chase, and `PutAway` takes them back.
 */
#include "game/quests/ChaseQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace game {

void ChaseQuest::RollRewards(const SideQuestDifficultyData& difficulty) {
    SetRolledRewards(difficulty.RollChaseRewards());
}

void ChaseQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    TimeOutTimer = std::max(0.1f, RangeRoll::Roll(difficulty.Chase.TimeOutTimer));
    TimeOutDistance = std::max(1.f, RangeRoll::Roll(difficulty.Chase.TimeOutDistance));
}

void ChaseQuest::BeginQuest() {
    if (!Root) Root = Reference;
    if (!Root || !Timeline) {
        Log::Error(*Object(), ": a chase needs somebody who flees and a timeline that moves him");
        return AbortQuest();
    }
    _bar.Create(questBarPrefab);
    ShowMarkers(true);
    LiftView(true);
    Timeline->Play();
}

void ChaseQuest::OnQuestResult(QuestResult result) {
    if (giveRewards) GrantRewards(result);
}

// ---- every frame ----

void ChaseQuest::TickQuest() {
    // While he is missing nothing below is reached, as all of it needs his position.
    if (!Root) {
        if (failOnRootDestroy) FailQuest();
        return;
    }
    if (IsTimelineOver()) return SucceedQuest();
    const Ref<VyrnController> hero = VyrnController::Instance();
    if (!hero) return;
    if (hero->state->IsDead()) {  // else he would get up again for nothing
        // The timeline stands still and the time out of range starts from 0 again. The next frame
        // in which he lives sets the speed anew.
        Timeline->Speed = _outOfRange = 0;
        return;
    }
    // `HasLostHim` and `LeadView` read this, so it has to be fresh before them.
    RemainingDistance = Distance(Root->Position(), hero->Object()->Position());
    if (HasLostHim()) return FailQuest();

    // With the default values, 35 metres are halfway between 10 and 60, and the timeline runs at
    // speed 1.
    const float far = InverseLerp(MinMaxDistance.x, MinMaxDistance.y, RemainingDistance);
    Timeline->Speed = hero->state->cutsceneMode ? cutsceneSpeed : Lerp(MinMaxSpeed.x, MinMaxSpeed.y, far);
    if (hero->state->state == VyrnState::State::Flight) LeadView();
}

/// Also when somebody else has stopped it; a pause of the game doesn't.
bool ChaseQuest::IsTimelineOver() {
    constexpr double EndTolerance = 0.05;  // seconds
    if (!Timeline) return false;
    const double length = Timeline->Duration();
    if (std::isfinite(length) && length > 0 && Timeline->Time() >= length - EndTolerance) return true;
    // A timeline that doesn't play is over only if it has been seen playing before; otherwise the
    // quest would be won before the first frame of the chase.
    if (Timeline->IsPlaying()) return _hasPlayed = true, false;
    return _hasPlayed;
}

bool ChaseQuest::HasLostHim() {
    // One frame within range clears the whole time, so only an unbroken absence loses him. After
    // 2.5 of 5 seconds the danger is 0.5, and the bar pulses at 13 radians a second.
    _outOfRange = RemainingDistance > TimeOutDistance ? _outOfRange + Time::Delta() : 0;
    const float danger = _outOfRange > 0 && TimeOutTimer > 0 ? std::min(1.f, _outOfRange / TimeOutTimer) : 0;
    _bar.ShowLead(RemainingDistance, TimeOutDistance, Lerp(MinMaxPulseSpeed.x, MinMaxPulseSpeed.y, danger));
    return _outOfRange > TimeOutTimer;
}

// ---- what helps the player ----

void ChaseQuest::ShowMarkers(bool visible) {
    if (!QuestMarker) return;
    QuestMarker->Object()->SetActive(true);
    if (visible) QuestMarker->SetTarget(Root, markerOffset);
    QuestMarker->Visible = visible;
    QuestMarker->Highlight(visible);
    _marker = QuestMarker->Object()->Get<ScreenMarker>();
    if (!_marker) return;
    _marker->SetEnabled(visible);
    _marker->SetTarget(Root, markerOffset);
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
    // Only the difference to what this quest has already added goes in: 0.7, then 0 for a repeated
    // call, and -0.7 at the end. Changes that others make to the value meanwhile are kept.
    camera->properties[CamControl::Flying].additionalValues[Above] += by - std::exchange(_lifted, by);
}

// Both the end of the quest and switching off its object lead here, so it must bear being called
// twice.
void ChaseQuest::PutAway() {
    LiftView(false);
    ShowMarkers(false);
    _bar.Destroy();
}

void ChaseQuest::PlaySubtitle(std::shared_ptr<SubtitleData> line) {
    if (const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance()) player->Add(std::move(line));
}

}  // namespace game
