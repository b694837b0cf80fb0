// The mech: a bird with a hammer. A part of it stops, another begins to turn: then it attacks.
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Remains.h"
#include "content/foes/machines/Machines.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "game/city/levels/LODComponent.h"
#include "game/enemies/MechShooter.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/session/GameManager.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;
using game::MechShooter, game::MechAnimHashes;

namespace {

constexpr float Size = 1.35f;    // smaller it would be lost among trees
constexpr float PunchRange = 5;  // metres from its feet
constexpr Name Moving = "Moving";

// clang-format off
constexpr modelling::BoneOfPart Bones[] = {
    {"body",         HumanBone::Hips},          {"turret",      HumanBone::Chest},
    {"arm left",     HumanBone::LeftUpperArm},  {"arm right",   HumanBone::RightUpperArm},
    {"forearm left", HumanBone::LeftLowerArm},  {"gun right",   HumanBone::RightLowerArm},
    {"fist left",    HumanBone::LeftHand},      {"barrels",     HumanBone::RightHand},
    {"pod left",     HumanBone::LeftShoulder},  {"pod right",   HumanBone::RightShoulder},
    {"thigh left",   HumanBone::LeftUpperLeg},  {"thigh right", HumanBone::RightUpperLeg},
    {"shin left",    HumanBone::LeftLowerLeg},  {"shin right",  HumanBone::RightLowerLeg},
    {"foot left",    HumanBone::LeftFoot},      {"foot right",  HumanBone::RightFoot},
};
// clang-format on

modelling::Model Form() { return FoeDesign{"mech", Mech}.Make(modelling::DetailLevel::Near); }
const Joints& Body() {
    static const Joints joints(Form(), Bones);
    return joints;
}

// ---- what one sees of it ----

/// Lights where an attack will come from; feet that follow its turret. When it dies, its figure stays for a moment.
class MechLooks : public Component {
public:
    /// What it steps on is flat.
    void Tread(HumanBone foot) { Wreck(_figure->Bone(foot)->Position(), 1.6f); }
    void Smash() { Wreck(_figure->Bone(HumanBone::LeftHand)->Position(), 3.5f); }

private:
    void OnStarted() override {
        _figure = Object()->Get<Animator>();
        _mech = Object()->InParents<MechShooter>();
        _mech->onDead.Add(this, &MechLooks::Die);
        _mech->TargetCombat->OnHit.Add(this, &MechLooks::TakeHit);
        _fullHealth = _mech->TargetCombat->Health;
        AddLights();
    }
    void AddLights() {
        const auto on = [this](HumanBone bone, Vec3 at, float most) {
            return AddEmber(_figure->Bone(bone), at, Acid, 6, most);
        };
        const Ref<Glow> bores = on(HumanBone::RightHand, {0, 0, 1.25f}, 0.15f),
                        fist = on(HumanBone::LeftHand, {0, -0.2f, 0.3f}, 0.15f),
                        left = on(HumanBone::LeftShoulder, {0, 0.4f, 0.55f}, 0.04f),
                        right = on(HumanBone::RightShoulder, {0, 0.4f, 0.55f}, 0.04f);
        const Ref<Tells> tells = Object()->Get<Tells>();
        tells->Tint = Acid;
        tells->AttackLayer = 0;
        tells->Lights = {
            {MechAnimHashes::Burst, bores, {{2, 0}, {18, 0.45f}, {mech::FiresTo, 0.45f}, {mech::FiresTo + 4, 0}}},
            {MechAnimHashes::Missile, left, {{4, 0}, {9, 0.8f}, {11, 0.1f}, {16, 0.6f}, {mech::Launches, 0}}},
            {MechAnimHashes::Missile, right, {{9, 0}, {13, 0.9f}, {15, 0.3f}, {20, 1.1f}, {mech::Launches, 0}}},
            {MechAnimHashes::Punch, fist, {{2, 0}, {18, 1.3f}, {mech::PunchHits - 1, 1.3f}, {mech::PunchHits, 0}}},
        };
    }

    void OnFrame() override {
        constexpr float Walking = 0.4f, Turns = 110, Patience = 40;  // m/s, degrees a second, degrees
        if (!_mech) return;
        SceneObject& feet = *_mech->Object();
        const Vec3 velocity = _mech->Agent->Velocity(), toHero = _mech->Vyrn->Object()->Position() - feet.Position();
        const bool walks = glm::length(velocity) > Walking;
        const Vec3 way = game::X0Z_Normalize(walks ? velocity : toHero);
        const float away = Angle(feet.Forward(), way);
        if (away > Patience) _turns = true;
        if (away < 2) _turns = false;
        const bool steps = (walks || _turns) && !_mech->IsAttacking();
        if (steps) feet.SetRotation(RotateTowards(feet.Rotation(), LookRotation(way), Turns * Time::Delta()));
        _figure->Set(Moving, steps);
    }

    void TakeHit(float) {
        if (!_isHot && _mech && _mech->TargetCombat->Health < _fullHealth / 2) Overheat();
    }
    /// Half broken it burns, and has nothing left to save.
    void Overheat() {
        constexpr float Sooner = 0.75f;
        _isHot = true;
        _mech->ShootCooldown *= Sooner;
        _mech->MissileCooldown *= Sooner;
        _mech->RandomMissileTries = {1, 3};
        const Ref<SceneObject> turret = _figure->Bone(HumanBone::Chest);
        const Ref<SceneObject> fire = Instantiate(Effect("fire"), turret);
        fire->SetLocalPosition({0.7f, 1.1f, -0.5f});
        fire->SetLocalScale(0.6f);
        ShowEffect("ember blast", turret->Position() + Up);
        Object()->Get<Tells>()->Sound("destruction", "metal", 1, 0.6f);
    }

    void Die() {
        Object()->SetParent(nullptr);  // the rest of it is gone now
        _mech = nullptr;
        for (const Ref<Collider>& part : Object()->InChildren<Collider>()) part->SetEnabled(false);
        StartRoutine(End());
    }
    /// A leg gives, its light flickers, and it goes up.
    Routine End() {
        const Ref<Glow> heart = AddEmber(_figure->Bone(HumanBone::Chest), {0, 0.6f, 0.6f}, Acid, 6, 0.2f);
        _figure->CrossFade("Dies", 0.05f);
        Object()->Get<Tells>()->Stop(4);
        constexpr float Kneels = 14, Explodes = 43;  // frames
        for (float frame = 0; frame < Explodes; frame += 30 * Time::Delta()) {
            if (frame < Kneels && frame + 30 * Time::Delta() >= Kneels) Kneel();
            heart->Size = int(frame / 2) % 2 ? 0.4f + 0.05f * frame : 0.3f;
            co_await NextFrame();
        }
        Explode();
    }
    void Kneel() {
        ShowEffect("landing", OnGround(Object()->Position()));
        Object()->Get<Tells>()->Sound("destruction", "metal", 1, 0.7f);
        game::GameManager::CameraShake("impact", "flash", 3);
    }
    void Explode() {
        const Vec3 chest = _figure->Bone(HumanBone::Chest)->Position();
        ShowEffect("explosion", chest, 1.3f);
        ShowEffect("giant slam", OnGround(chest), 0.8f);
        Object()->Get<Tells>()->Sound("destruction", "explosion", 1, 0.9f);
        game::GameManager::CameraShake("impact", "flash", 5);
        const Ref<SceneObject> figure = Object();
        game::SelectorSpawner::SpawnSelector({"machines", "mech remains", 0}, figure->Pose());
        Destroy(figure);
    }

    Ref<Animator> _figure;
    Ref<MechShooter> _mech;
    bool _turns = false, _isHot = false;
    float _fullHealth = 0;
};

// ---- what it does ----

void Stands(Puppet& puppet, float seconds) { mech::Stand(puppet, seconds); }

Clip Walks() {
    using namespace mech;
    const auto steps = [](Puppet& puppet, float t) {
        Stand(puppet, 0, 0);
        Walk(puppet, t * 30 / StepFrames, 1);
    };
    Clip clip = Cycle(Body(), Frames(2 * StepFrames), steps);
    for (const auto& [frame, foot] :
         {std::pair(StepFrames, HumanBone::LeftFoot), {2 * StepFrames - 0.5f, HumanBone::RightFoot}})
        clip.On(Frames(frame), &Tells::GroundEffect, "giant step", foot, 1.2f)
            .On(Frames(frame), &MechLooks::Tread, foot)
            .On(Frames(frame), &Tells::Sound, "foe", "mech-step", 0.8f, 1.f);
    return clip;
}

Clip Fires() {
    return Act(Body(), mech::Burst(), Stands)
        .On(0, &Tells::Sound, "foe", "barrels", 1.f, 1.f)
        .On(Frames(mech::FiresTo), &Tells::Effect, "smoke puff", HumanBone::RightHand, 1.f);
}

Clip Launches() {
    return Act(Body(), mech::Missile(), Stands)
        .On(0, &Tells::Sound, "foe", "machine-aims", 1.f, 0.8f)
        .On(Frames(mech::Launches), &Tells::Sound, "foe", "missile-start", 1.f, 1.f)
        .On(Frames(mech::Launches), &Tells::Effect, "smoke puff", HumanBone::RightShoulder, 1.5f);
}

Clip Punches() {
    constexpr float Aimed = 16, Follows = 1.6f;  // frames; seconds in which one can step aside
    return Act(Body(), mech::Punch(), Stands)
        .On(0, &Tells::Mark, Vec3(0), PunchRange, Frames(mech::PunchHits))
        .On(0, &Tells::Sound, "foe", "barrels", 0.8f, 0.6f)
        .On(Frames(Aimed), &MechShooter::DontRotateCooldown, Follows)
        .On(Frames(mech::PunchHits), &Tells::GroundEffect, "giant slam", HumanBone::LeftHand, 0.7f)
        .On(Frames(mech::PunchHits), &Tells::Crack, HumanBone::LeftHand)
        .On(Frames(mech::PunchHits), &MechLooks::Smash)
        .On(Frames(mech::PunchHits), &Tells::Sound, "destruction", "metal", 1.f, 0.8f)
        .On(Frames(mech::PunchHits), &Tells::Sound, "destruction", "wall", 1.f, 1.f)
        .On(Frames(mech::PunchHits), &Tells::Stop, 2.f);
}

std::shared_ptr<const StateGraph> States() {
    constexpr Then stands{"Stand", 0.3f}, null{"Null"};
    const Condition walks = Is(Moving);
    return std::make_shared<const StateGraph>(StateGraph{
        .Parameters = {{Moving, ParameterKind::Bool}},
        // clang-format off
        .Layers = {
            {.Name = "Body",
             .States = {{"Stand",   Cycle(Body(), mech::Looks, Stands)},
                        {"Walk",    Walks()},
                        {"Punch",   Punches(),  {}, stands},
                        {"Burst",   Fires(),    {}, stands},
                        {"Missile", Launches(), {}, stands},
                        {"Dies",    Act(Body(), mech::Dies(), Stands)}},
             .Transitions = {{"Stand",   "Walk",  0.25f, walks},
                             {"Burst",   "Walk",  0.4f,  walks && Past(0.7f)},
                             {"Missile", "Walk",  0.4f,  walks && Past(0.7f)},
                             {"Walk",    "Stand", 0.3f,  !Is(Moving)}}},
            {.Name = "Hits",
             .Kind = LayerKind::Additive,
             .States = {{"Null"},
                        {"Hit1", Act(Body(), mech::FlinchRight()),  {}, null},
                        {"Hit2", Act(Body(), mech::FlinchLeft()), {}, null},
                        {"Hit3", Act(Body(), mech::Bow()),      {}, null}}},
        },
        // clang-format on
    });
}

// ---- all of it ----

/// Between hips and turret: the rules turn it to the hero.
Ref<SceneObject> AddAim(const Animator& figure) {
    const Ref<SceneObject> turret = figure.Bone(HumanBone::Chest), aim = NewObject("aim", turret->Parent());
    aim->SetLocalPose(turret->LocalPose());
    turret->SetParent(aim);
    turret->SetLocalPosition(Vec3(0));
    figure.Object()->Get<Rig>()->Set(HumanBone::Chest, turret);
    return aim;
}

Ref<SceneObject> MuzzleOn(const Ref<SceneObject>& part, Vec3 at, Vec3 turn) {
    const Ref<SceneObject> muzzle = NewObject("launch", part);
    muzzle->SetLocalPose({at, FromEuler(turn)});
    return muzzle;
}

void Arm(MechShooter& mech, const Animator& figure) {
    const Ref<SceneObject> barrels = figure.Bone(HumanBone::RightHand);
    for (const char* muzzle : {"muzzle 0", "muzzle 1", "muzzle 2"}) mech.ShooterPoints.push_back(barrels->Find(muzzle));
    mech.ShootCooldown = {4, 6};
    mech.ShootRange = {0, 26 * 26};
    mech.BurstAimTime = Frames(mech::Fires);
    mech.useMissile = true;
    mech.Missile = HomingMissile;
    mech.MissileCooldown = {5, 7};
    mech.RandomMissileTries = {2, 4};
    mech.MissileRange = {0, 90 * 90};
    for (const HumanBone pod : {HumanBone::LeftShoulder, HumanBone::RightShoulder})
        mech.MissilePoints.push_back(MuzzleOn(figure.Bone(pod), {0, 0.4f, 0.6f}, {-40, 0, 0}));
    mech.MissileAimTime = Frames(mech::Launches);
    mech.useMelee = true;
    mech.MeleeHitTime = Frames(mech::PunchHits);
    mech.MeleeRange = {0, PunchRange * PunchRange};
    mech.HitsToStagger = 3;  // else blows keep it from ever attacking
}

Ref<SceneObject> MakeMech() {
    const Ref<SceneObject> object = NewTemplate("mech");
    object->SetLayer(game::Layers::Npc);
    const auto walker = object->Add<NavAgent>();
    walker->Speed = Size * mech::Stride / 2 / Frames(mech::StepFrames);
    walker->Acceleration = 8;
    walker->StoppingDistance = 3.2f;
    walker->Radius = 1.8f;
    walker->Height = 6;
    const auto middle = object->Add<BoxCollider>();  // nobody slips through between its legs, and no beam
    middle->SetCenter({0, 2.6f, 0});
    middle->SetSize({2.6f, 5.2f, 2.2f});
    const auto target = object->Add<game::VyrnCombatTarget>();
    target->Health = 340;
    target->Priority = 1;
    target->IncludeChildColliders = target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "metal"};
    const auto beam = object->Add<game::VyrnLaserTarget>();
    beam->IncludeChildColliders = beam->SyncWithVyrnCombat = true;
    beam->CooldownInterval = 0.25f;
    const auto detail = std::make_shared<game::LODProfile>();
    detail->MaxDistance = 500;
    object->Add<game::LODComponent>()->lodProfile = detail;

    const Ref<Animator> figure = AddFigure(object, Form(), States(), Bones);
    figure->Object()->SetLocalScale(Size);
    const Ref<SceneObject> pivot = NewObject("pivot", object);
    pivot->SetLocalPosition({0, 1, 0});  // as high as the hero's middle: ranges count along the ground

    object->Add<Frightens>();
    const auto mech = object->Add<MechShooter>();
    mech->TargetCombat = target;
    mech->Pivot = pivot;
    mech->AssendSpeed = mech->SwayStrength = 0;  // it walks
    mech->Marker = game::GlobalAssets::GenericEnemyMarker;
    mech->MarkerOffset = {0, 6, 0};
    mech->Animator = figure;
    mech->PivotRotate = AddAim(*figure);
    Arm(*mech, *figure);
    figure->Object()->Add<game::Opponent>()->Height = 6.5f;  // also while it dies
    figure->Object()->Add<Tells>();
    figure->Object()->Add<MechLooks>();
    return object;
}

Ref<SceneObject> MakeParts() {
    Puppet last(Body());
    mech::Dies().Play(last, mech::Dies().Length());
    const Ref<SceneObject> parts = MakeRemains("mech remains", Form(), last.Pose(), Vec3(0), Bones);
    parts->Children().front()->SetLocalScale(Size);
    return parts;
}

const Callable Called{"Mech", {"machines", "mech", 0}, 24, 5};

}  // namespace

std::vector<game::PrefabHolder::Container> MakeMechs() {
    return {{"mech", {MakeMech()}}, {"mech remains", {MakeParts()}}};
}

}  // namespace content::foes
