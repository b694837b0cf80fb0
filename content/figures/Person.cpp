/*
 * Turns a Look into a skinned object in the scene: a skeleton with an Animator, a near level with
 * face and body, an optional cape, and bodies for a distance. Embody builds the rig first, because
 * its bones are handed to the meshes and the cape; sharing one list of bones, the levels move
 * together.
 */
#include "content/figures/Person.h"

namespace content {
namespace {

using engine::HumanBone, engine::MeshData, engine::Ref, engine::SceneObject, engine::SkinnedMeshRenderer;

// A bone's place in the list is its HumanBone number, so the order has to stay that of the enum.
std::vector<Ref<SceneObject>> BonesOf(const engine::Rig& rig) {
    std::vector<Ref<SceneObject>> bones;
    for (int i = 0; i < engine::BoneCount; i++) bones.push_back(rig.Bone(HumanBone(i)));
    return bones;
}

Ref<SkinnedMeshRenderer> AddMesh(Ref<SceneObject> parent, const char* name, MeshData mesh,
                                 const std::vector<Ref<SceneObject>>& bones) {
    const Ref<SkinnedMeshRenderer> renderer = NewObject(name, parent)->Add<SkinnedMeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(std::move(mesh), parent->Name + " " + name);
    renderer->Bones = bones;
    renderer->Materials = {PeopleMaterial()};
    return renderer;
}

Ref<engine::Cape> AddCape(Ref<SceneObject> body, const CapeColours& colours, const MeshData& collar,
                          const std::vector<Ref<SceneObject>>& bones) {
    // Hangs on the person and not on Level0, so hiding that level leaves the cape alone.
    const Ref<SceneObject> object = NewObject("Cape", body);
    static const std::shared_ptr<engine::Material> cloth = engine::Material::Create("CapeCloth");
    object->Add<engine::MeshRenderer>()->Materials = {cloth};
    const Ref<engine::Cape> cape = object->Add<engine::Cape>();
    cape->Outside = colours.Outside;
    cape->Inside = colours.Inside;
    cape->Pin(collar, bones);
    return cape;
}

}  // namespace

const std::shared_ptr<engine::Material>& PeopleMaterial() {
    static const std::shared_ptr<engine::Material> material = engine::Material::Create("People");
    return material;
}

Person Embody(Ref<SceneObject> object, const Look& look, std::initializer_list<size_t> farLevels) {
    Figure figure = MakeFigure(look);
    Person person{.Object = object};
    const std::vector<Ref<SceneObject>> bones = BonesOf(*engine::Rig::Build(object, figure.Skeleton));
    person.Animator = object->Add<engine::Animator>();

    const Ref<SceneObject> near = NewObject("Level0", object);
    person.Levels.push_back(near);
    // Face and Body are moved out of the figure; the skeleton was used before, and Collar is still
    // whole for the cape.
    person.Face = AddMesh(near, "Face", std::move(figure.Face), bones);
    person.Body = AddMesh(near, "Body", std::move(figure.Body), bones);
    if (look.Cape) person.Cape = AddCape(object, *look.Cape, figure.Collar, bones);

    // Without far levels FarLevels is not called, which spares its cost.
    for (MeshData& mesh : farLevels.size() ? FarLevels(look, farLevels) : std::vector<MeshData>()) {
        const Ref<SceneObject> level = NewObject("Level" + std::to_string(person.Levels.size()), object);
        AddMesh(level, "Body", std::move(mesh), bones);
        // Starts hidden, or several bodies would stand in one place.
        level->SetActive(false);
        person.Levels.push_back(level);
    }
    return person;
}

}  // namespace content
