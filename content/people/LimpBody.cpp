// The limp body that takes the place of whoever was hit hard, see `game::NPCUtils::CreateRagdoll`.
#include "content/Offered.h"
#include "content/destruction/Gore.h"
#include "content/figures/Person.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Resources.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/scenery/PhysicsImpactSender.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/people/NPCRagdoll.h"

namespace content {
namespace {

using engine::HumanBone, engine::Ref, engine::SceneObject, engine::Vec3;
using enum engine::HumanBone;

/// Limits are meant from hanging straight; x bends, as in a pose.
struct Part {
    // `LastBone` means none: a part without a `Parent` hangs on no joint, one without an `End`
    // needs a `Length`.
    HumanBone Bone, Parent, End;
    float Mass, Radius, Length;  // kg, metres; without a length: down to `End`
    Vec3 Lower{0}, Upper{0};
};
// Parents come before their children, since `AddPart` asks the parent's bone for its body. All
// rows together weigh 76.8 kg.
constexpr Part Parts[] = {
    {Hips, LastBone, LastBone, 14, 0.115f, 0.30f},
    {Chest, Hips, Neck, 22, 0.125f, 0, {-25, -30, -20}, {45, 30, 20}},
    {Head, Chest, LastBone, 5, 0.095f, 0.22f, {-45, -60, -30}, {45, 60, 30}},
    {RightUpperArm, Chest, RightLowerArm, 2.4f, 0.045f, 0, {-150, -60, -10}, {50, 60, 110}},
    {RightLowerArm, RightUpperArm, RightHand, 1.9f, 0.038f, 0, {-140, -5, -5}, {0, 5, 5}},
    {LeftUpperArm, Chest, LeftLowerArm, 2.4f, 0.045f, 0, {-150, -60, -110}, {50, 60, 10}},
    {LeftLowerArm, LeftUpperArm, LeftHand, 1.9f, 0.038f, 0, {-140, -5, -5}, {0, 5, 5}},
    {RightUpperLeg, Hips, RightLowerLeg, 9, 0.075f, 0, {-110, -25, -10}, {25, 25, 45}},
    {RightLowerLeg, RightUpperLeg, RightFoot, 4.6f, 0.052f, 0, {0, -3, -3}, {135, 3, 3}},
    {LeftUpperLeg, Hips, LeftLowerLeg, 9, 0.075f, 0, {-110, -25, -45}, {25, 25, 10}},
    {LeftLowerLeg, LeftUpperLeg, LeftFoot, 4.6f, 0.052f, 0, {0, -3, -3}, {135, 3, 3}},
};

/// A joint's limits count from how the two bones stand when it is made. This one takes off what they are bent already.
class Sinew : public engine::Component {
public:
    // Set by `AddPart` from the table; they are turned into the joint's own limits in `OnCreated`.
    Vec3 Lower{0}, Upper{0};  ///< Degrees from hanging straight.

private:
    // Needs the joint on the same object, its `Connected` body and both limits, so it must not run
    // before `AddPart` is through with the bone. The bones must have their pose by then too, as
    // the angles are read just once.
    void OnCreated() override {
        const auto joint = Object()->Get<engine::Joint>();
        const Vec3 angles =
            engine::ToEuler(engine::Inverse(joint->Connected->Object()->Rotation()) * Object()->Rotation());
        // Brings each angle to -180..180, so that 350 counts as -10 and can be compared with the
        // table.
        const Vec3 now(engine::DeltaAngle(0, angles.x), engine::DeltaAngle(0, angles.y),
                       engine::DeltaAngle(0, angles.z));
        // A knee with 0..135 that is bent by 60 gets -60..75. At least one degree stays free
        // either way, so a pose beyond the limits does not leave the joint outside its own range
        // from the start.
        joint->LowerAngles = glm::min(Lower - now, Vec3(-1));
        joint->UpperAngles = glm::max(Upper - now, Vec3(1));
    }
};

// Measures the capsule on the standard skeleton and not on the bones, as the template has nobody's
// pose yet.
void Shape(const Part& part, SceneObject& bone, const engine::Skeleton& body) {
    const auto capsule = bone.Add<engine::CapsuleCollider>();
    capsule->SetMaterial({.Friction = 0.85f});
    capsule->SetRadius(part.Radius);
    // The hips are wider than high, so their capsule lies across and keeps its centre on the bone.
    if (part.Bone == Hips) {
        capsule->SetAlong(engine::CapsuleCollider::Axis::X);
        capsule->SetHeight(part.Length);
    } else if (part.End != LastBone) {
        const Vec3 end = body[part.End] - body[part.Bone];
        capsule->SetCenter(end * 0.5f);
        // A thigh 0.4 long with a radius of 0.075 gets 0.46, which reaches a little past the
        // joint. The second value keeps the height above twice the radius, below which a capsule
        // has no straight part left.
        capsule->SetHeight(std::max(std::abs(end.y) + part.Radius * 0.8f, 2.1f * part.Radius));
    } else {
        // Only the head comes here. Its bone sits at the bottom of the skull, so the capsule is
        // moved up: 0.22 high around 0.09, it spans -0.02 to 0.20.
        capsule->SetCenter({0, 0.09f, 0.015f});
        capsule->SetHeight(part.Length);
    }
}

// Makes one bone a part of the body that falls, and returns its rigid body for `MakeLimpBody` to
// hand on.
Ref<engine::RigidBody> AddPart(const Part& part, const engine::Rig& rig, const engine::Skeleton& skeleton) {
    const Ref<SceneObject> bone = rig.Bone(part.Bone);
    bone->SetTag(game::GameConstants::RAGDOLL_TAG);
    bone->SetLayer(game::Layers::DestroyedProp);
    Shape(part, *bone, skeleton);
    const auto body = bone->Add<engine::RigidBody>();
    body->Mass = part.Mass;
    body->Damping = 0.2f;
    body->AngularDamping = 0.8f;
    body->MaxAngularSpeed = 16;
    body->IsInterpolated = true;
    if (part.Parent != LastBone) {
        // The table's limits go to the sinew and not to the joint, because what the joint needs
        // depends on a pose that is not known here.
        const auto sinew = bone->Add<Sinew>();
        sinew->Lower = part.Lower;
        sinew->Upper = part.Upper;
        bone->Add<engine::Joint>()->Connected = rig.Bone(part.Parent)->Get<engine::RigidBody>();
    }
    return body;
}

/// What shows where a part came off.
Ref<SceneObject> AddStump(const Ref<SceneObject>& bone, float width, Vec3 place) {
    using namespace modelling;
    // Shared by all stumps; made at the first call.
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("Model");
    const Ref<SceneObject> stump = engine::NewObject("stump", bone);
    stump->SetLocalPosition(place);
    // Stays hidden as long as the part above it is still on.
    stump->SetActive(false);
    Model model;
    // Two turned shapes: a wide dark red one that closes the end, and in its middle a thin pale
    // one that stands out to 0.08. Both grow in width with `width`, but their heights are fixed.
    model += Lathe({{width, -0.05f}, {1.04f * width, 0.01f}, {0.8f * width, 0.035f}, {0.3f * width, 0.02f}, {0, 0.03f}},
                   9, Ink(0x8E1B26)) +
             Lathe({{0.22f * width, 0}, {0.2f * width, 0.075f}, {0, 0.08f}}, 6, Ink(0xE9DDCB));
    const auto renderer = stump->Add<engine::MeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(model.Mesh(), "stump");
    renderer->Materials = {material};
    AddCensor(stump, width);
    return stump;
}

// Builds the template in an order that matters: the rig first, then the skins that name its bones,
// then the parts, and last what hangs on the hips and chest found among them.
Ref<SceneObject> MakeLimpBody() {
    const Ref<SceneObject> object = engine::NewTemplate("limp body");
    object->SetActive(false);  // until it has somebody's pose
    const engine::Skeleton& skeleton = engine::Skeleton::Standard();
    const Ref<engine::Rig> rig = engine::Rig::Build(object, skeleton);
    object->Add<engine::Animator>();

    const Ref<SceneObject> form = NewObject("Level0", object);
    for (const char* const name : {"Face", "Body"}) {
        const auto skin = NewObject(name, form)->Add<engine::SkinnedMeshRenderer>();
        // Both skins list the bones in the order of `HumanBone`, so bone number i of a mesh put on
        // them has to mean `HumanBone(i)`. The meshes are not set here.
        for (int i = 0; i < engine::BoneCount; ++i) skin->Bones.push_back(rig->Bone(HumanBone(i)));
    }

    const auto voice = object->Add<engine::AudioSource>();
    voice->Positional = true;
    const auto limp = object->Add<game::NPCRagdoll>();
    for (const Part& part : Parts) {
        const Ref<engine::RigidBody> body = AddPart(part, *rig, skeleton);
        // Forearms and lower legs get bodies as well, but no field: they are held by their joints
        // alone. `Spine` takes the body of the chest, as the bone `Spine` has none.
        if (part.Bone == Hips) limp->Hips = body;
        if (part.Bone == Chest) limp->Spine = body;
        if (part.Bone == Head) limp->Head = body;
        if (part.Bone == LeftUpperArm) limp->LeftArm = body;
        if (part.Bone == RightUpperArm) limp->RightArm = body;
        if (part.Bone == LeftUpperLeg) limp->LeftLeg = body;
        if (part.Bone == RightUpperLeg) limp->RightLeg = body;
    }
    // Each stump hangs on the bone below the break and is moved up to where the next part begins,
    // so it stays with the trunk.
    limp->HeadExplodeMesh = AddStump(rig->Bone(UpperChest), 0.062f, skeleton[Neck] - skeleton[UpperChest]);
    limp->SpineExplodeMesh = AddStump(rig->Bone(Spine), 0.125f, skeleton[Chest] - skeleton[Spine]);
    limp->Hips->Object()->Add<game::PhysicsImpactSender>();
    limp->Spine->Object()->Add<game::PhysicsImpactSender>();
    // Group and entry under which `Landings` offers the sounds below; the names must stay the same
    // in both places.
    limp->ImpactSFX = {"limp body", "lands"};
    limp->FallTorque = {5, 1.25f, 0};
    limp->FreezeVFX = {"effects", "frozen"};
    return object;
}

std::vector<game::PrefabHolder::Container> MakePeople() { return {{"limp body", {MakeLimpBody()}}}; }

/// As he is, and frozen.
std::vector<game::AudioHolder::Container> MakeLandings() {
    const auto any = [](const char* sound) { return engine::Resources::Load<engine::Sound>(sound); };
    // The order counts: first the sound for a body as he is, second the one for a frozen body.
    return {{"lands", {any("sounds/impact/earth-middle"), any("sounds/impact/glass-middle")}}};
}

// Both are given the function and not its result, so what they offer is built by whoever calls it.
const Category<game::PrefabHolder> Added{"people", MakePeople};
const Category<game::AudioHolder> Landings{"limp body", MakeLandings};

}  // namespace
}  // namespace content
