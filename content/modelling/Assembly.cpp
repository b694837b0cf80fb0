/*
 * Turns a model into a tree of scene objects and, if wanted, ties them to bones. Assemble makes an
 * object for every part and has Surfaces::Split sort the faces of those that have any, so that
 * each submesh gets its material. AddRig works on the finished tree and finds the parts by name,
 * so names must survive until then.
 */
#include "content/modelling/Assembly.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

#include <array>

namespace content::modelling {

using engine::Ref, engine::SceneObject, engine::HumanBone;

Surfaces::Surfaces(const std::string& name, std::string_view keyword) : Full(engine::Material::Create("Model", name)) {
    if (!keyword.empty()) Full->SetKeyword(keyword, true);
    // Copied after the keyword is set, so that the matte material has it too.
    Matte = Full->Copy();
    Matte->SetKeyword("MATTE", true);
    // Made at the first call and shared by all Surfaces; a change to it shows on every beam.
    static const auto light = engine::Material::Create("LightCone");
    Beams = light;
}

std::vector<std::shared_ptr<engine::Material>> Surfaces::Split(engine::MeshData& mesh) const {
    const std::array kinds{Matte, Full, Beams};
    std::array<std::vector<uint32_t>, kinds.size()> corners;
    for (size_t i = 0; i < mesh.Corners.size(); i += 3) {
        // The first corner speaks for the whole triangle, so its three corners must agree on the
        // finish.
        const auto finish = Finish(mesh.Details[mesh.Corners[i]][0]);
        const size_t kind = finish == Finish::Beam ? 2 : IsMatte(finish) ? 0 : 1;
        corners[kind].insert(corners[kind].end(), &mesh.Corners[i], &mesh.Corners[i] + 3);
    }
    std::vector<std::shared_ptr<engine::Material>> materials;
    mesh.Corners.clear();
    mesh.Submeshes.clear();
    for (size_t kind = 0; kind < kinds.size(); ++kind) {
        // A kind without faces gets neither submesh nor material, which keeps the two lists in
        // step. 300 matte corners and 12 of beams give {0, 300} and {300, 12}, with Matte and
        // Beams.
        if (corners[kind].empty()) continue;
        mesh.Submeshes.push_back({uint32_t(mesh.Corners.size()), uint32_t(corners[kind].size())});
        mesh.Corners.insert(mesh.Corners.end(), corners[kind].begin(), corners[kind].end());
        materials.push_back(kinds[kind]);
    }
    return materials;
}

Ref<SceneObject> Assemble(const Model& model, const Surfaces& surfaces, SceneObject* parent) {
    std::vector<Ref<SceneObject>> objects;
    std::vector<engine::MeshData> meshes = model.MeshesOfParts();
    for (size_t i = 0; i < model.Parts.size(); ++i) {
        const Model::Part& part = model.Parts[i];
        const bool isBody = part.Parent < 0;
        // A part's parent must come before it in the list, as its object is looked up by index.
        // The first part must be the body, since the first object is what is returned.
        const Ref<SceneObject> object = engine::NewObject(part.Name, isBody ? parent : &*objects[size_t(part.Parent)]);
        // Pivots are measured in the model, positions from the parent: a pivot at height 1.4 on a
        // parent at 1.1 lands at 0.3.
        object->SetLocalPosition(isBody ? part.Pivot : part.Pivot - model.Parts[size_t(part.Parent)].Pivot);
        objects.push_back(object);
        // A part without faces remains as a bare joint, so that indices still fit and its children
        // have something to hang on.
        if (meshes[i].Corners.empty()) continue;
        const auto renderer = object->Add<engine::MeshRenderer>();
        // Must come before the mesh is made, because Split reorders the corners and writes the
        // submeshes.
        renderer->Materials = surfaces.Split(meshes[i]);
        renderer->Mesh = engine::Mesh::Create(std::move(meshes[i]), part.Name);
    }
    return objects.front();
}

// clang-format off
static constexpr BoneOfPart Usual[] = {
    {"body",         HumanBone::Hips},           {"chest",         HumanBone::Chest},
    {"head",         HumanBone::Head},           {"jaw",           HumanBone::Jaw},
    {"arm left",     HumanBone::LeftUpperArm},   {"arm right",     HumanBone::RightUpperArm},
    {"forearm left", HumanBone::LeftLowerArm},   {"forearm right", HumanBone::RightLowerArm},
    {"hand left",    HumanBone::LeftHand},       {"hand right",    HumanBone::RightHand},
    {"thigh left",   HumanBone::LeftUpperLeg},   {"thigh right",   HumanBone::RightUpperLeg},
    {"shin left",    HumanBone::LeftLowerLeg},   {"shin right",    HumanBone::RightLowerLeg},
    {"foot left",    HumanBone::LeftFoot},       {"foot right",    HumanBone::RightFoot},
};
// clang-format on
const std::span<const BoneOfPart> UsualBones = Usual;

// Looks at the object itself, then down each branch in turn; of equal names the first one met
// wins.
static Ref<SceneObject> FindBelow(SceneObject& object, std::string_view name) {
    if (object.Name == name) return &object;
    for (SceneObject* child : object.Children())
        if (const auto found = FindBelow(*child, name)) return found;
    return {};
}

Ref<engine::Rig> AddRig(SceneObject& root, std::span<const BoneOfPart> bones) {
    const auto rig = root.Add<engine::Rig>();
    for (const auto& [part, bone] : bones) {
        const Ref<SceneObject> object = FindBelow(root, part);
        // A part that isn't there leaves its bone unset, so models without a jaw or hands can use
        // the same table.
        if (!object) continue;
        rig->Set(bone, object);
        // The height of the hip above the root's origin, which is the leg's length if the root
        // stands at the soles.
        if (bone == HumanBone::RightUpperLeg) rig->LegLength = root.ToLocal(object->Position()).y;
    }
    return rig;
}

}  // namespace content::modelling
