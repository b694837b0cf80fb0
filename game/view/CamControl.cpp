#include "game/view/CamControl.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Watched.h"
#include "engine/scene/Scene.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/Opponent.h"
#include "game/view/effects/MobileBlurEffects.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"
#include "game/view/shake/ShakeTransform.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace game {

static constexpr int ActionShakeLayer = 1;        // of the rig's animator
static constexpr float ActionShakeIsFast = 1.1f;  // from that wish on
static constexpr float RestPitch = 5;             // degrees that it looks down from behind him
static constexpr float Colossal = 20;             // metres: one strikes at a part of him, and wants to see that
static constexpr std::array<size_t, CamControl::ViewCount> AdditionalValues{4, 0, 6, 0, 2, 2, 0, 2};

static float Folded(float degrees) { return GameUtils::ExactEulerAngles(degrees, true); }

void CamControl::OnStarted() {
    if (properties.size() < ViewCount)
        Log::Error(Object()->Name, " has ", properties.size(), " views of ", int(ViewCount));
    properties.resize(std::max(properties.size(), size_t(ViewCount)));
    for (size_t i = 0; i < ViewCount; ++i) {
        std::vector<float>& values = properties[i].additionalValues;
        if (values.size() < AdditionalValues[i])
            Log::Error("the view ", properties[i].name, " has ", values.size(), " additional values of ",
                       AdditionalValues[i]);
        values.resize(std::max(values.size(), AdditionalValues[i]));
    }
    currentProperties = properties[OnFoot];

    _state = VyrnState::Instance();
    if (!VyrnController) VyrnController = Scene::First<game::VyrnController>();
    _mainCamera = Camera::Main();
    _graphicsEnhancer = _mainCamera->Object()->Get<TAVROGraphicsEnhancer>();
    _blurEffects = _mainCamera->Object()->Get<MobileBlurEffects>();
    _currentFOV = ComputeFOV();
}

void CamControl::OnDisabled() { Watched::Nobody(); }

void CamControl::OnLateFrame() {
    if (_state->cutsceneMode) {
        RecordCutscenePose();
        OnPostCameraUpdate();
        if (CameraAnimator) CameraAnimator->SetLayerWeight(ActionShakeLayer, 0);
        Watched::Nobody();                       // sequences choose what hides whom
        distanceModifier.Update(Time::Delta());  // what pushed it back has passed by then
        ShowHero(1);
        return;
    }
    CamAnimPlayer.ProcessCameraAnimation();
    if (Time::Delta() > 0) {  // in a pause turns would pile up unseen
        UpdateView();
        TurnByStick();
    }
    Object()->SetRotation(ComputeRotation(false));
    Object()->SetPosition(ComputePosition());

    _currentFOV = Lerp(_currentFOV, ComputeFOV(), 8 * Time::Delta());
    if (_captureBlend.weight > 0) {
        _currentFOV = Lerp(_currentFOV, _captureBlend.fieldOfView, _captureBlend.weight);
        _captureBlend.weight -= _captureBlend.speed * Time::Delta();
    }
    _mainCamera->FieldOfView = _currentFOV;
    ApplyPulses();
    KeepHimInView();
    OnPostCameraUpdate();
}

void CamControl::TurnByStick() {
    Vec2 turn = InputManager::Input()->RStick();
    if (_captureBlend.weight > 0 || _centerRequested || _state->isNulliteState) turn = Vec2(0);
    if (turn != Vec2(0)) _lookedAt = Time::Now();
    if (CamAnimPlayer.isPlayingAnimation) {
        _pitch = CamAnimPlayer.CurrentPitch;
        _yaw = Folded(VyrnController->Object()->EulerAngles().y) + CamAnimPlayer.CurrentYaw;
    } else if (!_skipInputOnce) {
        turn *= sensitive * (_autoAiming ? 1 - autoAimWeight : 1);
        _yaw += turn.x;
        _pitch = std::clamp(_pitch + turn.y, pitchClamp.x, pitchClamp.y);
        if (_own) {
            // Who floats looks aside into the rooms, time and again: that adds up to nothing. Who flies turns from what
            // he sees, since a house met aslant has straightened the view; or on from before, if he still turns as he
            // gets in.
            constexpr float Quick = 30;     // degrees a second
            constexpr double Pauses = 0.1;  // seconds: a mouse tells less often than there are pictures
            if (std::abs(turn.x) > Quick * Time::Delta()) _own->TurnedAt = Time::Now();
            const bool flies = _state->state == VyrnState::State::Flight;
            const bool isSteady = !_own->Turns() && Time::Now() - _own->TurnedAt > Pauses;
            _own->Yaw = flies && !isSteady ? _own->Yaw + turn.x : _yaw;
            _own->Turned = flies ? _own->Turned + turn.x : 0;
            _own->Pitch = std::clamp(_own->Pitch + turn.y, pitchClamp.x, pitchClamp.y);
        }
    }
    _skipInputOnce = _autoAiming = false;
}

void CamControl::ApplyPulses() {
    const float step = Time::Delta();
    if (CameraAnimator) CameraAnimator->SetLayerWeight(ActionShakeLayer, Clamp01(CameraActionShakeWeight));
    vignetteModifier.Update(step);
    brightnessModifier.Update(step);
    distanceModifier.Update(step);
    if (!_graphicsEnhancer) return;
    _graphicsEnhancer->SetVignetteIntensity(baseVignette + vignetteModifier.TotalValue);
    _graphicsEnhancer->SetBrightnessPulse(brightnessModifier.TotalValue);
}

// ---- that one sees him, and what he sees ----

/// What comes between them opens. With a wall behind him the camera ends in his neck: then he fades instead.
void CamControl::KeepHimInView() {
    constexpr float Radius = 0.75f, InFight = 1.6f;  // metres around his middle
    constexpr float OfGiant = 0.1f;                  // of his height: one hand of a colossus fills the picture
    constexpr float OfWay = 0.55f, Widens = 25;      // and then the view opens so wide; metres a second
    constexpr float GoneAt = 0.45f, FullAt = 0.9f;   // metres from the camera to the line of his body
    constexpr float Opens = 40, OnWall = 1.25f;      // metres a second; of the way to a wall
    const Vec3 middle = TargetPosition(), eye = _mainCamera->Object()->Position();
    Watched::Place = middle;
    const Ref<Opponent> giant = Opponent::Nearest(middle);
    const float least = giant ? std::max(InFight, giant->Height * OfGiant) : Radius;
    const bool isColossal = giant && giant->Height > Colossal;
    const float wanted = isColossal && IsBehindLimbs(middle, eye) ? OfWay * Distance(middle, eye) : 0;
    Watched::Radius = std::max(least, MoveTowards(Watched::Radius, wanted, Widens * Time::Delta()));
    Watched::Floats = isColossal && _state->state != VyrnState::State::Locomotion;
    const Hit wall = collision.Ignored ? collision.Between(middle, eye, collision.Ignored) : Hit{};
    const float off = Distance(middle, eye), toWall = glm::dot(X0Z(wall.Point - eye), Normalised(middle - eye));
    const float open = !wall ? 0 : awning > 0 ? off + awning : std::min(off, toWall * OnWall);
    Watched::Open = MoveTowards(Watched::Open, open, Opens * Time::Delta());
    const Vec3 along = VyrnController->Head ? VyrnController->Head->Position() - middle : Up * 0.8f;
    const float share = Clamp01(glm::dot(eye - middle, along) / std::max(SquaredLength(along), 1e-4f));
    ShowHero(InverseLerp(GoneAt, FullAt, Distance(eye, middle + along * share)));
}

/// Limbs of a colossus fill most of the picture, before the hero.
bool CamControl::IsBehindLimbs(Vec3 hero, Vec3 eye) const {
    constexpr Vec2 Looks[] = {{0, 0}, {-0.6f, 0}, {0.6f, 0}, {0, -0.35f}, {0, 0.35f}};  // of the way, at the hero
    const float away = Distance(hero, eye);
    return std::ranges::count_if(Looks, [&](Vec2 look) {
               const Vec3 place = hero + (Object()->Right() * look.x + Object()->Up() * look.y) * away;
               const Vec3 way = eye - place;
               return bool(Physics::CastRay(place, way, glm::length(way), 1u << Layers::Npc, Triggers::Ignored));
           }) > int(std::size(Looks)) / 2;
}

void CamControl::ShowHero(float share) {
    if (share == _heroShown) return;
    _heroShown = share;
    if (!VyrnController->AnimatedBody) return;
    static const PropertyId shown("Shown");
    for (const Ref<Renderer>& part : VyrnController->AnimatedBody->Object()->InChildren<Renderer>()) {
        PropertyBlock block = part->Block();
        block.Set(shown, share);
        part->SetBlock(block);
    }
}

// ---- the view for what the hero does ----

void CamControl::Goal::Take(const ViewProperties& view, Vec2 rates) {
    Name = &view.name;
    Offset = view.offset;
    Smooth = view.smooth;
    Fov = view.fov;
    FovByVelocity = view.fov_velocity_multiplier;
    Rates = rates;
}

/// Later rules overrule earlier ones, but turns that these asked for have been made.
void CamControl::UpdateView() {
    constexpr float Behind = 17;     // metres from a part of a colossus: nearer, it would be a wall,
    constexpr float Wide = 68;       // and seen in fewer degrees one couldn't tell which
    constexpr double Lingers = 1.2;  // seconds
    const float velocity = VyrnController->Velocity() + _suddenSmooth;
    Goal goal;
    goal.Take(properties[OnFoot], {5, 5});
    switch (_state->state) {
        case VyrnState::State::Flight: FollowFlight(goal, velocity); break;
        case VyrnState::State::Hover: goal.Take(properties[Hovering], {1, 1}); break;
        case VyrnState::State::Locomotion: FollowOnFoot(goal); break;
    }
    if (LockInTarget && _state->state != VyrnState::State::Flight && !_state->isLaserBlasting)
        LookAtPoint(LockInTarget->Position(), 0.5f);
    const bool isOutside = _state->state != VyrnState::State::Flight && !_state->isInsideBuilding();
    const Ref<Opponent> near = isOutside ? Opponent::Nearest(TargetPosition()) : nullptr;
    const bool isColossal = near && near->Height > Colossal;
    if (_state->isAttacking || _state->isMovingToTarget) _struckAt = Time::Now();
    const bool isBusy =
        _state->isLaserBlasting || _state->isChargeAttacking || (isColossal && Time::Now() - _struckAt < Lingers);
    _giant = isBusy ? nullptr : near;
    FollowAction(goal, velocity);
    if (_giant) {
        FollowOpponent(goal);
    } else if (isColossal) {
        goal.Offset *= std::max(Behind / goal.Offset.z, 1.f);
        goal.Fov = std::max(goal.Fov, Wide);
    }
    if (_centerRequested) {
        TurnYawToward(1.2f);
        PitchToward(200, RestPitch);
        if (glm::dot(Object()->Forward(), VyrnController->Object()->Forward()) > 0.9f) _centerRequested = false;
    }
    if (CamAnimPlayer.isPlayingAnimation) {
        _centerRequested = false;
        goal = {&CamAnimPlayer.AnimationName, CamAnimPlayer.CurrentOffset, 0, CamAnimPlayer.CurrentFOV, 0, {6, 6}};
    }
    BlendViewProperties(goal);
    _suddenSmooth = std::max(Lerp(_suddenSmooth, -0.01f, 3 * Time::Delta()), 0.f);
}

void CamControl::FollowFlight(Goal& goal, float velocity) {
    const std::vector<float>& values = properties[Flying].additionalValues;
    goal.Take(properties[Flying], {8, 1});
    float distance = LerpUnclamped(values[0], values[1], velocity * values[2]);
    if (_state->isFlyGrab) distance -= values[4];

    // In a bend he moves to its outside, and the way into it is free.
    const Vec2 lean = _state->FlightLean * distance;
    const float aside = 0.75f * lean.x, nearer = std::max(0.75f * std::abs(aside), 0.1f * std::abs(lean.y));
    goal.Offset = {Lerp(properties[Hovering].offset.x, aside, HeroParameter(AnimHashes::BrakeVelocity)),
                   lean.y + values[3], std::max(distance - nearer, values[5])};
    if (_state->isGroundSmash) goal.Offset += Vec3(0, -1.1f, 1.2f);  // he drags somebody below him
    if (_state->isFlightWallSlide) {
        TurnYawToward(0.4f);
        PitchToward(150, -5);
    }
    if (_state->isTurn180) goal.Take(properties[Hovering], {5, 5});
}

void CamControl::FollowOnFoot(Goal& goal) {
    const std::vector<float>& values = properties[OnFoot].additionalValues;
    if (_state->isCrashLanding) {
        goal.Rates = {1, 1};
        TurnYawToward(0.2f);
        PitchToward(80, 15);
        goal.Smooth = values[0];
    } else if (_state->isLandBoost) {
        constexpr float Above = -5;  // degrees
        goal.Take(properties[TakingOff], goal.Rates);
        TurnYawToward(0.4f);
        // Whoever looks up more steeply keeps that: he follows the view, and both would sink together.
        if (_pitch > Folded(VyrnController->Object()->EulerAngles().x + Above)) PitchToward(150, Above);
    } else if (_state->isGrounded) {
        goal.Offset.z = Lerp(values[1], values[2], HeroParameter(AnimHashes::Y) - 1);
        constexpr float Turns = 60;  // degrees a second
        if (_beforeFall && _lookedAt < _fellAt) _pitch = MoveTowardsAngle(_pitch, *_beforeFall, Turns * Time::Delta());
        if (_pitch == _beforeFall || _lookedAt > _fellAt) _beforeFall.reset();
    } else {
        constexpr float Falls = 18, Below = 35, Turns = 45;  // m/s; degrees; degrees a second
        constexpr double Patience = 1;                       // seconds after the player's last turn
        goal.Rates = {1, 1};
        goal.Offset.z = values[3];
        const bool isFalling = VyrnController->CapsuleController->Velocity().y < -Falls;
        if (isFalling && Time::Now() - _lookedAt > Patience) {  // he sees where to
            if (!_beforeFall || _lookedAt > _fellAt) _beforeFall = _pitch;
            _fellAt = Time::Now();
            PitchToward(Turns, Below);
        }
    }
}

void CamControl::FollowAction(Goal& goal, float velocity) {
    const auto valuesOf = [this](View view) { return properties[view].additionalValues.data(); };
    if (_state->isInsideBuilding()) {
        goal.Take(properties[InBuilding], {4, 1});
        goal.Offset.z = LerpUnclamped(valuesOf(InBuilding)[0], valuesOf(InBuilding)[1], velocity);
        if (velocity > 0.1f) {
            if (!_own) _own = {_yaw, _pitch};
            const Vec3 way = _state->BuildingHoleDirection, view = _own->Turns() ? Look() : Object()->Forward();
            TurnYawToward(0.4f, 0, glm::dot(way, view) < 0 ? -way : way);  // who looks back turns about
            // Not towards his own pitch: he follows the view, and both would sink together.
            _pitch = MoveTowardsAngle(_pitch, 0, 150 * Time::Delta());
        } else {
            _own.reset();  // he looks around in there
        }
    } else if (_own) {
        _pitch = _own->Pitch;
        if (_own->Turns()) _yaw = _own->Yaw;
        _own.reset();
    }
    if (_state->isLaserBlasting) {
        goal.Take(properties[FiringLaser], {4, 4});
        goal.Offset.y = valuesOf(FiringLaser)[_state->state == VyrnState::State::Locomotion ? 0 : 1];
    }
    if (_state->CombatModeCamera) {
        if (_state->isChargeAttacking) {
            goal.Take(properties[ChargingPunch], {3, 3});
            TurnYawToward(0.3f);
            PitchToward(75, RestPitch);
        } else if (HasOpponent()) {
            goal.Offset = {goal.Offset.x + combatAside, 0, goal.Offset.z + combatOffset};
            goal.Fov += 5;
        }
    }
    if (_giant) return;  // he must not be lost from sight
    if (_state->isMovingToTarget) {
        TurnYawToward(1);
        PitchToward(100, RestPitch);
    }
    if (_state->isNulliteState && _state->isGrounded) {
        goal.Take(properties[Trapped], {6, 6});
        TurnYawToward(1, valuesOf(Trapped)[0]);
        PitchToward(100, valuesOf(Trapped)[1]);
    }
}

/// Who strikes into the air is no fighter. Between one foe and the next he stays one.
bool CamControl::HasOpponent() {
    constexpr float Reach = 12;      // metres
    constexpr double Lingers = 0.7;  // seconds
    const Ref<VyrnCombatTarget>& target = _state->LastCombatTarget;
    if (Opponent::Nearest(TargetPosition())) return true;
    if (target && target->Health > 0 && Distance(target->Object()->Position(), TargetPosition()) < Reach)
        _foughtAt = Time::Now();
    return Time::Now() - _foughtAt < Lingers;
}

/// Steps back until his feet and the giant's fists fit into the picture. Unless the player looks around himself, it
/// also turns there.
void CamControl::FollowOpponent(Goal& goal) {
    constexpr float Nearest = 5.2f, Far = 7.5f, Step = 0.2f;       // metres
    constexpr float OfHeight = 0.3f;                               // of a colossus: as far off at most
    constexpr float Aside = 0.26f;                                 // of the way behind him
    constexpr float Margin = 0.92f, Widest = 18;                   // of the picture's height; degrees more
    constexpr float Corner = 16, YawSpeed = 100, PitchSpeed = 35;  // degrees; a second
    constexpr float OnTop = 3;                                     // metres: he is ahead, wherever one looks
    constexpr double Patience = 1.5;                               // seconds after the player's last turn
    const Vec3 hero = TargetPosition(), way = _giant->Object()->Position() - hero;
    const float up = properties[OnFoot].offset.y, away = std::hypot(way.x, way.z);
    const float top = way.y + _giant->Height - up, feet = up + 1;
    const auto above = [&](float behind) { return Degrees(std::atan2(top, behind + away)); };
    const auto below = [&](float behind) { return Degrees(std::atan2(feet, behind)); };
    const float farthest = std::max(Far, OfHeight * _giant->Height);
    float behind = Nearest;
    while (behind < farthest && above(behind) + below(behind) > goal.Fov * Margin) behind += Step;
    const float missing = std::clamp(above(behind) + below(behind) - goal.Fov * Margin, 0.f, Widest);
    goal.Fov += missing;
    const float showsFeet = below(behind) - goal.Fov / 2 * Margin;
    const float pitch =
        std::clamp(std::max((below(behind) - above(behind)) / 2, showsFeet), pitchClamp.x, pitchClamp.y);
    // Who looks up at a colossus must not sink into the street.
    goal.Offset = {Aside * behind, up + behind * std::sin(Radians(-std::min(pitch, 0.f))) * missing / Widest, behind};
    goal.Rates = {2, 2};
    if (Time::Now() - _lookedAt < Patience) return;
    const float yaw = Degrees(std::atan2(way.x, way.z));
    _pitch = MoveTowardsAngle(_pitch, pitch, PitchSpeed * Time::Delta());
    const float off = away > OnTop ? DeltaAngle(_yaw, yaw) : 0;
    if (std::abs(off) > Corner) _yaw += std::copysign(std::min(std::abs(off) - Corner, YawSpeed * Time::Delta()), off);
}

void CamControl::BlendViewProperties(const Goal& goal) {
    const Vec2 step = goal.Rates * Time::Delta();
    ViewProperties& now = currentProperties;
    now.name = *goal.Name;
    now.offset = Lerp(now.offset, goal.Offset, step.x);
    now.smooth = MoveTowards(now.smooth, goal.Smooth, step.x);
    now.fov = Lerp(now.fov, goal.Fov, step.y);
    now.fov_velocity_multiplier = Lerp(now.fov_velocity_multiplier, goal.FovByVelocity, step.y);
}

float CamControl::HeroParameter(Name parameter) const {
    return VyrnController->AnimatedBody ? VyrnController->AnimatedBody->Get(parameter) : 0;
}

// ---- turning ----

/// Degrees that it turns in this frame towards what is square to its view, and less the nearer it gets. It is as fast
/// whether one sees 30 pictures a second or 144, also in slow motion.
static float TurnOf(float strength) {
    constexpr float InFrame = 10, FramesPerSecond = 60;  // degrees at full strength
    const float left = std::pow(1 - Radians(InFrame * strength), FramesPerSecond * Time::UnscaledDelta());
    return Degrees(1 - left);
}

void CamControl::TurnYawToward(float strength, float yawOffset, Vec3 direction) {
    if (SquaredLength(direction) < 1e-10f)
        direction = FromEuler(0, VyrnController->Object()->EulerAngles().y + yawOffset, 0) * Forward;
    _yaw += glm::dot(Object()->Right(), Normalised(direction)) * TurnOf(strength);
}

void CamControl::PitchToward(float speed, float pitchOffset) {
    const float goal = Folded(VyrnController->Object()->EulerAngles().x + pitchOffset);
    _pitch = MoveTowardsAngle(_pitch, goal, speed * Time::Delta());
}

void CamControl::LookAtPoint(Vec3 point, float strength) {
    _skipInputOnce = true;
    const Vec3 way = Normalised(point - Object()->Position());
    _yaw += glm::dot(way, Object()->Right()) * TurnOf(strength);
    _pitch = std::clamp(_pitch - glm::dot(way, Object()->Up()) * TurnOf(strength), -89.f, 89.f);
}

void CamControl::AutoAim(Vec3 position) {
    constexpr float Rate = 5;
    const Vec3 way = position - Object()->Position();
    if (SquaredLength(way) <= 0) return;
    _autoAiming = true;
    const float step = autoAimWeight * Rate * Time::Delta();
    _yaw = MoveTowardsAngle(_yaw, Degrees(std::atan2(way.x, way.z)), step);
    _pitch = MoveTowardsAngle(_pitch, -Degrees(std::atan2(way.y, std::hypot(way.x, way.z))), step);
    _pitch = std::clamp(_pitch, pitchClamp.x, pitchClamp.y);
}

void CamControl::LeadView(Vec3 point, float speed) {
    constexpr float Patience = 0.25f, Calm = 2.5f;  // seconds; share of what is missing that it turns in a second
    if (Time::Now() - _lookedAt < Patience || _state->cutsceneMode) return;
    const Vec3 way = point - VyrnController->Object()->Position();
    const auto turn = [&](float& angle, float wanted) {
        const float missing = std::abs(DeltaAngle(angle, wanted));
        angle = MoveTowardsAngle(angle, wanted, std::min(speed, Calm * missing) * Time::Delta());
    };
    turn(_yaw, Degrees(std::atan2(way.x, way.z)));
    turn(_pitch, -Degrees(std::atan2(way.y, std::hypot(way.x, way.z))));
}

Vec3 CamControl::Look() const {
    return FromEuler(_own ? _own->Pitch : _pitch, _own && _own->Turns() ? _own->Yaw : _yaw, 0) * Forward;
}

void CamControl::SetYawPitch(float yaw, float pitch, bool sudden) {
    _yaw = yaw;
    _pitch = pitch;
    _own.reset();
    _beforeFall.reset();
    Object()->SetRotation(ComputeRotation(sudden));
}

void CamControl::LookTowards(Vec3 place, float pitch, bool sudden) {
    const Vec3 way = place - VyrnController->Object()->Position();
    SetYawPitch(Degrees(std::atan2(way.x, way.z)), pitch, sudden);
}

void CamControl::SuddenCenter() {
    if (CamAnimPlayer.isPlayingAnimation) CamAnimPlayer.StopCameraAnimation();
    _captureBlend.weight = 0;
    SetYawPitch(VyrnController->Object()->EulerAngles().y, RestPitch, true);
}

void CamControl::SuddenSmooth(float value) {
    _suddenSmooth = value;
    _suddenSmoothPivot = TargetPosition();
}

void CamControl::LerpActionShake(float target, float speed) {
    if (CameraAnimator) CameraAnimator->Set(AnimHashes::FastShake, target > ActionShakeIsFast);
    CameraActionShakeWeight = MoveTowards(CameraActionShakeWeight, target, speed);
}

// ---- where it stands, and how much it sees ----

Vec3 CamControl::TargetPosition() const { return VyrnController->Object()->Position(); }

Quat CamControl::ComputeRotation(bool sudden) const {
    Quat rotation = FromEuler(_pitch, _yaw, 0);
    if (!sudden) rotation = Slerp(Object()->Rotation(), rotation, 10 * Time::Delta());
    return _captureBlend.weight > 0 ? Slerp(rotation, _captureBlend.rotation, _captureBlend.weight) : rotation;
}

Vec3 CamControl::ComputePosition() {
    const Vec3 offset = currentProperties.offset, pivot = Lerp(TargetPosition(), _suddenSmoothPivot, _suddenSmooth);
    const Vec3 wanted = pivot - Object()->Forward() * (offset.z + distanceModifier.TotalValue) +
                        Object()->Right() * offset.x + Up * offset.y;
    constexpr float Lowest = 0.5f;  // metres below his middle: the head of one who lies may be in the ground
    Vec3 head = TargetPosition();
    if (VyrnController->Head) head.y = std::max(VyrnController->Head->Position().y, head.y - Lowest);
    const Vec3 position =
        _room.PlaceFor({.Camera = *_mainCamera,
                        .Collision = collision,
                        .Now = Object()->Pose(),
                        .Head = head,
                        .Middle = TargetPosition(),
                        .Wanted = wanted,
                        .Across = wanted - Object()->Right() * (2 * offset.x),
                        .IsOutside = _state->state != VyrnState::State::Flight && !_state->isInsideBuilding(),
                        .FacesGiant = bool(_giant)});
    return _captureBlend.weight > 0 ? Lerp(position, _captureBlend.position, _captureBlend.weight) : position;
}

/// Once a frame: it moves the pulses on.
float CamControl::ComputeFOV() {
    _smoothedVelocity = Lerp(_smoothedVelocity, VyrnController->Velocity(), 7 * Time::Delta());
    fovModifier.Update(Time::Delta());
    if (CamAnimPlayer.isPlayingAnimation) return CamAnimPlayer.CurrentFOV;
    return ExtraFOV + currentProperties.fov + currentProperties.fov_velocity_multiplier * _smoothedVelocity +
           fovModifier.TotalFOVOffset;
}

// ---- sequences ----

void CamControl::ChangeParent(Ref<Transform> parent) { Object()->SetParent(parent); }

void CamControl::RecordCutscenePose() {
    _cutscenePose.position = Object()->Position();
    _cutscenePose.rotation = Object()->Rotation();
    if (_mainCamera) _cutscenePose.fieldOfView = _mainCamera->FieldOfView;
    _cutscenePoseFrame = Time::Frame();
}

void CamControl::CaptureCutsceneMode(float speed) {
    constexpr int64_t StillFresh = 2;  // frames
    if (_cutscenePoseFrame < 0 || _cutscenePoseFrame < int64_t(Time::Frame()) - StillFresh) RecordCutscenePose();
    _captureBlend = _cutscenePose;
    _captureBlend.speed = speed;
    _captureBlend.weight = speed > 0 ? 1 : 0;  // it would never end
    _cutscenePoseFrame = -1;
    currentProperties = properties[OnFoot];  // it may have stood back for a giant who is gone

    Object()->SetPose({_captureBlend.position, _captureBlend.rotation});
    if (_mainCamera) _mainCamera->FieldOfView = _captureBlend.fieldOfView;
    _pitch = Folded(VyrnController->Object()->EulerAngles().x);
    _own.reset();
    _yaw = ToEuler(_captureBlend.rotation).y;
}

}  // namespace game
