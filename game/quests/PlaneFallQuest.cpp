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
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/Onlookers.h"
#include "game/session/GameManager.h"
#include "game/traffic/AirWheeler.h"

namespace game {

static constexpr float Deadly = 1000;  // damage

void PlaneFallQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    initialTimer = std::max(1.f, RangeRoll::Roll(difficulty.PlaneFall.InitialTimer));
    catchDistanceThreshold = std::max(1.f, RangeRoll::Roll(difficulty.PlaneFall.CatchDistanceThreshold));
}

void PlaneFallQuest::BeginQuest() {
    for (const Ref<ScreenMarker>& marker : {fallScreenMarker, medicScreenMarker}) marker->Object()->SetActive(false);
    LaunchPlane();
    if (!biPlane) {
        Log::Error("no plane can fly for ", Object()->Name);
        return AbortQuest();
    }
    _bar.Create(BarPreset);
    GameManager::SetMarkerTarget(planeScreenMarker->Object(), biPlane->Object(), Up * 4.f);
    planeScreenMarker->Blink();
    ArmStartRadius(catchDistanceThreshold, {this, &PlaneFallQuest::OnPlaneReached}, biPlane->Object());
}

void PlaneFallQuest::LaunchPlane() {
    currentState = State::CatchToPlane;
    catchTimer = initialTimer;
    if (!airWaypoint || !airWaypoint->isValid()) return;
    const Vec3 from = airWaypoint->GetPath(0), way = Normalised(airWaypoint->GetPath(1) - from);
    biPlane = CityAliveManager::Instance()->ManualSpawnAirVehicle(from, way, airWaypoint, false, 1, true);
    if (!biPlane) return;
    SelectorSpawner::SpawnSelector(Trail, biPlane->Object()->Pose(), biPlane->Object());
    DrawPast();
}

/// It has burnt for a while: one finds it by the line behind it.
void PlaneFallQuest::DrawPast() {
    constexpr int Sides = 3;
    constexpr float Lasts = 20;  // seconds
    Vec3 to = airWaypoint->GetPath(0);
    for (int i = 0; i < Sides; ++i) {
        const Vec3 from = airWaypoint->GetReversedPath(i);
        SelectorSpawner::SpawnSelector(PastTrail, {(from + to) / 2.f, LookRotation(to - from)}, Lasts);
        to = from;
    }
}

// ---- it breaks up ----

void PlaneFallQuest::OnPlaneReached() {
    if (currentState != State::CatchToPlane) return;
    currentState = State::Cutscene;
    planeScreenMarker->Object()->SetActive(false);
    StartRoutine(BreakUp());
    if (CutsceneKey.empty()) return;
    const Ref<SequenceInstance> film = SequenceInstance::PlayFromKey(CutsceneKey, false);
    if (film) film->_onEnd.Add(this, &PlaneFallQuest::OnCutsceneEnd);
}

Routine PlaneFallQuest::BreakUp() {
    constexpr double Bursts = 0.7, Throws = 0.75, GoesOn = 2.2;  // seconds, one after the other
    constexpr float Lasts = 6;
    co_await Seconds(Bursts);
    if (!biPlane) co_return FailQuest();
    const Vec3 nose = biPlane->Object()->ToWorld({0, 0.5f, 2.5f});
    SelectorSpawner::SpawnSelector(BurstEffect, {nose, NoRotation}, biPlane->Object(), Lasts);
    AudioPlayer::PlayAudio("destruction", "explosion", 1, nose, 1, 1, 120, 900);
    GameManager::CameraShake("impact", "flash", 0);
    co_await Seconds(Throws);
    if (!biPlane) co_return FailQuest();
    ThrowOut();
    if (CutsceneKey.empty()) OnCutsceneEnd();
    co_await Seconds(GoesOn);
    if (biPlane) biPlane->TakeDamage(Deadly, Vec3(0), 0, true);
}

void PlaneFallQuest::ThrowOut() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    const SceneObject& plane = *biPlane->Object();
    FallingNPC = city->ManualSpawnPedestrian(plane.ToWorld({2.2f, -2.5f, -1}), LookRotation(X0Z(plane.Forward())),
                                             false, -1, false, false);
    if (!FallingNPC) return;
    FallingNPC->DestroyProp();
    FallingNPC->AlwaysHighestLOD = true;
    FallingNPC->RefreshFadeDistance();
    FallingNPC->FallState(true);
    FallingNPC->PlayVoice(VoiceKind::Panic, true);
    SelectorSpawner::SpawnSelector(PassengerTrail, FallingNPC->Object()->Pose(), FallingNPC->Object());
    _fallsFrom = FallingNPC->Object()->Position().y;
}

void PlaneFallQuest::OnCutsceneEnd() {
    if (!FallingNPC) return FailQuest();
    currentState = State::Falling;
    fallScreenMarker->Object()->SetActive(true);
    GameManager::SetMarkerTarget(fallScreenMarker->Object(), FallingNPC->Object(), Up * 3.5f);
    fallScreenMarker->Blink();
}

// ---- the frame ----

void PlaneFallQuest::TickQuest() {
    const Ref<GenericPedestrian> held = VyrnController::Instance()->Lifting.CurrentLiftingPed;
    switch (currentState) {
        case State::CatchToPlane:
            catchTimer = std::max(0.f, catchTimer - Time::Delta());
            airWaypoint->Object()->Translate(Up * (-Sinks / initialTimer * Time::Delta()));
            _bar.ShowTime(catchTimer, initialTimer);
            if (!biPlane || catchTimer <= 0) FailQuest();
            return;
        case State::Cutscene: return;
        case State::Falling:
            if (!FallingNPC) return FailQuest();
            if (held == FallingNPC) return OnVictimCaught();
            break;
        case State::ToHospital:
            if (!FallingNPC) return FailQuest();
            if (!held && WorldManager::CheckInsideHospital(FallingNPC->Object()->Position())) return OnDelivered();
            fallScreenMarker->Object()->SetActive(!held);  // put down on the way he waits to be carried on
            if (RemainingDistance < 130 && !std::exchange(_isExpected, true)) ExpectHim();
            break;
    }
    ShowDistance();
}

void PlaneFallQuest::ShowDistance() {
    constexpr float Deepest = 400, Low = 70;
    const Vec3 here = FallingNPC->Object()->Position();
    float whole = _carriedFrom, alarm = 0;
    if (currentState == State::Falling) {
        const Hit ground = Physics::CastRay(here, -Up, Deepest, GlobalAssets::GroundMask);
        RemainingDistance = ground ? ground.Distance : here.y;
        whole = _fallsFrom;
        alarm = Low;
    } else {
        RemainingDistance = Distance(here, HospitalDeck());
    }
    _bar.ShowDistance(RemainingDistance, whole, alarm);
}

// ---- in his arms ----

void PlaneFallQuest::OnVictimCaught() {
    currentState = State::ToHospital;
    fallScreenMarker->Object()->SetActive(false);
    FallingNPC->AlwaysHighestLOD = false;
    for (const Ref<ParticleSystem>& trail : FallingNPC->Object()->InChildren<ParticleSystem>()) trail->Stop();
    CityAliveManager::Instance()->PedestrianSpawner.SkipAutoDestroy(FallingNPC->Object());
    AudioPlayer::PlayAudio("Interface", "CelebrationBox", 1, 0.7f);
    GameManager::RadialBlurModifier(1, 0.5f, GameConstants::SmoothUCurve, "caught");
    TavroTimeManager::AddSlomo("caught", 0.25f, 0.6f);

    const Vec3 deck = HospitalDeck();
    RemainingDistance = _carriedFrom = Distance(FallingNPC->Object()->Position(), deck);
    WorldManager::SetHospitalMarker(true);
    medicScreenMarker->Object()->SetActive(true);
    medicScreenMarker->Object()->SetPosition(deck + Up * 3.f);
    medicScreenMarker->SetTarget(medicScreenMarker->Object());
}

/// Where he will see them when he lands.
void PlaneFallQuest::ExpectHim() {
    constexpr float Beyond = 1, Beside = 1.5f;  // metres
    const Vec3 deck = HospitalDeck(), way = X0Z_Normalize(deck - VyrnController::Instance()->Object()->Position());
    const Vec3 aside = glm::cross(Up, way);
    for (const float side : {-1.f, 1.f})
        Medics->Invite(deck + way * Beyond + aside * (side * Beside), deck - way * Beyond, PedestrianPreset::DoctorB);
}

void PlaneFallQuest::OnDelivered() {
    constexpr int All = 3;
    Medics->Join(FallingNPC);
    Medics->Cheer(All);
    SucceedQuest();
}

/// The deck on its roof; the yard if there is none.
Vec3 PlaneFallQuest::HospitalDeck() {
    constexpr float Above = 200;
    const Vec3 middle = WorldManager::HospitalPoint()->Position();
    const Hit deck = Physics::CastRay(middle + Up * Above, -Up, 2 * Above, GlobalAssets::GroundMask);
    return deck ? deck.Point : middle;
}

// ---- the end ----

void PlaneFallQuest::CleanupQuest(QuestResult result) {
    _bar.Destroy();
    WorldManager::SetHospitalMarker(false);
    Medics->Leave();
    if (result == QuestResult::Failed && currentState == State::CatchToPlane)
        GoDown();
    else if (biPlane && biPlane->Health > 0)
        Destroy(Ref<SceneObject>(biPlane->Object()));
}

/// One sees it fall, wherever one is.
void PlaneFallQuest::GoDown() {
    constexpr float Longest = 20;  // seconds
    if (!biPlane) return;
    biPlane->ConfirmCrash = true;
    biPlane->_rigidbody()->UsesGravity = true;
    biPlane->_rigidbody()->Damping = 0.05f;
    Destroy(Ref<SceneObject>(biPlane->Object()), Longest);
}

}  // namespace game
