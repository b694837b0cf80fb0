/*
 * Takes the hero through four states: he reaches a burning plane in time, a sequence breaks it up,
 * he catches whoever falls, and he carries her to the hospital. TickQuest runs the step of
 * currentState and then the bar. The start radius leads into the sequence, its routine into the
 * fall, and the catch into the way to the hospital. UpdateBar also measures RemainingDistance,
 * which Carry reads in the next frame.
 */
#include "game/quests/PlaneFallQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/city/WorldManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/quests/Onlookers.h"
#include "game/quests/Rescue.h"
#include "game/session/GameManager.h"
#include "game/traffic/AirWheeler.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

void PlaneFallQuest::OnCreated() {
    SetActiveSafe(fallScreenMarker, false);
    SetActiveSafe(medicScreenMarker, false);
}

// StartQuest calls this before BeginQuest, so LaunchPlane already copies the rolled time. At least
// 1 second keeps the division by catchTimerTotal in Approach finite.
void PlaneFallQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    initialTimer = std::max(1.f, RangeRoll::Roll(difficulty.PlaneFall.InitialTimer));
    catchDistanceThreshold = std::max(1.f, RangeRoll::Roll(difficulty.PlaneFall.CatchDistanceThreshold));
}

void PlaneFallQuest::BeginQuest() {
    if (!airWaypoint || !airWaypoint->isValid()) {
        Log::Error(Object()->Name, " has no way for its plane");
        return AbortQuest();
    }
    hero = GameManager::Instance()->VyrnController;
    hospitalPoint = WorldManager::HospitalPoint();
    _bar.Create(questBarPrefab);
    LaunchPlane();
    // LaunchPlane may have called the quest off, and its bar is gone by then.
    if (IsRunning()) UpdateBar();
}

void PlaneFallQuest::LaunchPlane() {
    constexpr float Above = 0.35f;  // metres
    currentState = State::CatchToPlane;
    catchTimer = catchTimerTotal = initialTimer;
    const Vec3 from = airWaypoint->GetPath(0), heading = Normalised(airWaypoint->GetPath(1) - from);
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        biPlane = city->ManualSpawnAirVehicle(from, heading, airWaypoint, false, GameConstants::BIPLANE_INDEX, true);
    if (!biPlane || !cutscene) {
        Log::Error(Object()->Name, biPlane ? " has no sequence in which its plane breaks up" : " has no plane");
        return AbortQuest();
    }
    SelectorSpawner::SpawnSelector(Trail, biPlane->Object()->Pose(), biPlane->Object());
    DrawPast();
    LeadTo(biPlane->Object(), Up * Above);
    ArmStartRadius(catchDistanceThreshold, {this, &PlaneFallQuest::OnPlaneReached}, biPlane->Object());
}

/// It has burnt for a while: one finds it by the line behind it.
void PlaneFallQuest::DrawPast() {
    constexpr int Sides = 3;
    constexpr float Lasts = 20;  // seconds
    Vec3 to = airWaypoint->GetPath(0);
    // Works backwards from the first corner: a piece lies halfway between two successive points
    // and faces the newer one. Points at x 0 and x 100 give a piece at x 50.
    for (int i = 0; i < Sides; ++i) {
        const Vec3 from = airWaypoint->GetReversedPath(i);
        SelectorSpawner::SpawnSelector(PastTrail, {(from + to) / 2.f, LookRotation(to - from)}, Lasts);
        to = from;
    }
}

// ---- it breaks up ----

bool PlaneFallQuest::IsHeBusy() const { return VyrnState::InPursuit() || hero->state->CombatModeCamera; }

/// It goes round, and may come near by itself: who is hunted or fights isn't torn out of that, unless he flies straight
/// there.
bool PlaneFallQuest::CanMeetHim() const {
    // A busy hero who flies 20 degrees past the plane is met; at 40 degrees he isn't, and
    // MeetHimLater keeps asking until he turns to it or is free.
    constexpr float Straight = 30;  // degrees
    if (!IsHeBusy()) return true;
    if (!biPlane || hero->state->state != VyrnState::State::Flight) return false;
    const Vec3 way = biPlane->Object()->Position() - hero->Object()->Position();
    return Angle(hero->CapsuleController->Velocity(), way) < Straight;
}

void PlaneFallQuest::OnPlaneReached() { StartRoutine(PlayCutscene()); }

Routine PlaneFallQuest::PlayCutscene() {
    // Approach stops with this state: PlaySequence may have to wait for another sequence, and
    // meanwhile neither the clock nor the plane's height may run down.
    currentState = State::Cutscene;
    if (QuestMarker) QuestMarker->Visible = false;  // and no longer highlighted
    cutscene->_onStart.Add(this, &PlaneFallQuest::OnCutsceneStart);
    cutscene->_onEnd.Add(this, &PlaneFallQuest::TurnHeroToFall);  // before the camera is behind him again
    co_await PlaySequence(cutscene);
    OnCutsceneEnd();
}

// The quest's object takes the plane's place before the plane is hidden. TurnHeroToFall and
// ThrowOut then measure from it.
void PlaneFallQuest::OnCutsceneStart() {
    if (!biPlane) return;
    Object()->SetPosition(biPlane->Object()->Position());
    biPlane->Object()->SetActive(false);
}

void PlaneFallQuest::TurnHeroToFall() {
    const Vec3 way = X0Z(Object()->Position() - hero->Object()->Position());
    if (SquaredLength(way) > 1) hero->SetRotationForced(LookRotation(way));
}

// Leads from the sequence into the fall. The person must exist first, since ThrowOut and
// ShowWhoFalls use FallingNPC unchecked. ThrowOut comes before ShowWhoFalls, because the camera
// aims at the place where it puts her.
void PlaneFallQuest::OnCutsceneEnd() {
    const Ref<SceneObject> made = Victim ? Victim->SpawnedObject() : nullptr;
    FallingNPC = made ? made->Get<GenericPedestrian>() : nullptr;
    if (!FallingNPC) {
        Log::Error("nobody falls out of the plane of ", Object()->Name);
        return AbortQuest();
    }
    StartRoutine(ExplodePlane());
    _bar.ShowStage(1);
    currentState = State::Falling;
    SetActiveSafe(fallScreenMarker, true);
    ThrowOut();
    ShowWhoFalls();
}

void PlaneFallQuest::ThrowOut() {
    constexpr float Above = 50, Head = 3.5f;  // metres
    const SceneObject& person = *FallingNPC->Object();
    FallingNPC->Object()->SetPose(
        {Object()->Position() + Up * Above, LookRotation(X0Z_Normalize(Random::Direction()))});
    FallingNPC->AlwaysHighestLOD = true;
    FallingNPC->RefreshFadeDistance();
    FallingNPC->FallState(true);
    FallingNPC->PlayVoice(VoiceKind::Panic, true);
    SelectorSpawner::SpawnSelector(PassengerTrail, person.Pose(), FallingNPC->Object());
    if (!fallScreenMarker) return;
    GameManager::SetMarkerTarget(fallScreenMarker->Object(), FallingNPC->Object(), Up * Head);
    fallScreenMarker->Blink();
}

/// Above the hero's shoulder, wherever he came from.
void PlaneFallQuest::ShowWhoFalls() {
    constexpr float Aside = 4, Below = 8;  // degrees
    const Ref<CamControl> camera = CamControl::Instance();
    if (!camera) return;
    const Vec3 way = FallingNPC->Object()->Position() - hero->Object()->Position();
    // The camera aims 4 degrees beside her and 8 degrees lower, which keeps her off the centre. If
    // she is 40 metres ahead and 30 up, she stands at about 37 degrees, so the pitch is 8 - 37 =
    // -29: negative looks up.
    const float pitch = Below - Degrees(std::atan2(way.y, std::hypot(way.x, way.z)));
    camera->SetYawPitch(Degrees(std::atan2(way.x, way.z)) - Aside,
                        std::clamp(pitch, camera->pitchClamp.x, camera->pitchClamp.y), false);
}

// Brings back the plane that OnCutsceneStart has hidden, and two seconds later deals it 1000
// damage. It is checked again after the wait, as it may be gone by then.
Routine PlaneFallQuest::ExplodePlane() {
    constexpr float Deadly = 1000;
    if (!biPlane) co_return;
    biPlane->Object()->SetActive(true);
    co_await Seconds(2);
    if (biPlane) biPlane->TakeDamage(Deadly, biPlane->Object()->Position(), 0, true);
}

// ---- the frame ----

void PlaneFallQuest::TickQuest() {
    switch (currentState) {
        case State::CatchToPlane: Approach(); break;
        case State::Cutscene: break;
        case State::Falling: Fall(); break;
        case State::ToHospital: Carry(); break;
    }
    // A step may have ended the quest. After a catch, given a hospital point, this already
    // measures the way there, so Carry doesn't take the last height above the ground for it.
    if (IsRunning()) UpdateBar();
}

void PlaneFallQuest::Approach() {
    if (!biPlane) return AbortQuest();                               // somebody else has brought it down
    if (StartRadius && StartRadius->IsInside && IsHeBusy()) return;  // it waits for him
    catchTimer -= Time::Delta();
    // With 95 metres and 100 seconds the path sinks 0.95 metres a second. The return above stops
    // this together with the clock, so both run out at the same time.
    airWaypoint->Object()->Translate(Up * (-Sinks / catchTimerTotal * Time::Delta()));
    if (catchTimer <= 0) FailQuest();
}

Ref<GenericPedestrian> PlaneFallQuest::InHisArms() const { return hero ? hero->Lifting.CurrentLiftingPed : nullptr; }

void PlaneFallQuest::Fall() {
    // Checked first: with nobody falling and nobody in his arms the comparison below would hold,
    // and count as a catch.
    if (!FallingNPC) return FailQuest();
    if (InHisArms() == FallingNPC) OnVictimCaught();
}

void PlaneFallQuest::Carry() {
    constexpr float Near = 130, Beside = 40;  // metres
    if (!FallingNPC) return FailQuest();
    const Vec3 here = hero->Object()->Position();
    const bool isSetDown = InHisArms() != FallingNPC;  // whoever else he takes up
    // Acts at the moment he sets her down or takes her up; it starts as false, since he holds her
    // when this state begins. Set down inside the hospital she is brought, anywhere else she
    // waits.
    if (std::exchange(_isSetDown, isSetDown) != isSetDown) {
        if (isSetDown && WorldManager::CheckInsideHospital(here)) return OnBrought();
        LetWait(isSetDown);
    }
    if (isSetDown) {
        if (Distance(here, FallingNPC->Object()->Position()) > Beside) FailQuest();
    } else if (RemainingDistance < Near && !_isExpected) {
        // Within 130 metres, and with her in his arms, the medics are asked again each frame until
        // they agree.
        _isExpected = Medics->ExpectAtHospital(here);
    }
}

/// Whom he has set down on the way he can take up again, until he leaves her there.
void PlaneFallQuest::LetWait(bool waits) {
    constexpr Vec3 OverHer{0, 2, 0};  // metres
    Rescue::SetScriptedState(FallingNPC, waits);
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance(); city && waits)
        city->PedestrianSpawner.UnSkipNearFilter(FallingNPC->Object());  // or he couldn't
    if (!medicScreenMarker) return;
    if (waits)
        GameManager::SetMarkerTarget(medicScreenMarker->Object(), FallingNPC->Object(), OverHer);
    else
        GameManager::SetMarkerTarget(medicScreenMarker->Object(), hospitalPoint, Vec3(0));
}

void PlaneFallQuest::UpdateBar() {
    constexpr float Low = 70, Beyond = 100, Waist = 2;  // metres
    if (currentState == State::CatchToPlane) return _bar.ShowTime(std::max(catchTimer, 0.f), catchTimerTotal);
    if (currentState == State::Falling && FallingNPC) {
        const Vec3 here = FallingNPC->Object()->Position();
        // The ray reaches 100 metres below height zero. From a height of 150 it is 250 long;
        // ground at 148 leaves 146 to show, and without a hit it shows 250.
        const float longest = std::max(here.y, 0.f) + Beyond;
        const Hit ground = Physics::CastRay(here, -Up, longest, GlobalAssets::GroundMask);
        RemainingDistance = std::max(ground ? ground.Distance - Waist : longest, 0.f);
        // The longest distance so far counts as a full bar, so it begins full and stays within its
        // range if the distance grows.
        _whole = std::max(_whole, RemainingDistance);
        _bar.ShowDistance(RemainingDistance, _whole, Low);
    }
    if (currentState == State::ToHospital && hero && hospitalPoint) {
        RemainingDistance = Distance(hero->Object()->Position(), hospitalPoint->Position());
        _whole = std::max(_whole, RemainingDistance);
        _bar.ShowDistance(RemainingDistance, _whole, 0);
    }
}

// ---- in his arms ----

void PlaneFallQuest::OnVictimCaught() {
    Regret = Fault;  // the ground can't be faster any more
    SetActiveSafe(fallScreenMarker, false);
    KeepVictimSpawned();
    FallingNPC->AlwaysHighestLOD = false;
    for (const Ref<ParticleSystem>& trail : FallingNPC->Object()->InChildren<ParticleSystem>()) trail->Stop();
    AudioPlayer::PlayAudio("Interface", "CelebrationBox", 1, 0.7f);
    CameraFeel::RadialBlurModifier(1, 0.5f, GameConstants::SmoothUCurve, "caught");
    TavroTimeManager::AddSlomo("caught", 0.25f, 0.6f);
    if (hospitalPoint && medicScreenMarker) {
        SetActiveSafe(medicScreenMarker, true);
        GameManager::SetMarkerTarget(medicScreenMarker->Object(), hospitalPoint, Vec3(0));
    }
    currentState = State::ToHospital;
    // The way to the hospital needs its own maximum: a longer one left from the fall would show
    // the bar partly empty from the start.
    _whole = 0;
    WorldManager::SetHospitalMarker(true);
    _bar.ShowStage(2);
}

void PlaneFallQuest::KeepVictimSpawned() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    city->PedestrianSpawner.SkipAutoDestroy(FallingNPC->Object());
    city->PedestrianSpawner.SkipNearFilter(FallingNPC->Object());
}

void PlaneFallQuest::OnBrought() {
    constexpr float GladAfter = 0.35f, Beside = 1;  // seconds, metres
    // Both cheers come before SucceedQuest, because that runs CleanupQuest at once, which lets her
    // go and makes the medics leave.
    MakeCheer(FallingNPC, GladAfter);
    Medics->ComeTo(FallingNPC->Object()->Position(), Beside);
    SucceedQuest();
}

// ---- the end ----

void PlaneFallQuest::CleanupQuest(QuestResult result) {
    if (QuestMarker) QuestMarker->Visible = false;
    // currentState still tells where the quest ended. If he was too late for the plane, it goes
    // down in sight; otherwise a plane with health left is removed, and one without is left alone.
    if (result == QuestResult::Failed && currentState == State::CatchToPlane)
        GoDown();
    else if (biPlane && biPlane->Health > 0)
        Destroy(biPlane->Object());
    Rescue::LetGo(FallingNPC);
    Medics->Leave();
    WorldManager::SetHospitalMarker(false);
    _bar.Destroy();
}

/// One sees it fall, wherever one is.
void PlaneFallQuest::GoDown() {
    constexpr float Longest = 20;  // seconds
    if (!biPlane) return;
    // EndQuest destroys the quest's object right after the cleanup, so the plane has to fall by
    // itself: with gravity, little damping and 20 seconds until it is removed.
    biPlane->ConfirmCrash = true;
    biPlane->_rigidbody()->UsesGravity = true;
    biPlane->_rigidbody()->Damping = 0.05f;
    Destroy(biPlane->Object(), Longest);
}

void PlaneFallQuest::SetActiveSafe(const Ref<ScreenMarker>& marker, bool active) {
    if (marker) marker->Object()->SetActive(active);
}

}  // namespace game
