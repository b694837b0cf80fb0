/*
 * Lets the hero burst, strike back or catch a projectile in flight. OnFrame offers the catch while
 * IsInReach holds, and the lift key starts Catch, which draws the projectile into his hand and
 * ends in SendBack. A blow goes straight to SendBack, and a beam to the projectile's own
 * destruction. Once it is returned, OnFrame does nothing but look for the sender. The offer and
 * the action flag are claims on shared state, so each way out has to give them back.
 */
#include "game/hero/projectiles/Catchable.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/lifting/LiftFeel.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hud/ScreenMarker.h"

namespace game {

void Catchable::OnStarted() {
    _shot = Object()->Get<ProjectileBase>();
    _hero = VyrnController::Instance();
    if (const auto beam = Object()->Get<VyrnLaserTarget>()) beam->OnProjectileHit.Add(this, &Catchable::OnBeam);
    if (const auto blow = Object()->Get<VyrnCombatTarget>()) blow->OnHit.Add(this, &Catchable::OnBlow);
    if (Hint) Hint->Visible = false;
}

void Catchable::OnDisabled() {
    Offer(false);
    // A catch that is cut off here must still release his action flag and his right arm.
    if (_catch) EndCatch();
}

void Catchable::OnFrame() {
    if (_isReturned) return StrikeSender();
    if (_catch || !_shot || !_hero) return;
    Offer(IsInReach());
    if (_isOffered && Input::WasPressed(Controls::Lift)) StartRoutine(_catch, Catch());
}

bool Catchable::IsInReach() const {
    constexpr float Towards = 0.8f;  // a cosine
    const VyrnState& state = *_hero->state;
    const Ref<InputManager> input = InputManager::Input();
    const bool hasHands = !state.isLiftingSomething() && !state.isDoingAction && !state.isNulliteState;
    if (!hasHands || state.IsDead() || state.cutsceneMode || input->DisableInputs()) return false;
    // Asked only before an offer, because the offer itself disables lifting and would otherwise
    // withdraw itself in the next frame.
    if (!_isOffered && !input->LiftAvailable()) return false;
    const Vec3 way = _hero->Object()->Position() - Object()->Position();
    // The reach grows with speed: at 40 m/s and a Moment of 1 it is 40 metres. The cosine of 0.8
    // demands that it flies towards him within about 37 degrees.
    return glm::length(way) < Moment * _shot->Speed && glm::dot(Normalised(way), Object()->Forward()) > Towards;
}

/// Meanwhile the same key lifts nothing else.
void Catchable::Offer(bool offers) {
    // Passes on changes only, so OnFrame may call it in each frame.
    if (std::exchange(_isOffered, offers) == offers) return;
    if (Hint) Hint->Visible = offers;
    InputManager::Input()->SetDisableLift(offers, this);
}

// ---- in his hand ----

Routine Catchable::Catch() {
    constexpr float Arrives = 0.22f, Holds = 0.3f, Slow = 0.35f;  // seconds; of the world's speed
    _shot->Hold();
    for (const Ref<ScreenMarker>& mark : Object()->InChildren<ScreenMarker>()) mark->Visible = false;
    if (const auto body = Object()->Get<Collider>()) body->SetEnabled(false);
    _hero->state->isDoingAction.Set(true, this);
    _hero->AnimatedBody->CrossFade(AnimHashes::Lift_NPC_Grab, 0.06f);
    TavroTimeManager::AddSlomo("caught", Slow, 2 * (Arrives + Holds));
    const Pose from = Object()->Pose();
    for (float time = 0; time < Arrives + Holds; co_await NextFrame()) {
        // A cutscene or his death ends the catch without a throw, and the projectile goes without
        // its effect.
        if (!_hero || _hero->state->cutsceneMode || _hero->state->IsDead()) co_return _shot->Destroy();
        const float before = std::exchange(time, time + Time::Delta()), share = Clamp01(time / Arrives);
        const Vec3 hand = _hero->RightHand->Position();
        // The hand moves, so its place is read anew in each frame. From 0.22 seconds on the share
        // stays 1 and the projectile sticks to the hand.
        Object()->SetPosition(Lerp(from.Position, hand, share));
        // Lets only the frame through that crosses the arrival, such as from 0.21 to 0.23, so the
        // grab is felt and heard once.
        if (before >= Arrives || time < Arrives) continue;
        LiftFeel::Shake(LiftFeel::Grabs);
        LiftFeel::Hear(LiftFeel::FlyGrab, 0, Ref<Transform>(_hero->Object()), {1, 1.1f}, 100);
    }
    EndCatch();
    _hero->PlayOneShotAdditive(AnimHashes::CarLift_End, 0.7f, true, 0.05f);
    LiftFeel::Shake(LiftFeel::Throws);
    SendBack();
}

void Catchable::EndCatch() {
    Offer(false);
    if (!_hero) return;
    _hero->state->isDoingAction.Set(false, this);
    _hero->AnimatedBody->CrossFade(AnimHashes::Null, 0.25f, AnimatorLayers::RightArm);
}

// ---- back ----

void Catchable::SendBack() {
    // A second blow must not turn it round again.
    if (std::exchange(_isReturned, true)) return;
    Offer(false);
    for (const Ref<ScreenMarker>& mark : Object()->InChildren<ScreenMarker>()) mark->Visible = false;
    if (const auto body = Object()->Get<Collider>()) body->SetEnabled(false);
    const Vec3 here = Object()->Position();
    // Without a sender the throw follows the camera's view.
    const Vec3 way = Sender ? Sender->Position() - here : _hero->MainCamera_T->Forward();
    _shot->Return({here, LookRotation(way)}, Sender, Returns);
}

void Catchable::StrikeSender() {
    constexpr float Damage = 200, Near = 6;  // metres
    // Compares distance instead of waiting for a collision; within 6 metres counts as a strike.
    if (!Sender || Distance(Sender->Position(), Object()->Position()) > Near) return;
    if (const auto target = Sender->Get<VyrnCombatTarget>()) target->TakeDamage(Damage, true);
    // Cleared first, so that later frames stop at the check above and the damage falls once.
    Sender = nullptr;
    _shot->ExecuteDestruction();
}

void Catchable::OnBeam(Vec3, Vec3, LaserType) { _shot->OnLaserHit(0); }

}  // namespace game
