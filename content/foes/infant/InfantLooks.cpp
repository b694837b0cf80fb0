/*
 * Dresses the boss in light, ground marks and a marker, and plays out what one sees when he is
 * beaten. OnStarted ties it to the others: the mind's OnAimed puts a mark where a hand will
 * strike, its OnGaveUp takes the marks away, and the boss's OnBeaten leads to Die. OnFrame sizes
 * the fury lights by Fury, which follows his health while he lives and the time since _died
 * afterwards. Die notes that time and starts FallApart, which waits for the clip, drops the bones
 * and at last destroys the object. Burst stands outside this chain, for the clip to call.
 */
#include "content/foes/infant/InfantLooks.h"

#include "content/foes/Acts.h"
#include "content/foes/Showdown.h"
#include "content/interface/hud/Markers.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/InfantBoss.h"
#include "game/enemies/InfantMind.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hud/ScreenMarker.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace content::foes {

using namespace engine;
using game::InfantMind;

// Boss and figure are fetched first, because AddLights, AddMarker and the handlers rely on them.
void InfantLooks::OnStarted() {
    _boss = Object()->Get<game::InfantBoss>();
    _figure = Object()->FirstInChildren<Animator>();
    _boss->OnBeaten.Add(this, &InfantLooks::Die);
    const Ref<InfantMind> mind = Object()->Get<InfantMind>();
    mind->OnAimed.Add(this, [this](const InfantMind::Target& aim) { ShowAim(aim.Place, aim.Seconds, aim.IsInAir); });
    mind->OnGaveUp.Add(this, &InfantLooks::TakeMarksOff);
    AddLights();
    AddMarker();
    BeginShowdown(Heart);
}

void InfantLooks::OnFrame() {
    for (const Ref<Glow>& light : _fury) light->Size = Fury();
}

/// Metres of light in his eyes and his heart.
float InfantLooks::Fury() const {
    constexpr float Most = 9, Last = 34;
    if (!_boss->IsDead()) return Most * (1 - _boss->OverallHealth() / 100);
    // With 40 percent health left the size is 9 * 0.6 = 5.4 m. After death it grows with the
    // square of the time: halfway to infant::Bursts it is 9 + 25 * 0.25 = 15.25 m, and from that
    // frame on it is 0.
    const float way = float(Time::Now() - _died) / Frames(infant::Bursts);
    return way < 1 ? Lerp(Most, Last, way * way) : 0;
}

void InfantLooks::AddLights() {
    const Ref<Tells> tells = _figure->Object()->Get<Tells>();
    tells->Tint = ColdLight;
    for (const bool left : {false, true}) {
        const Ref<Glow> palm =
            AddEmber(_figure->Bone(left ? HumanBone::LeftHand : HumanBone::RightHand), {0, -3, 6}, ColdLight, 40, 0.1f);
        // The keys pair a frame with a size: the palm is dark until frame 18, reaches 17 at frame
        // 50, and goes out within the one frame before infant::SlamHits.
        tells->Lights.push_back({left ? InfantMind::Left : InfantMind::Right,
                                 palm,
                                 {{18, 0}, {50, 17}, {infant::SlamHits - 1, 17}, {infant::SlamHits, 0}}});
        tells->Lights.push_back(
            {InfantMind::Rages, palm, {{0, 0}, {30, 17}, {infant::RageEnds - 1, 17}, {infant::RageEnds, 0}}});
    }
    for (const float side : {-1.f, 1.f})
        _fury.push_back(AddEmber(_figure->Bone(HumanBone::Head), {side * 9, 16, 36}, ColdLight, 30, 0.1f));
    _fury.push_back(AddEmber(_figure->Bone(HumanBone::Chest), {0, -6, 12}, ColdLight, 40, 0.1f));
    const Ref<Glow> mouth = AddEmber(_figure->Bone(HumanBone::Jaw), {0, -1, 18}, ColdLight, 40, 0.1f);
    tells->Lights.push_back({InfantMind::Blows, mouth, {{0, 0}, {infant::Blows - 4, 12}, {infant::Blows, 0}}});
}

/// For who has flown far away and looks for him beside the statue. Whoever looks elsewhere has the sign of all foes.
void InfantLooks::AddMarker() {
    const Ref<SceneObject> head = _figure->Bone(HumanBone::Head);
    _boss->Marker = NewObject("from far away", head);
    const auto marker = _boss->Marker->Add<game::ScreenMarker>();
    marker->Settings = MarkerWith("skull", Magenta);
    marker->Settings->ClampOffScreen = false;
    marker->SetTarget(head, {0, 50, 0});
}

// ---- where his hands will strike ----

/// Nobody could tell how deep in the picture a hand in the air is, without the ring round him.
void InfantLooks::ShowAim(const Vec3& place, float seconds, bool isInAir) {
    constexpr float Beyond = 9;  // metres: it fits into the picture
    const Ref<GroundMark> mark = MarkGround(place, _boss->DamageRadius, seconds, ColdLight);
    // Marks that are gone leave empty refs behind. They are swept out at each new aim, so the list
    // doesn't grow through a long fight.
    std::erase_if(_marks, [](const Ref<GroundMark>& gone) { return !gone; });
    _marks.push_back(mark);
    if (!isInAir) return;
    // The radius grows by the same 9 m that HangInAir is given, so the two belong together.
    mark->Radius += Beyond;
    HangInAir(mark, place, Beyond);
}

void InfantLooks::TakeMarksOff() {
    // The refs stay in the list until the next ShowAim sweeps it, hence the test for marks that
    // have gone already.
    for (const Ref<GroundMark>& mark : _marks)
        if (mark) Destroy(mark->Object());
}

// ---- his end ----

void InfantLooks::Die() {
    constexpr float StepsBack = 45, Seconds = 7;  // metres: one wants to see all of him
    // The curve runs over shares of the 7 seconds: the camera is fully back after 0.84 s, stays
    // until 5.95 s and has returned at 7 s.
    game::CamControl::Instance()->distanceModifier.AddEvent(StepsBack, Seconds,
                                                            {{0, 0}, {0.12f, 1}, {0.85f, 1}, {1, 0}}, "a giant dies");
    Heart->TakeDamage(Heart->Health, false);
    // Fury measures the last flare from this moment.
    _died = Time::Now();
    StartRoutine(FallApart());
}

void InfantLooks::Burst() {
    constexpr float LikeTheSun = 0.8f, Seconds = 0.7f, Ashes = 0.6f;
    const Vec3 heart = _figure->Bone(HumanBone::Chest)->Position();
    SlowDown();
    ShowEffect("cold hit", heart, 14);
    ShowEffect("giant hand", OnGround(Object()->Position()), 1.8f);
    game::CameraFeel::ShockWave(heart, 5, true);
    game::CameraFeel::CameraShake("hero", "wall", 0);
    game::CameraFeel::BrightnessModifier(LikeTheSun, Seconds, "a giant's light");
    for (const Ref<MeshRenderer>& bone : _figure->Object()->InChildren<MeshRenderer>()) {
        // The block is read, changed and written back, so whatever else it holds for this bone is
        // kept.
        PropertyBlock block = bone->Block();
        block.Set(game::ShaderIds::_TintColor, White * Ashes);
        bone->SetBlock(block);
    }
}

/// He sinks down; then nothing holds his bones together any more.
Routine InfantLooks::FallApart() {
    constexpr float Lies = 14;  // seconds
    co_await Seconds(Frames(infant::Dies().Length()));
    // The animator has to stop before the bones get bodies, or both would want to move them.
    _figure->SetEnabled(false);
    for (const Ref<MeshRenderer>& bone : _figure->Object()->InChildren<MeshRenderer>()) {
        const Ref<MeshCollider> hull = bone->Object()->Get<MeshCollider>();
        // Bones without a hull get no body and stay as they are.
        if (!hull) continue;
        hull->SetEnabled(true);
        bone->Object()->SetLayer(game::Layers::DestroyedProp);
        const auto body = bone->Object()->Add<RigidBody>();
        body->Mass = 20000;
        body->IsInterpolated = true;
    }
    co_await Seconds(Lies);
    Destroy(Object());
}

}  // namespace content::foes
