// What people hold, drop and throw, and how they call the police.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

namespace game {

// Without a hero there is no sequence either, so the answer is false.
static bool IsInSequence() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && hero->cutsceneMode;
}

// ---- what he holds ----

void GenericPedestrian::AttachProp(const std::shared_ptr<PropAttatchment>& prop) {
    if (prop) ActiveProp = prop->InstantiateAndAttach(Animator);
}

// DestroyProp and DetatchProp call this so that the arm does not go on holding what is gone;
// ReactionRoutine calls it before it puts a missile in his hand.
void GenericPedestrian::ClearHoldLayer() {
    if (Animator) Animator->SetLayerWeight(PedestrianAnimHashes::PedestrianAnimLayers::HoldLayer, 0);
}

// Both flags describe the thing in his hand and must go with it, else StopReaction or FreeHands
// would later take away a prop they do not apply to.
void GenericPedestrian::DestroyProp() {
    if (!ActiveProp) return;
    Destroy(ActiveProp);
    ActiveProp = nullptr;
    TempProp = HoldsByHabit = false;
    ClearHoldLayer();
}

// The prop is taken out of `ActiveProp` first, so a later DestroyProp cannot reach it. It is then
// unparented, gets a collider and a body, and lies about until its time is up.
void GenericPedestrian::DetatchProp(Vec3 force, Vec3 torque) {
    constexpr float LiesFor = 10, Tumbles = 10;  // seconds, rad/s
    if (!ActiveProp) return;
    const Ref<SceneObject> prop = ActiveProp;
    ActiveProp = nullptr;
    TempProp = HoldsByHabit = false;
    ClearHoldLayer();
    prop->SetParent(nullptr);
    if (const auto renderer = prop->FirstInChildren<MeshRenderer>(true)) {
        const auto hull = prop->Add<MeshCollider>();  // in a box a bag would stand on its handles
        hull->SetMesh({renderer->Mesh, &renderer->Mesh->Data()});
        hull->SetConvex(true);
    }
    prop->SetLayer(Layers::DestroyedProp);
    const auto body = prop->Add<RigidBody>();
    body->IsInterpolated = true;
    // A zero vector means that the caller has no wish: then it hops straight up and tumbles about
    // the Right axis at 10.
    body->AddForce(force == Vec3(0) ? Up : force, Push::VelocityChange);
    body->AddTorque(torque == Vec3(0) ? Right * Tumbles : torque, Push::VelocityChange);
    Destroy(prop, LiesFor);
    // Comes last, when his hand is already empty and the prop is a body of its own.
    OnPropDetatch();
}

// It takes over the prop from `ActiveProp`, flies it to the screen or to the hero, lets it bounce
// off and destroys it. Without a prop, or in a cutscene, nothing is thrown.
Routine GenericPedestrian::ThrowPropAtVyrn(float height, float speed) {
    constexpr float SeenWithin = 30, Depth = 1.5f, Chest = 1, Falls = 5;  // metres
    constexpr float OffScreen = 3, OffHero = 5, BounceHeight = 1;
    constexpr Vec2 BounceSpeed{10, 15};
    if (!ActiveProp || IsInSequence()) co_return;
    const Ref<SceneObject> prop = ActiveProp;
    // From here on the prop belongs to this routine. With `ActiveProp` and `TempProp` cleared, the
    // end of the reaction cannot destroy it in the air.
    ActiveProp = nullptr;
    TempProp = false;
    ToggleAnimatorCull(true);
    prop->SetActive(true);
    prop->SetParent(Object());
    const Vec3 start = prop->Position();

    // Half of them splash against the player's own window.
    const Ref<SceneObject> camera = GameManager::Instance()->MainCamera->Object();
    const bool atScreen = Random::Range(0, 6) >= 3 && GameUtils::IsInFrontAndWithinDistance(*camera, start, SeenWithin);
    // Drawn once, before the flight: the same corner serves as target, as place of the splash and
    // as direction of the camera's kick.
    const float x = GameUtils::RandomViewportCorner(), y = GameUtils::RandomViewportCorner();
    // The target is a function, not a point, so it gives the place of the camera or the hero at
    // the moment it is called.
    const auto target = [camera, hero = Ref<SceneObject>(Vyrn->Object()), atScreen, x, y] {
        return atScreen ? camera->Get<Camera>()->ViewportToWorld({x, y, Depth}) : hero->Position() + Up * Chest;
    };
    co_await RoutineUtils::ThrowInArc(prop, start, {this, target}, height, speed, false);
    // The prop may have been destroyed while it flew, so it is looked at again after each wait.
    if (!prop) co_return;

    Vec3 off;
    if (atScreen) {
        off = camera->Forward() * OffScreen;
        if (const auto screen = UIScreenEffectsManager::Instance()) screen->AddEffect_Viewport("splash", -1, x, y);
        if (const auto kick = CameraFeel::CameraShake("hero", "hurt", 0)) kick->SetManualRotation({x, y});
    } else {
        // It rebounds level towards where it was thrown from. Thrown from (0, 1, 10) and arriving
        // at (0, 1, 0), it gets an offset of (0, 0, 5), and with the drop of 5 it ends at (0, -4,
        // 5).
        const Vec3 back = start - prop->Position();
        off = Normalised(Vec3(back.x, 0, back.z)) * OffHero;
        Vyrn->SmallHitReaction(0, "thrown at");
    }
    const Vec3 end = prop->Position() + off - Up * Falls;
    co_await RoutineUtils::ThrowInArc(prop, prop->Position(), {this, [end] { return end; }}, BounceHeight,
                                      Random::Range(BounceSpeed), true);
    if (prop) Destroy(prop);
    ToggleAnimatorCull(false);
}

// ---- police ----

void GenericPedestrian::CallSWAT() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (_isCallingSwat || !CanCallSWAT() || _hasNoLegs || !city || city->inHeat() || !hero) return;
    if (hero->cutsceneMode || !hero->CanBePursuit || isCurrentlyLifting()) return;
    StartRoutine(SwatCallRoutine());
}

/// One sees the telephone at his ear and hears it, for as long as one can stop him. Whoever completes a call never
/// makes another one.
Routine GenericPedestrian::SwatCallRoutine() {
    constexpr Vec2 Hesitates{0.5f, 3};                   // seconds
    constexpr Vec3 OverHim{0, 2.5f, 0};                  // metres: lower, the sign would hide him
    constexpr float Near = 10, Far = 90, Urgent = 0.3f;  // metres; by how much the tone has risen at the end
    // Set before the first wait, so a second CallSWAT during his hesitation is refused.
    // EndSwatCall clears it, and that is how the routine learns that it was stopped.
    _isCallingSwat = true;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    const auto isNeeded = [&city] { return city && !city->inHeat() && !IsInSequence(); };  // else they come anyway
    // HangUp takes this back, so each way out of the call has to pass through it.
    city->PedestrianSpawner.SkipAutoDestroy(Object());  // he runs: else he would be gone before he dials
    co_await Seconds(double(Random::Range(Hesitates)));
    // A sign that is already there belongs to another call, begun after this one had been stopped;
    // only one of the two may dial.
    if (!_isCallingSwat || _callSign) co_return;  // he was stopped before he dialled
    if (!isNeeded()) co_return EndSwatCall(false);

    PlayVoice(VoiceKind::Alarm, true);
    // His hand has to be emptied first: AttachProp overwrites `ActiveProp`, and the old thing
    // would stay on him with nobody to remove it.
    DestroyProp();
    AttachProp(CityAliveManager::GetProp(NPCUtils::PhotoProp));
    _callSign = SelectorSpawner::SpawnSelector(GlobalAssets::SWAT_AlertMarker, Object()->Pose(), 0);
    if (_callSign) _callSign->SetParent(Object());
    const Ref<ScreenMarker> marker = _callSign ? _callSign->FirstInChildren<ScreenMarker>(true) : nullptr;
    if (_callSign) GameManager::SetMarkerTarget(_callSign, Object(), OverHim);
    ShowFromAfar(true);  // else the sign hangs over nobody
    if (marker) marker->Blink();
    const Ref<AudioSource> tone =
        _callSign ? AudioPlayer::PlayAudio("people", "dials", 0, _callSign, 1, 1, Near, Far, true) : nullptr;
    for (float time = 0; time < GameConstants::SWAT_CALL_TIME; time += Time::Delta()) {
        // EndSwatCall clears `_isCallingSwat`, so the next line leaves the routine, whether the
        // call became needless here or was stopped from outside.
        if (!isNeeded()) EndSwatCall(false);
        if (!_isCallingSwat) co_return;
        // Share of the call that is over; it fills the marker and raises the tone. Halfway it is
        // 0.5 and the pitch 1.15.
        const float share = time / GameConstants::SWAT_CALL_TIME;
        if (marker) marker->SetFill(share);
        if (tone) tone->Pitch = 1 + Urgent * share;
        co_await NextFrame();
    }
    if (marker) marker->SetFill(1);
    CityAliveManager::TryAddHeat();
    // HangUp and not EndSwatCall: `_isCallingSwat` stays true, and CallSWAT refuses him from now
    // on.
    HangUp();
}

// May be called at any stage. Without a sign he had not dialled yet, so what he holds is no
// telephone and is left alone.
void GenericPedestrian::HangUp() {
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        city->PedestrianSpawner.UnSkipAutoDestroy(Object());
    if (!_callSign) return;
    ShowFromAfar(false);
    Destroy(std::exchange(_callSign, nullptr));
    DestroyProp();
}

// `counted` says that somebody stopped him: it raises the tally and, once he has dialled, lets the
// telephone drop with a sound. Otherwise it simply vanishes in HangUp.
void GenericPedestrian::EndSwatCall(bool counted) {
    constexpr float Near = 10, Far = 90;  // metres
    if (!_isCallingSwat) return;
    _isCallingSwat = false;
    if (counted) ++NPCBehaviourLimits::SWAT_CALL_INTERRUPTED;
    if (counted && _callSign) {
        AudioPlayer::PlayAudio("people", "hangs-up", 0, Object()->Position(), 1, 1, Near, Far);
        // Must come before HangUp, whose DestroyProp then finds an empty hand; the other way round
        // there would be nothing left to drop.
        DetatchProp();
    }
    HangUp();
}

}  // namespace game
