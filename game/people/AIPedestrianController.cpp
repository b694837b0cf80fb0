/*
 * Gives somebody in the street his figure and what he holds, then leads him step by step.
 * RandomizeOutfit sets Animator, and until there is one FixedUpdateMe does nothing. In each fixed
 * step `state` comes first: a fall and a mission's hold have their own short path, while the rest
 * turn, are pushed by the hero's breath and then either decide anew or keep going. Decide and
 * KeepGoing give Agent a place to go, Go tells the Animator how fast he looks, and `_turnSpeed`
 * with `_turnTarget` carries a wish to face the hero into the following steps.
 */
#include "game/people/AIPedestrianController.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/city/levels/LODComponent.h"
#include "game/destruction/gore/BloodTrailParticleEmitter.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/scenery/ApplyColorPalette.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/people/PedestrianFace.h"
#include "game/people/ShooterPedestrianAddon.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GenericEventReceiver.h"

namespace game {

using Layer = PedestrianAnimHashes::PedestrianAnimLayers;

namespace {

constexpr float FallSpeed = 12;     // m/s
constexpr float FallingWidth = 3;   // of his capsule: he is easy to catch
constexpr float TurnsToHero = 200;  // degrees a second

}  // namespace

void AIPedestrianController::OnCreated() {
    GenericPedestrian::OnCreated();
    _capsule = Object()->Get<CapsuleCollider>();
    // RandomizeOutfit sets the priority to 0 for somebody with a gun and puts this value back for
    // anybody else.
    if (TargetCombat) _savedPriority = TargetCombat->Priority;
    _voice = Object()->Get<AudioSource>();
    if (_voice) _voice->Pitch = Random::Range(0.95f, 1.f);
}

/// Whatever he was about ended when he was switched off.
void AIPedestrianController::OnEnabled() {
    GenericPedestrian::OnEnabled();
    // A flag without its routine would stay set, and Decide would keep him standing as if he still
    // reacted.
    if (isReacting && !_reactionRoutine) StopReaction();
    EndBump();
}

void AIPedestrianController::OnStarted() {
    if (state != State::Custom && state != State::Fall && !IsOnStage()) ToggleNavmesh(true);
    // Worked out once, so a later change of ViewAngle has no effect. For 90 degrees it is cos 45,
    // about 0.71, which IsTargetVisible compares with the cosine between his forward and the way
    // to the target.
    _viewCosine = std::cos(Radians(ViewAngle / 2));
    attitude = NPCUtils::RandomAttitude();
    if (TargetCombat) TargetCombat->OnHit.Add(this, &AIPedestrianController::OnHit);
    _decisionTimer = Random::Value();  // not all in the same step
}

void AIPedestrianController::OnDestroyed() {
    if (_bloodTrail) _bloodTrail->Detatch();
}

bool AIPedestrianController::CanInteract() const { return IsCitizen() && state != State::Custom && !HasNoLegs(); }
// Somebody of unknown gender may scream, though CanInteract refuses him. Without a hero there is
// no cutscene to keep quiet for.
bool AIPedestrianController::CanCrowdScream() const {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return gender != NPCGender::Police && gender != NPCGender::Thug && state != State::Custom &&
           !(hero && hero->cutsceneMode);
}
bool AIPedestrianController::IsBlockedBySequence() const {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && hero->cutsceneMode && state != State::Custom;
}

// ---- looks ----

/// His figure comes from the zones of the city; its name tells what he is.
void AIPedestrianController::RandomizeOutfit(int FORCE_OUTFIT_INDEX) {
    const Ref<engine::Animator> look = FORCE_OUTFIT_INDEX < 0
                                           ? CityAliveManager::GetPedestrianVariation(Object()->Position())
                                           : CityAliveManager::GetPedestrianSpecific(FORCE_OUTFIT_INDEX);
    // He keeps whatever Animator he had. If he had none, FixedUpdateMe goes on doing nothing.
    if (!look) {
        Log::Error("there is no figure ", FORCE_OUTFIT_INDEX, " for somebody in the street");
        return;
    }
    Animator = Instantiate(look, Object()->Pose(), Ref<SceneObject>(Object()));
    const SceneObject& figure = *Animator->Object();
    if (const auto palette = figure.Get<ApplyColorPalette>())
        palette->ApplyColorPallete(MPB);
    else
        Log::Error(figure.Name, " has no ApplyColorPalette");

    _head = Animator->Bone(engine::HumanBone::Head);
    // The levels are the children from the second on; the first is left out. A figure with three
    // children fills levels 0 and 1 and leaves level 2 null, which ManageLOD skips.
    for (size_t i = 0; i < std::size(_levels); ++i)
        _levels[i] = i + 1 < figure.Children().size() ? figure.Children()[i + 1] : nullptr;
    _face = _levels[0] ? _levels[0]->FirstInChildren<PedestrianFace>(true) : nullptr;
    if (_face) _face->source = _voice;
    _footsteps = figure.Get<GenericEventReceiver>();

    gender = NPCUtils::GetGender(figure.Name);
    if (gender == NPCGender::Unknown)
        Log::Error("nobody knows what \"", figure.Name, "\" is: its name has no woman, man, swat or thug in it");
    const int walkStyle = NPCUtils::GetWalkStyle(figure.Name);
    const bool hasGun = gender == NPCGender::Police || gender == NPCGender::Thug;
    const auto hold = [&](std::string_view prop, float mode) {
        AttachProp(CityAliveManager::GetProp(prop));
        Animator->SetLayerWeight(Layer::HoldLayer, 1);
        Animator->Set(PedestrianAnimHashes::LayerMode, mode);
    };
    // He holds one thing at most: a gun goes before a handbag, and the limit for outfit props is
    // asked only when neither applies.
    if (hasGun)
        TakeGun();
    else if (walkStyle == 1)
        hold(NPCUtils::HandbagProp, 1);
    else if (NPCBehaviourLimits::CheckBehavior(NPCBehaviourLimits::OutfitProp))
        hold(NPCUtils::OutfitProp, 2);
    if (TargetCombat) TargetCombat->Priority = hasGun ? 0 : _savedPriority;
    Animator->Set(PedestrianAnimHashes::RunMode, PedestrianAnimHashes::RandomRunMode());
    FetchRenderers();
    RefreshFadeDistance();
    if (_lod) {
        constexpr int UntilToldOtherwise = 1;  // most come from afar
        ManageLOD(UntilToldOtherwise);
        _lod->Tell({this, &AIPedestrianController::ManageLOD});
    }
}

void AIPedestrianController::TakeGun() {
    AttachProp(CityAliveManager::GetProp(NPCUtils::GunProp));
    _gun = Object()->Add<ShooterPedestrianAddon>();
    // The prop is attached before this, because the gun's part is handed ActiveProp here.
    _gun->Initailize(Vyrn, Animator, ActiveProp, this);
    Fearless = Attacker = isShooter = true;
    ShowFromAfar(true);
    OnPropDetatch.Add(this, &AIPedestrianController::OnGunDropped);
}
bool AIPedestrianController::Ducks() const { return isShooter && _gun && _gun->Ducks(); }
/// Without it he has had enough.
void AIPedestrianController::OnGunDropped() {
    // Attacker stays set. From now on `_gaveUp` makes each decision in which he isn't lifted scare
    // him again and look for a moment to remove him.
    Fearless = isShooter = false;
    _gaveUp = true;
    if (Animator) Animator->SetLayerWeight(Layer::UpperLayer, 0);
    if (_gun) _gun->SetShooting(false);
}

void AIPedestrianController::LeaveUnseen() {
    constexpr float Far = 18;  // metres
    const Ref<Camera> camera = Camera::Main();
    const Vec3 here = Object()->Position();
    // Without a hero or a camera nobody can tell whether he would be missed, so he stays.
    if (!Vyrn || !camera || Distance(here, Vyrn->Object()->Position()) < Far) return;
    if (!GameUtils::IsVisibleFromCamera(*camera, here)) UnRegisterDestroy();
}

// A level beyond the last one switches all figures off. With SeenFromAfar a 3 becomes 2, so the
// coarsest figure stays; without it a 3 matches none. What he holds goes at level 2 already.
void AIPedestrianController::ManageLOD(int lod) {
    constexpr int Farthest = 2;  // who is still drawn
    if (AlwaysHighestLOD) lod = 0;
    if (SeenFromAfar) lod = std::min(lod, Farthest);
    for (int i = 0; i < int(std::size(_levels)); ++i)
        if (_levels[i]) _levels[i]->SetActive(i == lod);
    if (ActiveProp) ActiveProp->SetActive(lod < 2);
    if (Animator) Animator->SetEnabled(lod < 2 || SeenFromAfar || AnimatesAlways());
}

// ---- what he does ----

void AIPedestrianController::UpdateMe() {
    // This only moves him down. Whether the hero or the ground has him is settled by Fall in the
    // fixed step.
    if (state == State::Fall)
        Object()->Translate(Object()->Up() * (-FallSpeed * Time::Delta()));
    else if (isShooter && _gun)
        _gun->UpdateAimOffset();
}

void AIPedestrianController::FixedUpdateMe() {
    constexpr float DecisionTime = 1;
    if (!Animator) return;
    // Both return before the timer is advanced, so he decides nothing while he falls or is led by
    // a mission.
    if (state == State::Fall) return Fall();
    if (state == State::Custom) return HoldStill();
    if (isReacting && IsBlockedBySequence()) {
        StopReaction();
        // Somebody scared stays so and runs on through the cutscene; the others go back to
        // walking.
        if (state != State::Scared) state = State::Locomotion;
    }
    _decisionTimer += Time::Step;
    // Otherwise the agent would turn a shooter along his path while the lines below turn him to
    // the hero.
    if (Agent && !dontMoveRot) Agent->TurnsItself = !isShooter || _turnSpeed <= 0;  // a gun follows the hero
    if (_turnSpeed > 0 && !dontMoveRot)
        Object()->SetRotation(RotateTowards(Object()->Rotation(), _turnTarget, _turnSpeed * Time::Step));
    BlowPushStep();
    // Tested after the push, so the breath still works on a dead man, who decides nothing more.
    if (_isDead) return;
    if (_decisionTimer >= DecisionTime) {
        _decisionTimer = 0;
        // Looked up once for each decision. The next animation counts too, so a blend into a
        // reaction is already one.
        _inReactionAnimation = Animator->Current(0).Tag == PedestrianAnimHashes::Reaction ||
                               Animator->Next(0).Tag == PedestrianAnimHashes::Reaction;
        if (isShooter && _gun) _gun->Shoot();
        Decide();
    } else {
        KeepGoing();
    }
}

// The first case that fits wins: a shooter keeps to his cover or watch position even when the hero
// is in sight, a scared man runs before he would cheer, and walking his way is what remains.
void AIPedestrianController::Decide() {
    if (_gaveUp && !isCurrentlyLifting()) {
        FleeScare();
        LeaveUnseen();
    }
    if (!CanWalk()) return;
    const Vec3 here = Object()->Position();
    if (Terror::IsShaken(here, Terror::Panic)) FleeScare();
    if (isShooter) {
        // Read before a new destination is set, so he is shown standing in the decision that picks
        // his next place.
        const bool rests = isStopped();
        if (dontMoveRot)
            Agent->SetDestination(here + _moveOffset);
        else if (rests)
            Agent->SetDestination(_gun->FindCover().value_or(GetWatchPosition()));
        FaceHero(TurnsToHero);
        Go(rests ? 0 : 1);
    } else if (state == State::Scared) {
        // A new point is picked here only once he has stopped; KeepGoing usually does it earlier,
        // on the way.
        if (isStopped()) Agent->SetDestination(GetFleePosition());
        _turnSpeed = 0;
        Go(2);
    } else if (_celebrates && !isReacting) {
        KeepCelebrating();
    } else if (isReacting || dontMoveRot || NoticesHero()) {
        constexpr float LongestDelay = 5;
        // With no offset this is his own place, so he stays. After a bump the offset makes him
        // step away.
        Agent->SetDestination(here + _moveOffset);
        // The random delay keeps people who notice the hero together from all reacting at the same
        // moment.
        if (!isReacting && !dontMoveRot)
            TryStartReaction(PedestrianReaction::Automatic, Random::Range(0.f, LongestDelay));
        FaceHero(TurnsToHero);
        Go(0);
    } else {
        _turnSpeed = 0;
        Go(FollowWaypointStep() ? 1 : 0);
        if (TempProp) DestroyProp();
    }
}

/// Between two decisions nobody stops at a corner.
void AIPedestrianController::KeepGoing() {
    // The next decision may be almost a second away, so he gets his next point while a little of
    // the path is left. Who is turning to the hero has his destination from Decide and is left
    // alone.
    if (_turnSpeed > 0 || !CanWalk() || !Agent->HasPath() || Agent->RemainingDistance() > NextPointAhead) return;
    if (state == State::Scared)
        Agent->SetDestination(GetFleePosition());
    else if (state == State::Locomotion && !isReacting && !_celebrates)
        FollowWaypointStep();
}

void AIPedestrianController::Go(float share) { Animator->Set(AnimHashes::State, share); }

void AIPedestrianController::FaceHero(float speed) {
    _turnSpeed = speed;
    if (dontMoveRot || !Vyrn) return;
    const Vec3 way = Vyrn->Object()->Position() - Object()->Position();
    // Height is dropped, so he doesn't lean towards a flying hero. Straight above him there is no
    // direction left, and the old target stays.
    if (const Vec3 level(way.x, 0, way.z); SquaredLength(level) > 1e-6f) _turnTarget = LookRotation(level);
}

bool AIPedestrianController::NoticesHero() const {
    return Vyrn && Time::Now() >= _overlooksUntil && IsTargetVisible(Vyrn->Object()->Position());
}
void AIPedestrianController::OverlookHero(double seconds) {
    // A shorter call can't cut a longer one: 10 seconds asked at time 100 and then 3 at 101 still
    // end at 110.
    _overlooksUntil = std::max(_overlooksUntil, Time::Now() + seconds);
}

// Everything is compared squared. At 40 metres that is 1600: more than the usual 900, less than
// the 3600 of somebody alert, who also notices what is behind him.
bool AIPedestrianController::IsTargetVisible(Vec3 targetPos) const {
    const Vec3 way = targetPos - Object()->Position();
    const float distance = SquaredLength(way);
    if (isAlerted) return distance <= DetectionAlertRadius.y;
    return distance <= DetectionRadius.y && glm::dot(Object()->Forward(), Normalised(way)) >= _viewCosine;
}

// ---- others lead him ----

void AIPedestrianController::SetCustomState(bool enable) {
    if (enable == (state == State::Custom)) return;
    if (!enable) {
        // What he was before isn't remembered: somebody scared when he was taken over simply walks
        // again. HoldStill had stopped the agent, so it has to be released below.
        state = State::Locomotion;
        if (!IsOnStage()) ToggleNavmesh(true);
        if (CanWalk()) Agent->SetStopped(false);
        return;
    }
    StopReaction();
    CallSWAT_Interrupted();
    isAlerted = false;
    // Set after StopReaction, so that Custom has the last word.
    state = State::Custom;
    HoldStill();
}

// Runs when he is taken over and again in each fixed step, so a path given to his agent meanwhile
// doesn't last.
void AIPedestrianController::HoldStill() {
    EndBump();
    _turnSpeed = 0;
    if (_blowWeight > 0 || _blowStart > 0) EndBlow();
    if (CanWalk()) {
        Agent->DropPath();
        Agent->SetStopped(true);
        Agent->SetVelocity(Vec3(0));
    }
    if (Animator) Go(0);
}

void AIPedestrianController::FallState(bool enable) {
    // Keeps widening and narrowing in pairs. Two calls to start a fall would otherwise turn a
    // radius of 0.3 into 2.7, and one end would leave 0.9.
    if (enable == (state == State::Fall)) return;
    if (_capsule) _capsule->SetRadius(_capsule->Radius() * (enable ? FallingWidth : 1 / FallingWidth));
    if (enable) {
        StopReaction();
        ToggleNavmesh(false);
        state = State::Fall;
        ShowFromAfar(true);
        PlayInOverrideLayer(PedestrianAnimHashes::RagdollFall, 0.1f, 0);
        return;
    }
    state = State::Scared;
    if (Agent) Agent->Speed = RunSpeed;
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        city->PedestrianSpawner.UnSkipAutoDestroy(Object());
}

/// On his whole way through this step: at full speed that is more than a metre. Who flies fast can't aim so well.
bool AIPedestrianController::IsWithinHeroesReach(Vec3 here) const {
    constexpr float Near = 2.8f, Outstretched = 6, InFlight = 0.1f;  // metres from chest to chest; more for each m/s
    if (!Vyrn || !Vyrn->Lifting.CanCatch()) return false;
    const Vec3 chest = here + Up, hero = Vyrn->Object()->Position(), velocity = Vyrn->CapsuleController->Velocity();
    // The hero's way as seen from the falling man, who counts as still: his fall is added to the
    // hero's velocity as a rise.
    const Vec3 way = (velocity + Up * FallSpeed) * Time::Step;
    const float length = SquaredLength(way);
    // The point on that way closest to his chest, kept within this step. If the hero drops exactly
    // as fast, the way is zero and his present place counts.
    const float share = length > 0 ? Clamp01(glm::dot(chest - hero, way) / length) : 0;
    // At 60 m/s with arms outstretched this is 6 + 6 = 12 metres.
    const float reach = Vyrn->Lifting.ReachesOut() ? Outstretched + InFlight * glm::length(velocity) : Near;
    return Distance(hero + way * share, chest) < reach;
}

void AIPedestrianController::Fall() {
    constexpr float Feels = 1.5f, HitsAt = 9;  // metres, m/s
    const Vec3 here = Object()->Position();
    // Asked before the ground is, so a catch in the very last step still saves him.
    if (IsWithinHeroesReach(here)) return Vyrn->Lifting.ForceGrabNPC(this);
    // The lower bound ends a fall where there is no ground to hit.
    if (here.y >= GameConstants::OUTOFBOUND_Y_LOW && !Physics::CastRay(here, -Up, Feels, GlobalAssets::GroundMask))
        return;
    const Ref<NPCRagdoll> body = NPCUtils::CreateRagdoll(this, false);
    // The new body takes over at speed instead of dropping from rest just above the ground.
    if (body && body->Hips) body->Hips->SetVelocity(-Up * HitsAt);
}

void AIPedestrianController::SetLift(bool lift) {
    GenericPedestrian::SetLift(lift);
    if (_footsteps) _footsteps->NoFootsteps = lift;
    if (!lift) PlayVoice(VoiceKind::Grunt, true);
}

}  // namespace game
