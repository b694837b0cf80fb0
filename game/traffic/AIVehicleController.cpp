/*
 * Drives a vehicle along a lane by forces on its rigid body, and decides when the driver waits,
 * swerves, reverses, flees or gets out. Each fixed step finds its place on the lane, takes the
 * lowest push that the road, those ahead and the signals allow, lets impatience change the plan,
 * and then applies push and turn. The frame update shows lights and sound and lets people out,
 * working from the flags which the fixed step and outside events leave behind. The lane comes from
 * `SetWaypoint`, and the driving code relies on it without asking again.
 */
#include "game/traffic/AIVehicleController.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/PedestrianVoice.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/traffic/FourWheeler.h"
#include "game/traffic/TruckTrailerController.h"

#include <cmath>

namespace game {

static constexpr float Long = 2.9f;  // metres from the middle to the nose; buses and lorries are longer

void AIVehicleController::OnCreated() {
    vehicle = Object()->Get<GenericVehicleVisual>();
    _body = Object()->Get<RigidBody>();
    // One factor for each driver scales both his top speed and how long he bears a road that ends:
    // at 0.92 he gives up after 5.5 seconds instead of 6.
    _character = Random::Range(0.92f, 1.08f);
    // Chasing cars thus pull up at different distances from the hero.
    _keepsAway = Random::Range(22.f, 38.f);
}

void AIVehicleController::OnStarted() {
    if (vehicle->trailer) _trailer = vehicle->trailer->joint;
    _halfLength = 0;
    Object()->ForEach<BoxCollider>([this](const Ref<BoxCollider>& box) {
        // The farthest front face counts: a box 4.6 m long with its middle at 0.2 puts the nose at
        // 2.5 m.
        _halfLength = std::max(_halfLength, box->Center().z + box->Size().z / 2);
    });
    // The rear lies towards negative z, so the middle is subtracted here: 10 m of length around -1
    // reach back 6 m.
    if (_trailer)
        for (const Ref<BoxCollider>& box : _trailer->Object()->InChildren<BoxCollider>(true))
            _trailerRear = std::max(_trailerRear, box->Size().z / 2 - box->Center().z);
    _frontAxle = vehicle->Axles().x;
    _backAxle = vehicle->Axles().y;
    if (engineSound && !*controlLost) {
        engineSound->Loop = true;
        engineSound->Play();
    }
    if (!IsDriving()) return;
    constexpr float Share = 0.7f;  // he has been driving for a while when he comes into sight
    _body->SetVelocity(Object()->Forward() * (Share * std::min(maxSpeed, _lane->Speed(_at))));
}

void AIVehicleController::SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex) {
    path = _waypoint;
    currentIndex = _currentIndex;
    _lane = path && path->isValid() ? Lane::Of(path, Manner) : nullptr;
    if (!_lane) return;
    constexpr float Before = 6, Beyond = 40;
    // The search is bounded around the given point, so that another stretch of the lane passing
    // close by isn't taken for this one.
    _at = _lane->Nearest(Object()->Position(), _lane->WayOf(currentIndex), Before, Beyond);
}

void AIVehicleController::LoseControl() {
    // Only the first call acts, so the engine sound fades once. With hardly any damping left, the
    // body slides and tumbles on by its own momentum.
    if (std::exchange(*controlLost, true)) return;
    _body->Damping = 0.01f;
    _body->AngularDamping = 0.05f;
    if (const auto collider = Object()->Get<Collider>())
        _body->CenterOfMass = Object()->ToLocal(collider->WorldBounds().Center);
    StartRoutine(EngineFadeRoutine());
}

float AIVehicleController::OffLane() const {
    const Vec3 away = Object()->Position() - _lane->At(_at);
    return std::sqrt(away.x * away.x + away.z * away.z);
}

// ---- driving ----

void AIVehicleController::FixedUpdateMe() {
    // Without ground under the wheels there is neither push nor steering. Speed and yaw are
    // measured before the step, as all of its parts read them; the speed is negative when it rolls
    // backwards.
    if (!IsDriving() || !vehicle->isGrounded) return;
    _speed = glm::dot(_body->Velocity(), Object()->Forward());
    _yaw = glm::dot(_body->AngularVelocity(), Object()->Up());
    DriveStep();
}

void AIVehicleController::DriveStep() {
    constexpr float Hardest = 9;  // m/s²
    _at = _lane->Nearest(Object()->Position(), _at);
    currentIndex = _lane->PointAfter(_at + arrivalDistance);
    // He only brakes here and doesn't steer. Once the car is slow enough, `UpdateMe` lets him out.
    if (vehicle->ManualBreak || _abandons) {
        isBraking = true;
        stuckTime = 0;
        return Brake(1);
    }
    if (HasFoundHero()) return PullUp();
    // He moves sideways faster at speed: at 10 m/s the target shifts by 5 m/s, so 3 m aside take
    // 0.6 seconds.
    const float drift = std::max(std::abs(_speed) * 0.5f, 1.5f);  // m/s to the side
    _aside = MoveTowards(_aside, _asideWanted, drift * Time::Step);
    float curve = Curve();

    constexpr float Braking = 6;  // twice what is comfortable, in m/s²
    // The view grows with the way he needs to stop: at 10 m/s it adds 14 m for time to react and
    // 100 / 6 = 16.7 m for braking at 3 m/s².
    const Ahead ahead = Look(detectionDistance + _speed * 1.4f + _speed * _speed / Braking);
    float push = Throttle(ahead);
    if (IsCutOff()) push = std::min(push, -2.f), _why = "cut off";
    push = std::max(push, -Hardest);
    React(ahead, push);

    // This may start reversing, so it has to come before the push is settled.
    LosePatience(ahead);
    if (isReversing)
        push = ReverseStep(curve);
    else if (push < 0)
        push = std::max(push, -_speed / 0.1f);  // it stands, and doesn't roll back
    // Slight slowing doesn't count as braking, but standing without push does.
    isBraking = !isReversing && (push < -0.8f || (Stands() && push <= 0.05f));
    _body->AddForce(Object()->Forward() * push, Push::Acceleration);
    if (isBraking && Stands()) HoldStill();
    // The trailer gets the same slowing as the truck, or its weight would shove from behind.
    if (_trailer && push < 0) _trailer->AddForce(_trailer->Object()->Forward() * push, Push::Acceleration);
    Steer(curve);
}

/// Nobody waits for ever: he goes round what stands there, turns back where the road is gone, or reverses. Who waits
/// for a signal or in a queue is not stuck.
void AIVehicleController::LosePatience(const Ahead& ahead) {
    constexpr float GivesUp = 6, Crawls = 2;  // seconds, m/s
    // Three clocks run here, and each falls back to zero as soon as its condition ends: behind an
    // obstacle, standing without a signal, and crawling where the road ends. `HasFoundHero` reads
    // the first one too.
    _patience = Stands() && ahead.What && ahead.Gap < 6 ? _patience + Time::Step : 0;
    stuckTime = Stands() && !_waitsAtSignal ? stuckTime + Time::Step : 0;
    _stranded = _speed < Crawls && _roadEnds >= 0 ? _stranded + Time::Step : 0;
    if (_stranded > GivesUp * _character) TurnBack();
    ThinkAside(ahead);
    // Who has already swung out and still stands tries reversing after a third of the time.
    const float beside = std::abs(_aside) > 0.5f ? 0.33f : 1;
    if (isReversing || stuckTime <= stuckThreshold * beside) return;
    isReversing = true;
    reverseTimer = Random::Range(reverseDuration);
    stuckTime = 0;
    _asideWanted = 0;
}

/// Towards a place on the lane, the farther ahead the faster he is: 1/m, to the right is positive.
float AIVehicleController::Curve() const {
    constexpr float Tightest = 0.28f, Slow = 3;                 // 1/m, m/s
    // A car is steered from its back axle, a long vehicle from its middle; the aim and the angle
    // must be taken from the same point.
    const float follower = _halfLength > Long ? 0 : _backAxle;  // what keeps to the lane: see `FourWheeler`
    const float nearest = SwingsOut() && _speed < Slow ? 1.f : 2.5f;
    // He looks farther ahead the faster he is: 2.5 - 0.3 + 4.5 = 6.7 m at 10 m/s. For a car the
    // axle's offset cancels out below, so this counts from its middle.
    const float ahead =
        std::clamp(nearest - 0.3f + 0.45f * std::abs(_speed), nearest, 8.f) + (_halfLength > Long ? 1 : -_backAxle);
    const float way = _at + follower + ahead;
    const Vec3 aim = _lane->At(way) + _lane->RightOf(way) * _aside;
    const Vec3 to = Object()->DirectionToLocal(aim - Object()->ToWorld({0, 0, follower}));
    // This is the arc that leaves along the car's direction and passes through the aim: 2 m to the
    // right and 8 m ahead give 4 / 68 = 0.059, a radius of 17 m. The floor of 1 keeps an aim close
    // by from giving a huge curve.
    return std::clamp(2 * to.x / std::max(to.x * to.x + to.z * to.z, 1.f), -Tightest, Tightest);
}

/// What the road allows, and what those ahead leave: m/s².
float AIVehicleController::Throttle(const Ahead& ahead) {
    constexpr float Rest = 2, AtLine = 0.7f, Headway = 1.1f, Braking = 3;  // metres, metres, seconds, m/s²
    constexpr float TurningRound = 3;                                      // m/s
    const bool chases = Chases();
    const float most = engineForce * speedMultiplier * (vehicle->PanicMode || chases ? 2 : 1);
    const float fastest = maxSpeed * _character * (chases ? 1.5f : 1);
    // Below 0.3 he points more than about 72 degrees away from the lane.
    const bool turnsRound = glm::dot(Object()->Forward(), _lane->Along(_at)) < 0.3f;
    const float allowed = turnsRound ? TurningRound : _lane->Speed(_at);
    const float wanted = std::min(fastest, allowed) * (_aside != 0 && !chases ? 0.5f : 1);
    const float ratio = _speed / std::max(wanted, 0.5f);
    // Near the wanted speed the push fades quickly: at half of it 94 percent is left, at the full
    // speed none, and above it he slows by 3.5 m/s² at most.
    float push = std::max(most * (1 - ratio * ratio * ratio * ratio), -3.5f);
    _why = "free";
    // The push falls to zero when the gap equals the room he wants. With `most` at 3, 10 m/s
    // towards something that stands and 4 m of rest, that is 4 + 11 + 100 / 6 = 31.7 m. Each call
    // can only lower the push, so the strictest demand wins and leaves its reason in `_why`.
    const auto keep = [&](float gap, float speed, float rest, const char* why) {
        const float closing = _speed - speed;
        const float space = rest + std::max(_speed * Headway + _speed * closing / (2 * std::sqrt(most * Braking)), 0.f);
        const float ratio = space / std::max(gap, 0.1f), left = most * (1 - ratio * ratio);
        if (left < push) push = left, _why = why;
    };
    // Before somebody who stands there he keeps room to swing out.
    const bool isDriven = ahead.What && IsDriven(ahead.What);
    if (ahead.What) keep(ahead.Gap, ahead.Speed, isDriven ? Rest : 2 * Rest, isDriven ? "queue" : "obstacle");
    const float signal = vehicle->PanicMode || chases ? Physics::Endless : SignalAhead(), end = RoadEnd();
    if (end < Physics::Endless) keep(end, 0, 3 * Rest, "no road");
    // The end of a road counts as waiting too, so he isn't held to be stuck there; `_stranded`
    // measures that case.
    _waitsAtSignal = signal < Physics::Endless || end < Physics::Endless;
    if (signal < Physics::Endless) keep(signal, 0, AtLine, "signal");
    return push;
}

void AIVehicleController::Steer(float curve) {
    constexpr float HandSpeed = 2.5f, FullLock = 0.52f;  // rad/s, radians
    // The turn rate is curve times speed, so a standing car doesn't turn on the spot, and the
    // torque closes the difference to the measured yaw.
    const float turn = std::clamp(curve * _speed, -turnSpeed, turnSpeed);
    _body->AddTorque(Object()->Up() * (turnDamping * (turn - _yaw)), Push::Acceleration);
    // The angle of the wheels follows from curve and wheelbase: 0.1 and 2.7 m give 0.26 radians,
    // about half of full lock. They get there at a limited rate.
    _steer = MoveTowards(_steer, std::atan(curve * (_frontAxle - _backAxle)), HandSpeed * Time::Step);
    vehicle->SteerValue = std::clamp(_steer / FullLock, -1.f, 1.f);
}

/// So slow, tyres don't grip sideways: a car that waits would slide through the street.
void AIVehicleController::HoldStill() {
    const Vec3 right = Object()->Right();
    _body->AddForce(right * (-brakeStrength * glm::dot(_body->Velocity(), right)), Push::Acceleration);
}

void AIVehicleController::Brake(float strength) {
    // The force is proportional to the velocity in all directions, so it fades as the car comes to
    // rest.
    _body->AddForce(_body->Velocity() * (-brakeStrength * strength), Push::Acceleration);
    vehicle->ApplyAttachmentBrake(brakeStrength * strength);
}

// ---- the police ----

bool AIVehicleController::Chases() const {
    const Ref<CityAliveManager> city = vehicle->PursuitVehicle ? CityAliveManager::Instance() : nullptr;
    return city && city->inHeat();
}

/// He is near and in sight. Who is caught in a queue goes the rest of the way on foot.
bool AIVehicleController::HasFoundHero() {
    constexpr float Braking = 9, OnFoot = 70, Eyes = 1.5f;  // m/s², metres
    constexpr float Waits = 1.5f;                           // seconds
    // Once found, he stays found, even if the chase ends meanwhile.
    if (_hasFoundHero || !Chases()) return _hasFoundHero;
    const Vec3 eyes = Object()->Position() + Up * Eyes, way = GameManager::Instance()->VyrnPosition() - eyes;
    // Stopping from 20 m/s at 9 m/s² takes 22 m, which is added so that he comes to rest about as
    // far away as he means to. Held up in a queue, he is content with 70 m.
    const float reach = _patience > Waits ? OnFoot : _keepsAway + _speed * _speed / (2 * Braking);
    if (glm::length(Vec2(way.x, way.z)) > reach) return false;
    // Only what is in the ground mask can hide the hero. The ray ends a metre short of him, so the
    // ground at his feet doesn't.
    return _hasFoundHero =
               !Physics::CastRay(eyes, way, glm::length(way) - 1, GlobalAssets::GroundMask, Triggers::Ignored);
}

/// Across the lane, as far as the tyres let it.
void AIVehicleController::PullUp() {
    constexpr float Braking = 9, Slews = -0.035f;  // m/s², 1/m
    isBraking = true;
    // The clamp also works against rolling backwards, and near rest the force shrinks with the
    // speed, so he doesn't overshoot zero.
    _body->AddForce(Object()->Forward() * std::clamp(-_speed / 0.1f, -Braking, Braking), Push::Acceleration);
    Steer(Slews);
}

/// One on each side.
void AIVehicleController::LetOfficersOut() {
    constexpr float Door = 0.8f;  // metres beside the car
    vehicle->DisableAIControls();
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city || !city->SwatPreset) return;
    for (const float side : {-1.f, 1.f}) {
        const Vec3 beside = Object()->Position() + Object()->Right() * (side * (boxSize.x / 2 + Door));
        const auto officer = city->ManualSpawnPedestrian(beside, Object()->Rotation(), true,
                                                         city->SwatPreset->GetRandomPresetIndex(), false, true);
        if (officer) officer->ToggleNavmesh(true);
    }
}

/// Back the way he came, as long as there is room.
float AIVehicleController::ReverseStep(float& curve) {
    constexpr float Speed = 2, Force = 2, Room = 3.5f;
    reverseTimer -= Time::Step;
    // The wheels turn the other way, and as the speed is negative too, the nose still swings
    // towards the lane.
    curve = -curve;
    _why = "reverse";
    const SceneObject& last = _trailer ? *_trailer->Object() : *Object();
    const float rear = _trailer ? _trailerRear : _halfLength;
    // The cast starts a metre inside the rear end, that of the trailer if there is one, so about
    // 2.5 m behind it are searched.
    const Hit behind = Physics::CastBox(last.ToWorld({0, boxHeight, 1 - rear}), {boxSize.x / 2, boxSize.y / 2, 0.15f},
                                        last.Rotation(), -last.Forward(), Room, obstacleLayers, Triggers::Ignored);
    if (reverseTimer <= 0 || behind) isReversing = false;
    // The push stops at 2 m/s backwards.
    return _speed > -Speed ? -Force : 0;
}

// ---- what one sees and hears of him ----

void AIVehicleController::UpdateMe() {
    if (!IsDriving()) return;
    UpdateEngineAudio();
    if (const auto car = Object()->Get<FourWheeler>()) car->ShowSignals(isBraking, Indicator());
    constexpr float Shaken = 70, Slow = 1.5f;  // health, m/s
    if (_hasFoundHero && glm::length(_body->Velocity()) < Slow) return LetOfficersOut();
    // He leaves by his own choice, when the car is held, or in panic once its health is below 70.
    // Riders of two-wheelers stay on in any case.
    const bool wantsOut = _abandons || vehicle->ManualBreak || (vehicle->PanicMode && vehicle->Health < Shaken);
    if (wantsOut && !isTwoWheeler && glm::length(_body->Velocity()) < Slow) GetOut();
}

void AIVehicleController::FleeFrom(Vec3 place, float radius) {
    for (AIVehicleController* const driver : _all) {
        const Vec3 way = place - driver->Object()->Position();
        if (!driver->IsDriving() || driver->vehicle->PursuitVehicle || glm::length(way) > radius) continue;
        // Where the danger lies ahead, he stops and leaves the car; where it lies behind, or on
        // two wheels, he drives on in panic. Police cars take no notice.
        driver->_abandons = !driver->isTwoWheeler && glm::dot(way, driver->Object()->Forward()) > 0;
        if (!driver->_abandons) driver->vehicle->EnterPanicMode();
    }
}

/// He leaves it behind, and runs.
void AIVehicleController::GetOut() {
    constexpr float Door = 0.7f;  // metres beside the car
    // He gets out on the left, clear of the side by 0.7 m.
    const Vec3 beside = Object()->Position() - Object()->Right() * (boxSize.x / 2 + Door);
    vehicle->DisableAIControls();
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    const auto driver = city->ManualSpawnPedestrian(beside, Object()->Rotation(), true, -1, true, false);
    if (driver) driver->FleeScare();
}

void AIVehicleController::React(const Ahead& ahead, float push) {
    constexpr float Hard = -5;  // m/s²; tyres squeal
    const bool isDriven = ahead.What && IsDriven(ahead.What);
    obstacleDetected = ahead.What && !isDriven && ahead.Gap < detectionDistance;
    if (ahead.What) obstacleHit = ahead.What;
    // The reaction is armed again only when the way is clear or the gap has grown beyond the
    // detection distance. Until then the same obstacle doesn't set off sounds at every step.
    if (!obstacleDetected && push > Hard) {
        if (!ahead.What || ahead.Gap > detectionDistance) obstacleReacted = false;
        return;
    }
    if (std::exchange(obstacleReacted, true)) return;
    // Hard braking squeals behind a driven car as well, but shouting and honking are for others in
    // the way.
    if (brakeSound && push < Hard) brakeSound->Play();
    if (isDriven || !ahead.What) return;
    Shout();
    Honk(Random::Range(1.5f, 3.f), true);
}

/// To the hero, if he stands there.
void AIVehicleController::Shout() {
    const Ref<SubtitlePlayer> subtitles = SubtitlePlayer::Instance();
    const bool isHero = obstacleHit.Object && obstacleHit.Object->Tag() == GameConstants::PLAYER_TAG;
    if (!isHero || !subtitles || !voiceData || !NPCVoiceSource || NPCVoiceSource->IsPlaying()) return;
    // He speaks up about half the time, and not while his last words are still playing.
    if (Random::Value() <= 0.5f || !NPCBehaviourLimits::CAN_SPEAK()) return;
    const Ref<VyrnResource> resource = VyrnResource::Data();
    subtitles->Add(voiceData->Driving(), NPCVoiceSource, resource ? resource->Vehicle_Speaker : nullptr, 0);
}

void AIVehicleController::OnPedestrian_Hit() { Honk(0, true); }

bool AIVehicleController::OnHero_Hit() {
    if (isTwoWheeler || vehicle->PursuitVehicle) return true;  // they drive on
    // The first hit makes him give up the car and returns true; later ones return false.
    return !std::exchange(_abandons, true);
}

void AIVehicleController::Honk(float delay, bool loop) {
    if (SelectorUtil::isNull(hornSound)) return;
    // A running routine is stopped first, so that one driver doesn't honk in two rhythms.
    hornRoutine.Stop();
    StartRoutine(hornRoutine, HonkRoutine(delay, loop));
}

/// Each time he waits longer: it didn't help.
Routine AIVehicleController::HonkRoutine(float delay, bool loop) {
    constexpr float Volume = 0.35f, Near = 5, Far = 30;
    for (float tries = 1;; ++tries) {
        co_await Seconds(delay);
        // The way may have cleared during the wait, so this is asked after it and before each
        // sound.
        if (!obstacleDetected || isReversing || *controlLost) co_return;
        if (hornSource) {
            hornSource->Play();
        } else {
            // One that doesn't loop would be gone after its first sound.
            hornSource = AudioPlayer::PlayAudio(hornSound, Object()->Position(), Volume, Random::Range(0.9f, 1.05f),
                                                Near, Far, true);
            if (!hornSource) co_return;
            hornSource->Object()->SetParent(Object());
            hornSource->Loop = false;
            hornSource->DopplerLevel = 0.1f;
        }
        if (!loop) co_return;
        // The pauses last 1 to 3 seconds after the first try, 2 to 6 after the second and 3 to 9
        // after the third.
        delay = tries * Random::Range(1.f, 3.f);
    }
}

void AIVehicleController::UpdateEngineAudio() {
    if (!engineSound) return;
    const float share = Clamp01(glm::length(_body->Velocity()) / maxSpeedForPitch);
    engineSound->Pitch = Lerp(pitchRange.x, pitchRange.y, share);
    engineSound->Volume = Lerp(volumeRange.x, volumeRange.y, share);
}

Routine AIVehicleController::EngineFadeRoutine() {
    constexpr float Lasts = 0.5f;
    if (!engineSound) co_return;
    const float volume = engineSound->Volume;
    for (float left = 1; left > 0; left -= Time::Delta() / Lasts) {
        engineSound->Volume = volume * left;
        co_await NextFrame();
    }
    // The last volume set in the loop is still above zero, so the sound has to be ended here.
    engineSound->Stop();
}

}  // namespace game
