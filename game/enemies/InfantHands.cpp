// The infant's hands: where they strike, and how the rest of him follows them.
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/city/WaterManager.h"
#include "game/enemies/InfantBoss.h"
#include "game/enemies/InfantMind.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float ArmLength = 49;            // metres from the shoulder to the palm
static constexpr float Lunges = 16;               // metres that he gains in the air; towards the ground, none
static constexpr Vec3 RightShoulder{20, 42, 17};  // in his own space

static Vec3 Hero() { return VyrnController::Instance()->Object()->Position(); }

bool InfantMind::CanReach(bool left, Vec3 place, float stretches) const {
    const Vec3 shoulder = _figure->Bone(left ? HumanBone::LeftUpperArm : HumanBone::RightUpperArm)->Position();
    // Measured from the bone as it is posed now. With no `stretches` the limit is 49 m below the
    // shoulder and 65 m at its height or above.
    return Distance(shoulder, place) < ArmLength + (place.y < shoulder.y ? 0 : Lunges) + stretches;
}

void InfantMind::Aim(bool left, float seconds) { Reach(left, seconds, Vec3(0), false); }

void InfantMind::AimBoth(float seconds) {
    constexpr float Apart = 9;  // metres
    for (const bool left : {true, false}) Reach(left, seconds, Object()->Right() * (left ? -Apart : Apart), true);
}

/// What a hand would land on below a place; the sea counts.
static std::optional<Vec3> GroundBelow(Vec3 place) {
    constexpr float Above = 1, Search = 40;  // metres
    const Hit ground = Physics::CastRay(place + Up * Above, -Up, Search, GlobalAssets::GroundMask, Triggers::Ignored);
    if (!ground) return {};
    return WaterManager::Instance() ? SetY(ground.Point, std::max(ground.Point.y, WaterManager::WATER_LEVEL))
                                    : ground.Point;
}

/// Who is high up is swatted like a fly.
void InfantMind::Reach(bool left, float seconds, Vec3 aside, bool claps) {
    constexpr float High = 24;      // metres
    constexpr float Early = 0.03f;  // seconds: it must be there when it strikes
    const Vec3 hero = Hero();
    const std::optional<Vec3> ground = GroundBelow(hero);
    const bool flies = !ground || hero.y - ground->y > High;
    Slap slap{.Left = left, .Place = flies ? hero : *ground + aside, .Through = 0, .HitsIn = seconds - Early};
    if (flies) {
        slap.Way = Object()->Right() * (left ? 1.f : -1.f);
        // A single hand sweeps 22 m on past him. In a clap each hand aims 2 m to its own side and,
        // having struck, springs back 4 m.
        slap.Through = claps ? -4.f : 22.f;
        slap.Place -= claps ? slap.Way * 2.f : Vec3(0);
    }
    _slaps.push_back(slap);
    const bool isSecondOfTwo = flies && claps && !left;
    // `seconds` is time of the clip, so it is divided by the speed: 1 s at speed 1.25 is announced
    // as 0.8 s. A clap in the air is announced once, by the left hand.
    if (!isSecondOfTwo) OnAimed({flies ? hero : slap.Place, seconds / _figure->Speed, flies});
}

void InfantMind::GiveUpSlaps() {
    // They stay in the list, so that `MoveHands` can let the arms sink back in half a second;
    // erased at once, the arms would jump.
    for (Slap& slap : _slaps) slap.IsGivenUp = true;
    OnGaveUp();
}

void InfantMind::MoveHands() {
    constexpr float SinksBack = 0.5f;  // seconds
    const float step = Time::Delta() * _figure->Speed;
    for (Slap& slap : _slaps) {
        slap.HitsIn -= step;
        if (slap.IsGivenUp) slap.Holds = MoveTowards(slap.Holds, 0, step / SinksBack);
    }
    // A slap that has yet to strike may have a share of 0 as well, so it goes only once its time
    // is past.
    std::erase_if(_slaps, [](const Slap& slap) { return slap.HitsIn < 0 && slap.Share() <= 0; });
    Lunge();
}

float InfantMind::Slap::Share() const {
    constexpr float Falls = 0.4f, Swings = 1, Lies = 1.1f, Leaves = 0.6f;  // seconds
    // After the blow the hand stays for 1.1 s and lets go within 0.6 s, so after 1.7 s the share
    // is 0.
    if (HitsIn < 0) return Holds * (1 - SmoothStep(0, 1, (-HitsIn - Lies) / Leaves));
    // In the air the arm is already wholly led 1 s before the blow, which leaves time to draw
    // back.
    if (Way != Vec3(0)) return Holds * SmoothStep(0, 1, (2 * Swings - HitsIn) / Swings);
    // On the ground the clip leads until 0.4 s before the blow; at 0.2 s the share is only 0.5
    // cubed, 0.125.
    const float way = Clamp01(1 - HitsIn / Falls);
    return Holds * way * way * way;
}

float InfantMind::Slap::Nears() const {
    constexpr float Begins = 0.6f;  // seconds before it strikes
    return HitsIn > 0 ? Holds * SmoothStep(0, 1, 1 - HitsIn / Begins) : Share();
}

static float Missing(Vec3 place, bool left) {
    // Counted from the fixed shoulder and not from the bone, so the lean that follows from it
    // doesn't change it. Negative within reach.
    return Distance(place, RightShoulder * Vec3(left ? -1.f : 1.f, 1, 1)) - ArmLength;
}

/// He throws himself at who hovers before his face: bent forward he would only bring that nearer.
void InfantMind::Lunge() {
    constexpr float Spare = 3;  // metres
    Vec3 farthest(0);
    for (const Slap& slap : _slaps) {
        if (slap.Way == Vec3(0)) continue;
        const Vec3 place = Object()->ToLocal(slap.Place);
        // 5 m missing plus 3 m to spare make 8 m, of which he has made 4 m when `Nears` is 0.5.
        const float metres = std::clamp(Missing(place, slap.Left) + Spare, 0.f, Lunges) * slap.Nears();
        if (metres > glm::length(farthest)) farthest = Normalised(X0Z(place)) * metres;
    }
    _figure->Object()->SetLocalPosition(farthest);
}

void InfantMind::LeadHand(BodyGoals& goals, bool left) {
    constexpr float DrawnBack = 36, Falls = 0.3f, Brakes = 0.12f;  // metres; seconds
    const Slap* slap = nullptr;
    for (const Slap& one : _slaps)
        if (one.Left == left && (!slap || one.Share() > slap->Share())) slap = &one;
    if (!slap) return;
    const Vec3 shoulder = _figure->Bone(left ? HumanBone::LeftUpperArm : HumanBone::RightUpperArm)->Position();
    Vec3 palm = slap->Place;
    Quat turn = LookRotation(X0Z(palm - shoulder));
    if (slap->Way != Vec3(0)) {
        const float before = Clamp01(slap->HitsIn / Falls);
        // Drawn back 36 m until 0.3 s before the blow, 27 m at 0.15 s, 0 at the blow: the hand is
        // fastest when it strikes.
        palm += slap->Way * (slap->HitsIn > 0 ? -DrawnBack * (1 - (1 - before) * (1 - before))
                                              : slap->Through * Clamp01(-slap->HitsIn / Brakes));
        turn = LookRotation(palm - shoulder, -slap->Way);
    }
    BodyGoals::Limb& hand = left ? goals.LeftHand : goals.RightHand;
    // The goal is for the hand itself, so the palm's offset, turned along, is taken off to bring
    // the palm to the place.
    hand.Position = palm - turn * Palm;
    hand.Rotation = turn;
    hand.Weight = hand.RotationWeight = slap->Share();
    hand.Bend = Object()->Right() * (left ? -1.f : 1.f) + Up * 0.3f;
}

/// He bends as far as his arm is too short, rears up to strike in the air, and looks at the hero, wherever that one is.
void InfantMind::Lead(BodyGoals& goals) {
    constexpr float Most = 30, PerMetre = 1.5f, Rears = 22, Turns = 0.5f;  // degrees
    float lean = 0, rear = 0, twist = 0;
    for (const Slap& slap : _slaps) {
        const Vec3 place = Object()->ToLocal(slap.Place);
        if (slap.Way == Vec3(0))
            lean = std::max(lean, std::clamp(Missing(place, slap.Left) * PerMetre, 0.f, Most) * slap.Nears());
        else
            rear = std::max(rear, Rears * slap.Nears());
        // Slaps on opposite sides cancel each other out: 40 degrees left and right give -20 and
        // 20, and the chest stays straight.
        twist += std::clamp(Degrees(std::atan2(place.x, place.z)) * Turns, -Most, Most) * slap.Nears();
    }
    const BodyPose& pose = _figure->Pose();
    goals.Turn(HumanBone::Chest, FromEuler(lean - rear, std::clamp(twist, -Most, Most), 0) * pose[HumanBone::Chest]);
    Watch(goals);
    for (const bool left : {true, false}) LeadHand(goals, left);
}

void InfantMind::Watch(BodyGoals& goals) {
    constexpr Vec2 Least{-34, -62}, Most{42, 62};  // degrees down and aside
    constexpr float Follows = 3;                   // of the way, a second
    const Name does = _figure->Current(AttackLayer).Name;
    const bool watches = !_boss->IsDead() && does != Screams && does != Blows;
    // Half a second from the clip's head to the hero and back, so that a scream doesn't make it
    // snap.
    _watches = MoveTowards(_watches, watches ? 1 : 0, 2 * Time::Delta());
    const SceneObject& head = *_figure->Bone(HumanBone::Head);
    if (watches && VyrnController::Instance()) {
        constexpr Vec3 Eyes{0, 17, 20};
        const Vec3 way = Inverse(Object()->Rotation()) * (Hero() - head.ToWorld(Eyes));
        // Up is negative: a hero 10 m above the eyes and 10 m away gives -45, which is held at
        // -34.
        const Vec2 wanted{-Degrees(std::atan2(way.y, glm::length(X0Z(way)))), Degrees(std::atan2(way.x, way.z))};
        _eyes = Lerp(_eyes, glm::clamp(wanted, Least, Most), Follows * Time::Delta());
    }
    goals.Turn(HumanBone::Head,
               FromEuler(_eyes.x * _watches, _eyes.y * _watches, 0) * _figure->Pose()[HumanBone::Head]);
}

}  // namespace game
