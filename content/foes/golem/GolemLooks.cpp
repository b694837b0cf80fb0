/*
 * Turns what happens to a Nullem into light, animation and sound. On start it finds his figure,
 * notes his health, subscribes to his hits and fills the table of lights that Tells plays by clip
 * name. From then on the late frame compares his shield, heading and health with what it kept, and
 * starts a sag or his anger on a change. Hits come in between: a blow on the shield sets _rings,
 * which the late frame fades and hands to the threads.
 */
#include "content/foes/golem/GolemLooks.h"

#include "content/foes/Acts.h"
#include "content/foes/Showdown.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "engine/render/lines/Ribbon.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>

namespace content::foes {

using namespace engine;

static constexpr int HurtLayer = 2;  // of his animator
// In the space of the hips bone. The threads end here and the ember burns here, so the two meet.
static constexpr Vec3 Heart{0, 0.5f, 0.2f};

/// A thread from a stone to his core.
class Thread : public Component {
public:
    Ref<SceneObject> To;
    float Flares = 0;  ///< 0..1

private:
    void OnStarted() override {
        _line = Object()->Add<Line>();
        _line->InWorld = true;
        _line->StartColor = _line->EndColor = Color::Hex(0xB48CFF);
    }
    void OnLateFrame() override {
        constexpr float Top = 3;  // metres
        if (!To) return;
        _line->Points = {Object()->Position() + Up * Top, To->ToWorld(Heart)};
        // Without a blow the thread widens from 0.1 to 0.26, right after one from 0.5 to 0.76.
        _line->StartWidth = 0.1f + 0.4f * Flares;
        _line->EndWidth = 0.26f + 0.5f * Flares;
    }
    Ref<Line> _line;
};

void GolemLooks::OnStarted() {
    _figure = Object()->Get<Animator>();
    _golem = Object()->InParents<game::Nullem>();
    _fullHealth = _golem->TargetCombat->Health;
    _golem->TargetCombat->OnHit.Add(this, &GolemLooks::TakeHit);
    _golem->OnDead.Add(&SlowDown);
    BeginShowdown(_golem->TargetCombat);
    AddLights();
}

void GolemLooks::AddLights() {
    const Ref<Tells> tells = Object()->Get<Tells>();
    const auto fist = [this](HumanBone hand) {
        return AddCrystals(_figure->Bone(hand), {0, -0.6f, 0.2f}, {0, -1, 0.2f});
    };
    const Ref<Glow> right = fist(HumanBone::RightHand), left = fist(HumanBone::LeftHand),
                    core = AddEmber(_figure->Bone(HumanBone::Hips), Heart, Violet, 5, 0.08f);
    // Full light is held until one frame before the hit and is gone on the hit itself. "Slam"
    // stands twice in the table, once for each fist.
    const Curve slams{{8, 0}, {36, 1.9f}, {golem::SlamHits - 1, 1.9f}, {golem::SlamHits, 0}};
    tells->Lights = {
        {"Punch", right, {{4, 0}, {26, 1.9f}, {golem::PunchHits - 1, 1.9f}, {golem::PunchHits, 0}}},
        {"Slam", right, slams},
        {"Slam", left, slams},
        {"Summon", core, {{0, 0}, {26, 1.6f}, {70, 1.6f}, {92, 0}}},
        {"Sags", core, {{0, 0}, {12, 2.4f}, {60, 2.4f}, {80, 0}}},
        {"Dies", core, {{0, 1.2f}, {10, 2.6f}, {golem::Knees, 2}, {golem::Falls - 8, 2.2f}, {golem::Falls, 0}}},
    };
}

void GolemLooks::MarkThrow() {
    const Vec3 target = _golem->RockTarget();
    // The time from tearing the rock loose to throwing it, plus the flight: 60 m at a speed of 30
    // adds 2 seconds. So this belongs on the frame golem::Tears.
    const float flies = Distance(_figure->Bone(HumanBone::RightHand)->Position(), target) / _golem->rockSpeed;
    StartRoutine(ShowAim(target, Frames(golem::Throws - golem::Tears) + flies));
}

/// From far away the rock is long on its way, and he as well: the ring comes when it matters.
Routine GolemLooks::ShowAim(Vec3 target, float seconds) {
    constexpr float Longest = 5, Hovers = 4, Beyond = 1;  // seconds, metres, metres
    // With 7 seconds to go it waits 2 and then shows a mark for 5.
    if (seconds > Longest) co_await Seconds(double(seconds - Longest));
    // He may have died during the wait.
    if (_golem->IsDead()) co_return;
    const Ref<GroundMark> mark = MarkGround(target, _golem->rockHitRadius, std::min(seconds, Longest));
    // The ray starts 1 above the target, so it finds ground down to 3 below it.
    if (!Physics::CastRay(target + Up, -Up, Hovers, game::GlobalAssets::GroundMask))
        HangInAir(mark, target - Up * _golem->rockTargetHeight, Beyond);
}

void GolemLooks::OnLateFrame() {
    if (_golem->IsDead()) return;
    FeelTurn();
    const bool standsStill = _figure->Speed == 0;  // for the weight of a blow
    // Growing angry multiplies the animator's speed, and a speed of 0 would stay 0. So it waits
    // until he moves again.
    if (!_isAngry && !standsStill && _golem->TargetCombat->Health < _fullHealth / 2) GrowAngry();
    // About half is left after a tenth of a second, whatever the frame rate.
    _rings *= std::exp(-7 * Time::Delta());
    BindStones();
    const bool isProtected = _golem->IsProtected();
    const Name now = _figure->Current(game::Nullem::AttackLayer).Name;
    // Only an idle layer or these two attacks give way to the sag; a summoning or his death plays
    // on.
    const bool holdsNothing = now == game::AnimHashes::Null || now == "Punch" || now == "Slam";
    if (_wasProtected && !isProtected && holdsNothing) {
        _figure->CrossFade("Sags", 0.1f, game::Nullem::AttackLayer);
        Object()->Get<Tells>()->Sound("foe", "roar", 0.7f, 0.8f);
    }
    _wasProtected = isProtected;
}

void GolemLooks::FeelTurn() {
    constexpr float Slow = 12;  // degrees a second
    // Goes the short way round: from 359 to 1 degree counts as 2.
    const float yaw = _golem->Object()->EulerAngles().y, turned = std::abs(DeltaAngle(_yaw, yaw));
    _figure->Set(Turning, turned > Slow * Time::Delta());
    _yaw = yaw;
}

void GolemLooks::BindStones() {
    for (const Ref<SceneObject>& stone : _golem->Stones()) {
        if (!stone) continue;
        // Stones that appear later get their thread on the first frame they are seen.
        const Ref<Thread> thread = stone->GetOrAdd<Thread>();
        thread->To = _figure->Bone(HumanBone::Hips);
        thread->Flares = _rings;
    }
}

void GolemLooks::TakeHit(float) {
    if (_golem->IsDead()) return;
    const Vec3 chest = _figure->Bone(HumanBone::Chest)->ToWorld({0, 0.8f, 1.9f});
    if (_golem->IsProtected()) {
        const Vec3 toHero = game::GameManager::Instance()->VyrnPosition() - chest;
        const auto ward =
            game::SelectorSpawner::SpawnSelector({"effects", "ward", 0}, {chest, LookRotation(toHero)}, 3);
        ward->SetLocalScale(2);
        Object()->Get<Tells>()->Sound("foe", "shield", 1, 1);
        _rings = 1;
        return;
    }
    // On a layer of its own, so an attack in progress goes on.
    _figure->Play("Flinch", HurtLayer);
    ShowEffect("trickle", chest);
}

void GolemLooks::GrowAngry() {
    constexpr float Faster = 1.2f;
    _isAngry = true;
    _figure->Speed *= Faster;
    // The same factor as for the animator, so his steps still fit the ground he covers.
    _golem->Agent->Speed *= Faster;
    _golem->nulliteStoneCount += 1;
    constexpr std::pair<Vec3, Vec3> crystals[] = {{{-1.5f, 2.9f, -0.9f}, {-0.6f, 1, -0.5f}},
                                                  {{1.5f, 2.9f, -0.9f}, {0.6f, 1, -0.5f}},
                                                  {{0, 2.2f, -1.2f}, {0, 0.6f, -1}}};
    const Ref<SceneObject> chest = _figure->Bone(HumanBone::Chest);
    for (const auto& [at, way] : crystals) AddCrystals(chest, at, way)->Size = 2.2f;
    ShowEffect("nullite burst", chest->Position() + Up * 2.f, 2);
    Object()->Get<Tells>()->Sound("foe", "roar", 1, 0.75f);
}

}  // namespace content::foes
