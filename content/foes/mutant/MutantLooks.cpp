/*
 * Keeps the mutant's fires, lights and dust in step with his fight, and brings him down once he is
 * dead. OnStarted finds his parts, hooks into his hits and builds the effects; from then on his
 * clips call BurnOut, hits call TakeHit, and each late frame goes to Hover or Fall. Fall ends in
 * Land, which sets _isDown and starts Vanish, and that destroys the whole mutant. The first entry
 * of _fires has to be the one on his back, because TakeHit enlarges it by its place.
 */
#include "content/foes/mutant/MutantLooks.h"

#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/Showdown.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/enemies/SuperMutant.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;

static constexpr Vec3 Back{0, 1.2f, -0.6f}, Breast{0, 0.7f, 0.62f};  // in the space of his chest
static constexpr Vec3 Sole{0, -0.25f, 0};                            // of his foot

void MutantLooks::OnStarted() {
    _figure = Object()->Get<Animator>();
    _mutant = Object()->InParents<game::SuperMutant>();
    // Read before he is hurt, as TakeHit measures half of his health by it.
    _fullHealth = _mutant->TargetCombat->Health;
    _mutant->TargetCombat->OnHit.Add(this, &MutantLooks::TakeHit);
    _mutant->OnBeaten.Add(&SlowDown);
    BeginShowdown(_mutant->TargetCombat);
    // Comes before any other fire, so that _fires.front() is the one on his back.
    AddFire(HumanBone::Chest, Back);
    AddLights();
    for (const HumanBone foot : {HumanBone::LeftFoot, HumanBone::RightFoot}) {
        const Ref<SceneObject> fire = Instantiate(Effect("heat below"), _figure->Bone(foot));
        fire->SetLocalPosition(Sole);
        // Kept apart from _fires, so that BurnOut during his blast leaves the flames that carry
        // him burning. Fall puts them out.
        _soles.push_back(fire->Get<ParticleSystem>());
    }
    _dust = Instantiate(Effect("downwash"), Object())->Get<ParticleSystem>();
}

void MutantLooks::AddLights() {
    const auto palm = [this](HumanBone hand) {
        constexpr Vec3 Inside{0, -0.5f, 0.3f};
        const Ref<Glow> ember = AddEmber(_figure->Bone(hand), Inside, EmberLight, 6, 0.15f);
        ember->Fire = Instantiate(Effect("furnace"), _figure->Bone(hand));
        ember->Fire->SetLocalPosition(Inside);
        return ember;
    };
    const Ref<Glow> right = palm(HumanBone::RightHand), left = palm(HumanBone::LeftHand),
                    chest = AddEmber(_figure->Bone(HumanBone::Chest), Breast, EmberLight, 6, 0.15f);
    const Curve boils{{4, 0}, {30, 0.45f}, {100, 0.4f}, {110, 0}};
    // The chest light holds 0.7 up to the frame before Dark and is gone at Dark, five frames ahead
    // of the burst. That sudden dark is the last warning.
    constexpr float Dark = mutant::Bursts - 5;  // a breath before it comes
    // Each entry names a state from States(), the light, and its strength over the frames of that
    // clip. A state may stand here more than once: Barrage lights both hands and the chest. The
    // light of Dies is strongest at frame 30, just when Fall lets him drop.
    Object()->Get<Tells>()->Lights = {
        {"Shot", right, {{0, 0}, {9, 0.4f}, {mutant::Shoots, 0.4f}, {mutant::Shoots + 1, 0}}},
        {"Barrage", right, boils},
        {"Barrage", left, boils},
        {"Barrage", chest, {{0, 0}, {30, 0.45f}, {100, 0.4f}, {118, 0}}},
        {"Punch", right, {{2, 0}, {24, 0.5f}, {mutant::PunchHits, 0.5f}, {mutant::PunchHits + 1, 0}}},
        {"Blast", chest, {{0, 0}, {40, 0.7f}, {Dark - 1, 0.7f}, {Dark, 0}}},
        {"Dies", chest, {{0, 0.3f}, {30, 0.9f}, {60, 0}}},
    };
}

// The place is in the space of the bone, and the fire moves with it. Whatever is added here also
// obeys BurnOut, the later shoulder fires included.
void MutantLooks::AddFire(HumanBone on, Vec3 at) {
    const Ref<SceneObject> fire = Instantiate(Effect("furnace"), _figure->Bone(on));
    fire->SetLocalPosition(at);
    _fires.push_back(fire->Get<ParticleSystem>());
}

void MutantLooks::BurnOut(bool isOut) {
    for (const Ref<ParticleSystem>& fire : _fires) isOut ? fire->Stop() : fire->Play();
}

void MutantLooks::TakeHit(float) {
    constexpr float Flinches = 0.3f;  // while he attacks: he must still say what comes
    // The flinch is additive, so its weight says how much of it shows over the attack.
    _figure->SetLayerWeight(game::SuperMutant::HitLayer, _mutant->IsBusy() ? Flinches : 1);
    ShowEffect("ember sparks", _figure->Bone(HumanBone::Chest)->ToWorld(Breast));
    // What follows happens once, at half health or less: of 600, a hit that finds 300 left is
    // enough. Without _isHot each further hit would shorten the cooldowns again, 3 to 1.95 to 1.27
    // and so on.
    if (_isHot || _mutant->TargetCombat->Health > _fullHealth / 2) return;
    _isHot = true;
    constexpr float Sooner = 0.65f, Larger = 1.7f;
    _mutant->FireBlastCooldown *= Sooner;
    _mutant->NearBlastCooldown *= Sooner;
    _fires.front()->Object()->SetLocalScale(Larger);
    for (const HumanBone shoulder : {HumanBone::LeftUpperArm, HumanBone::RightUpperArm})
        AddFire(shoulder, {0, 0.3f, 0});
    ShowEffect("ember blast", _figure->Bone(HumanBone::Chest)->Position(), 0.7f);
    Object()->Get<Tells>()->Sound("foe", "roar", 1, 1.2f);
}

// Once he lies, neither branch runs, and Vanish alone moves him.
void MutantLooks::OnLateFrame() {
    if (!_mutant->IsDead)
        Hover();
    else if (!_isDown)
        Fall();
}

/// Near the ground his heat blows the dust aside.
void MutantLooks::Hover() {
    constexpr float Near = 8;  // metres
    const Vec3 hips = _figure->Bone(HumanBone::Hips)->Position(), ground = OnGround(hips);
    _dust->Object()->SetPosition(ground);
    const float height = hips.y - ground.y;
    // Hips below the ground give a height of zero or less, and then there is no dust either.
    height > 0 && height < Near ? _dust->Play() : _dust->Stop();
}

/// First the fire runs away with him.
void MutantLooks::Fall() {
    constexpr float Gravity = 26, Begins = 30, Lies = 0.8f;  // m/s², frames, metres above the ground
    const StateInfo& coming = _figure->Next(0);
    // While one state blends into the next, the coming one counts, so the time of Dies is read
    // from the start of its blend. A Name of zero means that nothing is coming.
    const StateInfo& state = coming.Name ? coming : _figure->Current(0);
    if (state.Time * state.Length < Frames(Begins)) return;
    for (const Ref<ParticleSystem>& sole : _soles) sole->Stop();
    _dust->Stop();
    _falls += Gravity * Time::Delta();
    const Vec3 hips = _figure->Bone(HumanBone::Hips)->Position(), ground = OnGround(hips);
    // The rest of the way is never negative, so he isn't lifted if he is already lower than Lies,
    // and a step never goes past it: at 13 m/s and 0.02 s he would fall 0.26 m, but with 0.1 m
    // left he falls 0.1 and lands.
    const float left = std::max(hips.y - ground.y - Lies, 0.f), step = std::min(_falls * Time::Delta(), left);
    // Moves the figure, not the pivot above it. The Opponent sits on the pivot and stays up there,
    // which is why its Height is worked out anew below.
    Object()->Translate(-Up * step);
    const Ref<game::Opponent> watched = Object()->InParents<game::Opponent>();
    watched->Height = hips.y + Lies - watched->Object()->Position().y;  // the view follows him down
    if (step >= left) Land();
}

void MutantLooks::Land() {
    // Set first, so that OnLateFrame calls Fall no more; otherwise he would land and explode each
    // frame.
    _isDown = true;
    BurnOut(true);
    const Vec3 at = OnGround(_figure->Bone(HumanBone::Hips)->Position());
    ShowEffect("giant slam", at);
    ShowEffect("explosion", at + Up);
    game::GameManager::CrackGround(at + Up * 0.3f);
    game::CameraFeel::CameraShake("hero", "wall", 0);
    game::CameraFeel::ShockWave(at, 3, false);
    game::GameManager::ExplodeRadius(at, 12, true, true, true, false);
    Object()->Get<Tells>()->Sound("destruction", "explosion", 1, 0.9f);
    StartRoutine(Vanish());
}

// He is watched for 5 seconds, lies for 10 more, then sinks 4 metres in 4 seconds, so he is gone
// about 19 seconds after landing.
Routine MutantLooks::Vanish() {
    constexpr float Watched = 5, Lies = 10, Sinks = 4, Depth = 4;  // seconds, metres
    co_await Seconds(Watched);
    Object()->InParents<game::Opponent>()->SetEnabled(false);
    co_await Seconds(Lies);
    for (float t = 0; t < Sinks; t += Time::Delta()) {
        Object()->Translate(-Up * (Depth / Sinks * Time::Delta()));
        co_await NextFrame();
    }
    // This is the boss at the top, and the figure with this component goes with him, so nothing
    // may come after it.
    Destroy(_mutant->Object());
}

}  // namespace content::foes
