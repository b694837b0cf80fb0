/*
 * Decides what the boss does, and bends his animated body towards the hero. OnFrame advances the
 * slaps under way, then, while he lives and there is a hero, tends his parts and surroundings and
 * lets Play choose an attack or a step once the attack layer is free. Begin starts the clip; Aim
 * and AimBoth add entries to _slaps through Reach. The animator's OnGoals calls Lead, which turns
 * those entries into goals for chest, head and hands. A dead part leads to Scream and a beaten
 * boss to Die; both give up the slaps, whose hands then sink back gradually.
 */
#include "content/foes/infant/InfantPlays.h"

#include "content/foes/Acts.h"
#include "content/foes/Showdown.h"
#include "content/foes/Tells.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/InfantBoss.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace content::foes {

using namespace engine;
using game::InfantBoss, game::VyrnController;

namespace {

// The values are the layer indices handed to the animator, so their order has to match its layers.
enum Layer { BodyLayer, AttackLayer, HurtLayer };

// Needs a living controller: OnFrame and Watch test Instance() before they get here.
Vec3 Hero() { return VyrnController::Instance()->Object()->Position(); }

}  // namespace

// ---- what he does next ----

void InfantPlays::OnStarted() {
    // Play measures Territory from this place.
    _home = Object()->Position();
    _boss = Object()->Get<InfantBoss>();
    _figure = Object()->FirstInChildren<Animator>();
    _figure->OnGoals.Add(this, &InfantPlays::Lead);
    _boss->OnBeaten.Add(this, &InfantPlays::Die);
    for (const InfantBoss::Part& part : _boss->Parts) {
        part.combatTarget->OnHit.Add(this, &InfantPlays::Flinch);
        part.combatTarget->OnDead.Add(this, &InfantPlays::Scream);
    }
    AddLights();
    AddMarker();
    BeginShowdown(Heart);
}

// Turns percent into a share, so a health of 40 gives 0.4.
float InfantPlays::Share() const { return _boss->OverallHealth() / 100; }

// A named next state counts as busy too, so he is taken from the first moment of a cross-fade, and
// stays so until the fade back to "Null" is over.
bool InfantPlays::IsBusy() const {
    return _figure->Next(AttackLayer).Name || _figure->Current(AttackLayer).Name != Name("Null");
}

// With 40 percent of his armour left he moves at 1 + 0.35 * 0.6 = 1.21 times the speed and rests
// 1.1 * 0.7 = 0.77 s. The rest is set here but runs down only while he isn't busy, so it follows
// the attack. Dead, he goes at speed 1, which Dying counts on for its wait.
void InfantPlays::Begin(std::string_view state) {
    constexpr float Wilder = 0.35f;  // faster, with nothing left
    _figure->Speed = _boss->IsDead() ? 1 : 1 + Wilder * (1 - Share());
    _figure->CrossFade(Name(state), 0.25f, AttackLayer);
    _rests = Rest * (0.3f + Share());
}

void InfantPlays::OnFrame() {
    constexpr float SinksBack = 0.5f;  // seconds
    // Slaps are timed in seconds of the clip, so they must run faster when the animator does, or
    // the hand would miss the moment at which the clip strikes.
    const float step = Time::Delta() * _figure->Speed;
    for (Slap& slap : _slaps) {
        slap.HitsIn -= step;
        if (slap.IsGivenUp) slap.Holds = MoveTowards(slap.Holds, 0, step / SinksBack);
    }
    // Both tests are needed: the share is also 0 long before a hit. A slap that runs its course
    // goes about 1.7 s of clip time after it, when its hand has been let go.
    std::erase_if(_slaps, [](const Slap& slap) { return slap.HitsIn < 0 && slap.Share() <= 0; });
    for (const Ref<Glow>& light : _fury) light->Size = Fury();
    // The slaps and lights above go on after his death, so that given up hands sink back and the
    // last flare is seen.
    if (_boss->IsDead() || !VyrnController::Instance()) return;
    PointAtLivingPart();
    BreakHouses();
    KeepHeroOut();
    // While he attacks he neither crawls nor uses up his rest.
    if (IsBusy()) return _figure->Set(Crawls, false);
    _rests -= Time::Delta();
    Play();
}

void InfantPlays::Play() {
    constexpr float Under = 32, Patience = 3;      // metres from his middle; seconds that one may hide there
    constexpr float Calm = 0.7f, Furious = 0.35f;  // of his armour
    constexpr float Ahead = 50, Near = 38;         // degrees; metres
    const Vec3 hero = Object()->ToLocal(Hero());
    const float away = glm::length(game::X0Z(hero)), side = Degrees(std::atan2(hero.x, hero.z));
    // Close to his middle counts as hiding, and so does anywhere within 64 m that is more than 100
    // degrees off his front. Stepping out sets the clock back to 0.
    const bool hides = away < Under || (away < 2 * Under && std::abs(side) > 2 * Ahead);
    _hides = hides ? _hides + Time::Delta() : 0;
    const bool left = hero.x < 0, reaches = std::abs(side) < Ahead && CanReach(left, Hero());
    if (_rests <= 0) {
        if (_hides > Patience) {
            _hides = 0;
            return Begin("Blows");
        }
        // Between 35 and 70 percent armour a tantrum needs two slaps before it, below that only
        // one. At half his armour the order is slap, slap, tantrum, as long as the hero stays in
        // reach.
        if (reaches && Share() < Calm && _since >= (Share() < Furious ? 1 : 2)) {
            _since = 0;
            return Begin("Rages");
        }
        if (reaches) {
            ++_since;
            return Begin(left ? "Left" : "Right");
        }
    }
    // It tests a point one metre ahead rather than where he stands, so at the border he can still
    // crawl back in once he has turned round.
    const bool mayGo = Distance(_home, Object()->Position() + Object()->Forward()) < Territory;
    const bool goes = mayGo && !reaches && away > Near && std::abs(side) < Ahead;
    // He also plays the crawl when he is more than 25 degrees off, so that he doesn't swivel on
    // resting limbs.
    _figure->Set(Crawls, goes || std::abs(side) > Ahead / 2);
    const float step = Time::Delta() * _figure->Speed;
    // Clamping to the turn of one frame keeps him from overshooting, and the one degree of slack
    // from trembling about the right direction.
    if (std::abs(side) > 1) Object()->Rotate(Vec3(0, std::clamp(side, -TurnSpeed * step, TurnSpeed * step), 0));
    // One stride takes two steps of the clip. Moving at just that pace, scaled by the animator's
    // speed, keeps his hands and knees from sliding.
    if (goes) Object()->Translate(Object()->Forward() * (infant::Stride / Frames(2 * infant::StepFrames) * step));
}

/// Metres of light in his eyes and his heart.
float InfantPlays::Fury() const {
    constexpr float Most = 9, Last = 34;
    if (!_boss->IsDead()) return Most * (1 - Share());
    // The flare is quadratic, slow at first: a fifth of the way in it has added only 25 * 0.04 = 1
    // m to the 9.
    const float way = float(Time::Now() - _died) / Frames(infant::Bursts);
    return way < 1 ? Lerp(Most, Last, way * way) : 0;
}

/// There is always one that pulses, and that one gives way most easily.
void InfantPlays::PointAtLivingPart() {
    constexpr float Fast = 0.4f;  // damage to those that still sit tight
    const auto lives = [](const InfantBoss::Part& part) { return part.combatTarget->Health > 0; };
    // The active part changes only when it has died, and then to the first living one in the order
    // of Parts. If none lives the index stays, so it remains valid for the lookup here.
    if (!lives(_boss->Parts[size_t(_boss->CurrentActivePart)])) {
        const auto first = std::ranges::find_if(_boss->Parts, lives);
        if (first != _boss->Parts.end()) _boss->CurrentActivePart = int(first - _boss->Parts.begin());
    }
    // Damage of 10 takes 10 from the active part and 4 from another. It is set anew each frame, so
    // a change of part counts at once.
    for (size_t i = 0; i < _boss->Parts.size(); ++i)
        _boss->Parts[i].combatTarget->IncomingDamageMultiplier = int(i) == _boss->CurrentActivePart ? 1 : Fast;
}

/// What he leans on gives way.
void InfantPlays::BreakHouses() {
    constexpr float Radius = 24, Every = 0.4f;  // metres, seconds
    // The clock starts at 0, so the first look comes at once and later ones 0.4 s apart, which
    // spares a physics query in each frame.
    if ((_looks -= Time::Delta()) > 0) return;
    _looks = Every;
    std::vector<Ref<Collider>> touched;
    for (const HumanBone bone : {HumanBone::Chest, HumanBone::Hips}) {
        Physics::OverlapSphere(touched, _figure->Bone(bone)->Position(), Radius, 1u << game::Layers::Building,
                               Triggers::Ignored);
        for (const Ref<Collider>& house : touched)
            if (house) _boss->DestroySpecificBuilding(house);
    }
}

/// Between his ribs and in his skull one would see nothing but walls.
void InfantPlays::KeepHeroOut() {
    constexpr float Speed = 60;  // m/s
    struct Hollow {
        HumanBone Bone;
        Vec3 Middle, Half;  // metres
    };
    constexpr Hollow hollows[] = {{HumanBone::Chest, {0, -4, 4}, {24, 20, 30}},
                                  {HumanBone::Head, {0, 17, 17}, {25, 24, 25}}};
    for (const auto& [bone, middle, half] : hollows) {
        const SceneObject& around = *_figure->Bone(bone);
        // Dividing by the half axes turns the ellipsoid into a unit ball, so a length below 1
        // means inside. In the chest's space, a hero at (0, 6, 4) lies (0, 10, 0) from the middle,
        // which gives (0, 0.5, 0): he is pushed out.
        const Vec3 place = (around.ToLocal(Hero()) - middle) / half;
        if (glm::length(place) >= 1) continue;
        // Dividing by the half axes a second time gives the normal of the ellipsoid, the direction
        // straight out of its surface. The touch of Up leaves something to normalise when he is
        // exactly in the middle.
        const Vec3 out = Normalised(around.Rotation() * (place / half) + Up * 1e-3f);
        VyrnController::Instance()->Move(out * Speed * Time::Delta());
    }
}

// ---- his hands ----

constexpr float ArmLength = 49;  // metres from the shoulder to the palm

// The arm alone covers 49 m; with what Lead adds by bending the chest, 63 m from the shoulder
// count as reachable.
bool InfantPlays::CanReach(bool left, Vec3 place) const {
    constexpr float Leans = 14;  // metres
    const Vec3 shoulder = _figure->Bone(left ? HumanBone::LeftUpperArm : HumanBone::RightUpperArm)->Position();
    return Distance(shoulder, place) < ArmLength + Leans;
}

void InfantPlays::Aim(bool left, float frames) { Reach(left, frames, Vec3(0), false); }

void InfantPlays::AimBoth(float frames) {
    constexpr float Apart = 9;  // metres
    // On the ground the two palms land 18 m apart. In the air Reach ignores this offset, and the
    // left hand brings the one ring for both.
    for (const bool left : {true, false}) Reach(left, frames, Object()->Right() * (left ? -Apart : Apart), true);
}

namespace {

/// A ring round a place in the air, as the player sees it: beyond that place, so that it fits into the picture.
struct FacesView : Component {
    static constexpr float Beyond = 9;  // metres
    Vec3 Place{0};

private:
    void OnLateFrame() override {
        // The ring is moved 9 m further along the line of sight and its up axis turned to the
        // camera, so it stays behind the place from wherever one looks.
        const Vec3 way = Normalised(Place - Camera::Main()->Object()->Position());
        Object()->SetPose({Place + way * Beyond, FromTo(Up, -way)});
    }
};

}  // namespace

/// Who is high up is swatted like a fly. Nobody could tell how deep in the picture that is, without the ring round him.
void InfantPlays::Reach(bool left, float frames, Vec3 aside, bool claps) {
    constexpr float High = 24, RingRadius = 6;  // metres above the street
    constexpr float Early = 0.03f;              // seconds: it must be there when it strikes
    const float seconds = Frames(frames);
    const Vec3 hero = Hero(), ground = OnGround(hero);
    // Ground that is found above the hero counts as flying too, since a mark up there would not
    // show where he is.
    const bool flies = hero.y - ground.y > High || ground.y > hero.y;
    Slap slap{.Left = left, .Place = flies ? hero : ground + aside, .Through = 0, .HitsIn = seconds - Early};
    if (flies) {
        slap.Way = Object()->Right() * (left ? 1.f : -1.f);
        // A single hand sweeps 22 m on past him. Clapping palms stop 2 m to either side of him,
        // and the negative value lets them spring back another 4 m.
        slap.Through = claps ? -4.f : 22.f;
        slap.Place -= claps ? slap.Way * 2.f : Vec3(0);
    }
    const bool sharesRing = flies && claps && !left;
    // The ring lives in real time and the slap in clip time: 0.9 s of the clip at speed 1.2 leave
    // the ring 0.75 s.
    if (!sharesRing) slap.Mark = MarkGround(slap.Place, HandRadius, seconds / _figure->Speed, ColdLight);
    // The slap is copied into the list, so its mark has to be set before, or GiveUpSlaps could not
    // find it.
    _slaps.push_back(slap);
    if (!flies || sharesRing) return;
    const Ref<GroundMark>& mark = slap.Mark;
    mark->Radius += FacesView::Beyond;
    mark->Object()->SetLocalScale(RingRadius);
    // The ring is centred on the hero himself, not on the left palm that it was made for.
    mark->Object()->Add<FacesView>()->Place = hero;
}

/// What no longer comes isn't announced either.
void InfantPlays::GiveUpSlaps() {
    for (Slap& slap : _slaps) {
        // Only the flag is set here. OnFrame lets Holds sink over half a second, so the hand
        // doesn't snap back to the clip.
        slap.IsGivenUp = true;
        if (slap.Mark) Destroy(Ref<SceneObject>(slap.Mark->Object()));
    }
}

float InfantPlays::Slap::Share() const {
    constexpr float Falls = 0.4f, Swings = 1, Lies = 1.1f, Leaves = 0.6f;  // seconds
    // After the hit the hand keeps its full share for 1.1 s and lets go over 0.6 s: 1.4 s after
    // it, half is left.
    if (HitsIn < 0) return Holds * (1 - SmoothStep(0, 1, (-HitsIn - Lies) / Leaves));
    // From the side the arm is taken over early, from 2 s to 1 s before the hit, because it must
    // first be drawn back.
    if (Way != Vec3(0)) return Holds * SmoothStep(0, 1, (2 * Swings - HitsIn) / Swings);
    // From above the clip lifts the hand, and the place pulls it in only during the last 0.4 s,
    // cubed: 0.2 s before the hit the share is still 0.125.
    const float way = Clamp01(1 - HitsIn / Falls);
    return Holds * way * way * way;
}

void InfantPlays::LeadHand(BodyGoals& goals, bool left) {
    constexpr float DrawnBack = 36, Falls = 0.3f, Brakes = 0.12f;  // metres; seconds
    const Slap* slap = nullptr;
    // When an old slap is fading as the next one comes, the stronger of the two has the hand.
    for (const Slap& one : _slaps)
        if (one.Left == left && (!slap || one.Share() > slap->Share())) slap = &one;
    if (!slap) return;
    const Vec3 shoulder = _figure->Bone(left ? HumanBone::LeftUpperArm : HumanBone::RightUpperArm)->Position();
    Vec3 palm = slap->Place;
    Quat turn = LookRotation(game::X0Z(palm - shoulder));
    if (slap->Way != Vec3(0)) {
        // The hand waits 36 m back until 0.3 s before the hit and then gathers speed: at 0.15 s it
        // is still 27 m away. Afterwards it covers Through within 0.12 s.
        const float before = Clamp01(slap->HitsIn / Falls);
        palm += slap->Way * (slap->HitsIn > 0 ? -DrawnBack * (1 - (1 - before) * (1 - before))
                                              : slap->Through * Clamp01(-slap->HitsIn / Brakes));
        // With up set against the movement, the underside of the hand, where the palm is, goes
        // first.
        turn = LookRotation(palm - shoulder, -slap->Way);
    }
    BodyGoals::Limb& hand = left ? goals.LeftHand : goals.RightHand;
    // The goal is for the hand's origin, so the turned offset of the palm is taken off to bring
    // the palm itself to the place.
    hand.Position = palm - turn * Palm;
    hand.Rotation = turn;
    hand.Weight = hand.RotationWeight = slap->Share();
    hand.Bend = Object()->Right() * (left ? -1.f : 1.f) + Up * 0.3f;
}

/// He bends as far as his arm is too short, and looks at the hero, wherever that one flies.
void InfantPlays::Lead(BodyGoals& goals) {
    constexpr float Most = 30, PerMetre = 1.5f, Turns = 0.5f;  // degrees
    float lean = 0, twist = 0;
    for (const Slap& slap : _slaps) {
        const Vec3 place = Object()->ToLocal(slap.Place);
        // The body joins in during the last half second before the hit, whichever way the hand
        // comes; afterwards it follows the share of the arm.
        const float share = slap.HitsIn > 0 ? slap.Holds * SmoothStep(0, 1, 1 - slap.HitsIn * 2) : slap.Share();
        // The arm is measured from a fixed shoulder in his own space, so the lean doesn't alter
        // its own cause. If 10 m are missing he bends 15 degrees, from 20 m on the full 30.
        const float missing = glm::length(place - Vec3(slap.Left ? -20.f : 20.f, 42, 17)) - ArmLength;
        lean = std::max(lean, std::clamp(missing * PerMetre, 0.f, Most) * share);
        twist += std::clamp(Degrees(std::atan2(place.x, place.z)) * Turns, -Most, Most) * share;
    }
    const BodyPose& pose = _figure->Pose();
    // The turn is laid over the clip's pose. Leans take the largest and twists are summed, so the
    // sum is clamped once more.
    goals.Turn(HumanBone::Chest, FromEuler(lean, std::clamp(twist, -Most, Most), 0) * pose[HumanBone::Chest]);
    Watch(goals);
    for (const bool left : {true, false}) LeadHand(goals, left);
}

void InfantPlays::Watch(BodyGoals& goals) {
    constexpr Vec2 Least{-34, -62}, Most{42, 62};  // degrees down and aside
    constexpr float Follows = 3;                   // of the way, a second
    const Name does = _figure->Current(AttackLayer).Name;
    const bool watches = !_boss->IsDead() && does != Name("Screams") && does != Name("Blows");
    // The gaze fades in or out within half a second instead of jumping when a scream or a blow
    // begins.
    _watches = MoveTowards(_watches, watches ? 1 : 0, 2 * Time::Delta());
    const SceneObject& head = *_figure->Bone(HumanBone::Head);
    if (watches && VyrnController::Instance()) {
        constexpr Vec3 Eyes{0, 17, 20};
        // The direction is taken in the space of his body, not of his head, so turning the head
        // doesn't shift the zero of the angles. A hero 45 degrees above the eyes gives -45, which
        // the limit cuts to -34.
        const Vec3 way = Inverse(Object()->Rotation()) * (Hero() - head.ToWorld(Eyes));
        const Vec2 wanted{-Degrees(std::atan2(way.y, glm::length(game::X0Z(way)))), Degrees(std::atan2(way.x, way.z))};
        _eyes = Lerp(_eyes, glm::clamp(wanted, Least, Most), Follows * Time::Delta());
    }
    goals.Turn(HumanBone::Head,
               FromEuler(_eyes.x * _watches, _eyes.y * _watches, 0) * _figure->Pose()[HumanBone::Head]);
}

void InfantPlays::Blow() {
    const Vec3 mouth = _figure->Bone(HumanBone::Jaw)->Position(), way = Hero() - Object()->Position();
    game::GameManager::ShockWave(mouth, 4, false);
    game::GameManager::CameraShake("hero", "wall", 0);
    if (glm::length(way) > BlowRadius) return;
    // Forward is added so that a hero right below his middle still has a direction. That one flies
    // off with 45 ahead and 9 up.
    const Vec3 out = Normalised(game::X0Z(way) + Object()->Forward());
    VyrnController::Instance()->BigHitReaction(Object()->Position(), (out + Up * 0.2f) * BlowForce, true, false,
                                               "knocked back");
}

// ---- what it does to him ----

void InfantPlays::Flinch(float) {
    constexpr float Pause = 0.5f;  // seconds: the beam strikes in every frame
    if (Time::Now() < _flinches + Pause) return;
    _flinches = Time::Now();
    // Flinching has a layer of its own, so it doesn't replace the attack in progress.
    _figure->Play("Flinch", HurtLayer);
}

void InfantPlays::Scream() {
    // When the last part ends him, Die takes over, and a scream would compete with the dying clip.
    if (_boss->IsDead()) return;
    // The scream breaks off the attack, so hands already on their way must not land any more.
    GiveUpSlaps();
    Begin("Screams");
}

void InfantPlays::AddMarker() {
    const Ref<SceneObject> head = _figure->Bone(HumanBone::Head);
    _boss->Marker = game::SelectorSpawner::SpawnChildSelector(head, game::GlobalAssets::GenericEnemyMarker);
    game::GameManager::SetMarkerTarget(_boss->Marker, head, {0, 50, 0});
}

void InfantPlays::AddLights() {
    const Ref<Tells> tells = _figure->Object()->Get<Tells>();
    tells->Tint = ColdLight;
    for (const bool left : {false, true}) {
        const Ref<Glow> palm =
            AddEmber(_figure->Bone(left ? HumanBone::LeftHand : HumanBone::RightHand), {0, -3, 6}, ColdLight, 40, 0.1f);
        // The names have to be those of the states that Begin starts, or the palm would stay dark.
        tells->Lights.push_back(
            {left ? "Left" : "Right", palm, {{18, 0}, {50, 17}, {infant::SlamHits - 1, 17}, {infant::SlamHits, 0}}});
        tells->Lights.push_back({"Rages", palm, {{0, 0}, {30, 17}, {infant::RageEnds - 1, 17}, {infant::RageEnds, 0}}});
    }
    for (const float side : {-1.f, 1.f})
        _fury.push_back(AddEmber(_figure->Bone(HumanBone::Head), {side * 9, 16, 36}, ColdLight, 30, 0.1f));
    _fury.push_back(AddEmber(_figure->Bone(HumanBone::Chest), {0, -6, 12}, ColdLight, 40, 0.1f));
    const Ref<Glow> mouth = AddEmber(_figure->Bone(HumanBone::Jaw), {0, -1, 18}, ColdLight, 40, 0.1f);
    tells->Lights.push_back({"Blows", mouth, {{0, 0}, {infant::Blows - 4, 12}, {infant::Blows, 0}}});
}

void InfantPlays::Burst() {
    constexpr float LikeTheSun = 0.8f, Seconds = 0.7f, Ashes = 0.6f;
    const Vec3 heart = _figure->Bone(HumanBone::Chest)->Position();
    SlowDown();
    ShowEffect("cold hit", heart, 14);
    ShowEffect("giant hand", OnGround(Object()->Position()), 1.8f);
    game::GameManager::ShockWave(heart, 5, true);
    game::GameManager::CameraShake("hero", "wall", 0);
    game::GameManager::BrightnessModifier(LikeTheSun, Seconds, "a giant's light");
    for (const Ref<MeshRenderer>& bone : _figure->Object()->InChildren<MeshRenderer>()) {
        // Changing the block it already has keeps the bone's other properties.
        PropertyBlock block = bone->Block();
        block.Set(game::ShaderIds::_TintColor, White * Ashes);
        bone->SetBlock(block);
    }
}

void InfantPlays::Die() {
    constexpr float StepsBack = 45, Seconds = 7;  // metres: one wants to see all of him
    game::CamControl::Instance()->distanceModifier.AddEvent(StepsBack, Seconds,
                                                            {{0, 0}, {0.12f, 1}, {0.85f, 1}, {1, 0}}, "a giant dies");
    Heart->TakeDamage(Heart->Health, false);
    _died = Time::Now();
    // The hands are released before the clip begins, or a slap under way would still pull at an
    // arm of the dying giant.
    GiveUpSlaps();
    StartRoutine(Dying());
}

/// He sinks down; then nothing holds his bones together any more.
Routine InfantPlays::Dying() {
    constexpr float Lies = 14;  // seconds
    Begin("Dies");
    // This wait fits the clip because Begin has set the speed of a dead boss to 1.
    co_await Seconds(Frames(infant::Dies().Length()));
    // From here physics moves the bones, so the animator must let go of them first.
    _figure->SetEnabled(false);
    for (const Ref<MeshRenderer>& bone : _figure->Object()->InChildren<MeshRenderer>()) {
        const Ref<MeshCollider> hull = bone->Object()->Get<MeshCollider>();
        if (!hull) continue;
        hull->SetEnabled(true);
        bone->Object()->SetLayer(game::Layers::DestroyedProp);
        const auto body = bone->Object()->Add<RigidBody>();
        body->Mass = 20000;
        body->IsInterpolated = true;
    }
    co_await Seconds(Lies);
    // The bones hang below this object, so the debris goes with it after 14 s.
    Destroy(Ref<SceneObject>(Object()));
}

}  // namespace content::foes
