#include "content/places/PlaceObjects.h"

#include "content/places/Turning.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

#include <array>

namespace content {

using engine::MeshRenderer, engine::Ref, engine::SceneObject;

namespace {

/// How parts of places move, by their names.
struct Motion {
    std::string_view Part;
    engine::Vec3 Axis;
    float Speed;  ///< Degrees a second.
    bool HangsUpright = false;
};
constexpr Motion Motions[] = {{"wheel", engine::Right, 2, true},
                              {"carousel", engine::Up, 25},
                              {"radar", engine::Up, 40},
                              {"lamp", engine::Up, 30}};

/// Cranes rest with their necks up; every other one works.
constexpr float CraneAtRest = 58;

void SetInMotion(SceneObject& part, const Place& place) {
    for (const Motion& motion : Motions) {
        if (part.Name != motion.Part) continue;
        const auto turning = part.Add<Turning>();
        turning->Axis = motion.Axis;
        turning->Speed = motion.Speed;
        turning->HangsUpright = motion.HangsUpright;
    }
    const bool isWorking = (&place - Places().data()) % 2;
    if (part.Name == "neck" && !isWorking) part.SetLocalEulerAngles({CraneAtRest, 0, 0});
}

using Materials = std::vector<std::shared_ptr<engine::Material>>;

/// What neither mirrors nor shines is most of a place. It becomes a part of its own, whose pixels are much cheaper.
Materials SplitByFinish(engine::MeshData& mesh, const std::shared_ptr<engine::Material>& full,
                        const std::shared_ptr<engine::Material>& matte, const std::shared_ptr<engine::Material>& beams) {
    std::array<std::vector<uint32_t>, 3> corners;
    for (size_t i = 0; i < mesh.Corners.size(); i += 3) {
        const auto finish = modelling::Finish(mesh.Details[mesh.Corners[i]][0]);
        const size_t part = finish == modelling::Finish::Beam ? 2 : modelling::IsMatte(finish) ? 0 : 1;
        corners[part].insert(corners[part].end(), &mesh.Corners[i], &mesh.Corners[i] + 3);
    }
    Materials materials;
    mesh.Corners.clear();
    mesh.Submeshes.clear();
    for (size_t part = 0; part < 3; ++part) {
        if (corners[part].empty()) continue;
        mesh.Submeshes.push_back({uint32_t(mesh.Corners.size()), uint32_t(corners[part].size())});
        mesh.Corners.insert(mesh.Corners.end(), corners[part].begin(), corners[part].end());
        materials.push_back(std::array{matte, full, beams}[part]);
    }
    return materials;
}

}  // namespace

Ref<SceneObject> PutPlace(const Place& place, DetailLevel level, SceneObject* parent) {
    const modelling::DetailScope scope(level);
    const Model model = place.Make(level);
    const auto material = engine::Material::Create("Model", place.Name);
    material->SetKeyword("PLACE", true);
    material->Set("Trim", place.Trim);
    const std::shared_ptr<engine::Material> matte = material->Copy();
    matte->SetKeyword("MATTE", true);
    static const auto light = engine::Material::Create("LightCone");

    std::vector<Ref<SceneObject>> objects;
    std::vector<engine::MeshData> meshes = model.MeshesOfParts();
    for (size_t i = 0; i < model.Parts.size(); ++i) {
        const Model::Part& part = model.Parts[i];
        const bool isBody = part.Parent < 0;
        const Ref<SceneObject> object =
            engine::NewObject(isBody ? place.Name : part.Name, isBody ? parent : &*objects[size_t(part.Parent)]);
        object->SetLocalPosition(isBody ? place.At : part.Pivot - model.Parts[size_t(part.Parent)].Pivot);
        if (isBody) object->SetLocalRotation(engine::AngleAxis(place.Turn, engine::Up));
        objects.push_back(object);
        SetInMotion(*object, place);
        if (meshes[i].Corners.empty()) continue;
        const auto renderer = object->Add<MeshRenderer>();
        renderer->Materials = SplitByFinish(meshes[i], material, matte, light);
        renderer->Mesh = engine::Mesh::Create(std::move(meshes[i]), part.Name);
        renderer->IsEndless = true;
    }
    return objects.front();
}

}  // namespace content
