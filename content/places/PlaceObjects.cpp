#include "content/places/PlaceObjects.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace content {

using engine::MeshRenderer, engine::Ref, engine::SceneObject;

Ref<SceneObject> PutPlace(const Place& place, DetailLevel level, SceneObject* parent) {
    const modelling::DetailScope scope(level);
    const Model model = place.Make(level);
    const auto material = engine::Material::Create("Model", place.Name);
    material->SetKeyword("PLACE", true);
    material->Set("Trim", place.Trim);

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
        if (meshes[i].Corners.empty()) continue;
        const auto renderer = object->Add<MeshRenderer>();
        renderer->Mesh = engine::Mesh::Create(std::move(meshes[i]), part.Name);
        renderer->Materials = {material};
        renderer->IsEndless = true;
    }
    return objects.front();
}

}  // namespace content
