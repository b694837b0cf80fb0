// The mech: a bird with a hammer. A part of it stops, another begins to turn: then it attacks.
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/Bodies.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Remains.h"
#include "content/foes/machines/MechLooks.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/Opponent.h"

namespace content::foes {

using namespace engine;
using game::MechShooter, game::MechAnimHashes;

namespace {

constexpr float Size = 1.35f;    // smaller it would be lost among trees
constexpr float PunchRange = 5;  // metres from its feet
constexpr Name Moving = MechLooks::Moving;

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
// Built on the first call and kept, since every clip of the graph and MechBody use the same
// joints.
const Joints& Body() {
    static const Joints joints(Form(), Bones);
    return joints;
}

// ---- what it does ----

void Stands(Puppet& puppet, float seconds) { mech::Stand(puppet, seconds); }

Clip Walks() {
    using namespace mech;
    // Walk counts in steps, so seconds become frames at 30 a second and then steps: over the whole
    // cycle that makes 2, and each foot swings once. Stand with weight 0 gives only the fixed
    // bearing, the sunk body, bent arms and feet set apart, without its looking about.
    const auto steps = [](Puppet& puppet, float t) {
        Stand(puppet, 0, 0);
        Walk(puppet, t * 30 / StepFrames, 1);
    };
    Clip clip = Cycle(Body(), Frames(2 * StepFrames), steps);
    // A foot lands where its step ends, the left one after the first step, the right one after the
    // second. The second lies half a frame early, so that it falls inside the cycle and not on the
    // seam where it starts again.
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

// Sound and smoke share their frame with the shooter's MissileAimTime in Arm and with the end of
// the pod lights in MechLooks; changed in mech::Launches, all of them move together.
Clip Launches() {
    return Act(Body(), mech::Missile(), Stands)
        .On(0, &Tells::Sound, "foe", "machine-aims", 1.f, 0.8f)
        .On(Frames(mech::Launches), &Tells::Sound, "foe", "missile-start", 1.f, 1.f)
        .On(Frames(mech::Launches), &Tells::Effect, "smoke puff", HumanBone::RightShoulder, 1.5f);
}

Clip Punches() {
    // Turning is held off from frame 16, about 0.53 seconds in, for 1.6 seconds. The fist comes
    // down at frame 26 of the motion, 0.87 seconds in, so the hero has a third of a second to
    // leave the spot it aimed at; the hold ends at about 2.1 of the 2.4 seconds.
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
    // An attack falls back to Stand when its clip is over; Burst and Missile may go over to Walk
    // after 0.7 of it, Punch may not. MechLooks clears Moving during an attack, so walks holds
    // only once the shooter has finished. Dies names no successor and no transition leaves it.
    // Flinches lie on an additive layer of their own, so they bend whatever the body does instead
    // of replacing it.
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
    // The new node takes the turret's place under the same parent, and the turret hangs in it
    // without offset. So the shooter can turn the outer node to the hero while clips go on bending
    // the inner one, and the two add up; on a single node one would overwrite the other. Chest
    // stays the turret.
    const Ref<SceneObject> turret = figure.Bone(HumanBone::Chest), aim = NewObject("aim", turret->Parent());
    aim->SetLocalPose(turret->LocalPose());
    turret->SetParent(aim);
    turret->SetLocalPosition(Vec3(0));
    figure.Object()->Get<Rig>()->Set(HumanBone::Chest, turret);
    return aim;
}

Ref<SceneObject> MuzzleOn(const Ref<SceneObject>& part, Vec3 at, Vec3 turn) {
    const Ref<SceneObject> muzzle = NewObject("launch", part);
    // Degrees: the pods pass -40 about x, which tips the muzzle up, as negative turns raise the
    // pods in mech::Missile.
    muzzle->SetLocalPose({at, FromEuler(turn)});
    return muzzle;
}

void Arm(MechShooter& mech, const Animator& figure) {
    const Ref<SceneObject> barrels = figure.Bone(HumanBone::RightHand);
    for (const char* muzzle : {"muzzle 0", "muzzle 1", "muzzle 2"}) mech.ShooterPoints.push_back(barrels->Find(muzzle));
    mech.ShootCooldown = {3.5f, 5.5f};
    mech.ShootRange = game::Within(26);
    mech.BurstAimTime = Frames(mech::Fires);
    mech.useMissile = true;
    mech.Missile = HomingMissile;
    mech.MissileCooldown = {5, 7};
    mech.RandomMissileTries = {2, 4};
    mech.MissileRange = game::Within(90);
    for (const HumanBone pod : {HumanBone::LeftShoulder, HumanBone::RightShoulder})
        mech.MissilePoints.push_back(MuzzleOn(figure.Bone(pod), {0, 0.4f, 0.6f}, {-40, 0, 0}));
    mech.MissileAimTime = Frames(mech::Launches);
    mech.useMelee = true;
    mech.MeleeHitTime = Frames(mech::PunchHits);
    // In square metres: 5 becomes 0 to 25, so the blow reaches as far as the mark that Punches
    // puts on the floor.
    mech.MeleeRange = {0, PunchRange * PunchRange};
    mech.HitsToStagger = 3;  // else blows keep it from ever attacking
}

Ref<SceneObject> MakeMech() {
    const Ref<SceneObject> object = NewTemplate("mech");
    const auto walker = object->Add<NavAgent>();
    // Keeps the feet from sliding. In mech::Walk the standing foot goes from a quarter stride
    // ahead to a quarter behind in one step, so the body must gain half a stride in that time,
    // times the figure's scale. With a stride of 4, say, that would be 2 metres, or 2.7 at a size
    // of 1.35.
    walker->Speed = Size * mech::Stride / 2 / Frames(mech::StepFrames);
    walker->Acceleration = 8;
    walker->StoppingDistance = 3.2f;
    walker->Radius = 1.8f;
    walker->Height = 6;
    walker->AvoidsOthers = false;                    // they get out of its way
    const auto middle = object->Add<BoxCollider>();  // nobody slips through between its legs, and no beam
    middle->SetCenter({0, 2.6f, 0});
    middle->SetSize({2.6f, 5.2f, 2.2f});
    const Ref<game::VyrnCombatTarget> target = AddTarget(*object, 420, 0.25f);
    target->Priority = 1;
    target->SnapClosestPoint = true;
    AddDetail(*object, 500);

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
    // On the figure and not on the object, for MechLooks takes the figure out of it at death and
    // still needs its sounds then.
    figure->Object()->Add<Tells>();
    figure->Object()->Add<MechLooks>();
    return object;
}

Ref<SceneObject> MakeParts() {
    Puppet last(Body());
    // Puts the puppet into the last pose of the death clip, so that the pieces lie as the figure
    // did when they take its place.
    mech::Dies().Play(last, mech::Dies().Length());
    const Ref<SceneObject> parts = MakeRemains("mech remains", Form(), last.Pose(), Vec3(0), Bones);
    parts->Children().front()->SetLocalScale(Size);
    const Ref<SceneObject> trunk = parts->Find("figure/body/turret");
    Instantiate(Effect("burning"), trunk)->SetLocalScale(1.1f);  // on a dark floor it would look like a hole
    return parts;
}

const Callable Called{"Mech", {"machines", "mech", 0}, 24, 5};

}  // namespace

FoeBody MechBody() { return {"mech", Bones, &Body(), Stands, Size, {0, 0.4f, 1}}; }

std::vector<game::PrefabHolder::Container> MakeMechs() {
    return {{"mech", {MakeMech()}}, {"mech remains", {MakeParts()}}};
}

}  // namespace content::foes
