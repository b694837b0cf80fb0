/*
 * Samples a model's motion ahead of time into an asset that a material can replay. `Bake` asks the
 * pose function for the parts frame by frame, chains them through their parents and writes the
 * results, then joins the part meshes into one skin whose vertices know their part.
 * `BakedMaterial` hands the finished motion texture to a shader, so it comes after `Bake`.
 */
#include "content/foes/BakedClip.h"

#include "content/destruction/Fracture.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace content::foes {

using namespace engine;

// Parents must precede their children in `Parts`, since a child reads its parent's place of the
// same frame. One second gives 61 frames, so the share ends at exactly 60/60 = 1; the clip must be
// long enough for two frames.
std::shared_ptr<game::FractureCellVATAsset> Bake(const modelling::Model& model, float seconds, const PartPoses& pose) {
    constexpr float Rate = 60;
    const size_t count = model.Parts.size();
    Fracture baked;
    baked.Cells.resize(count);
    baked.BeginMotion(RoundToInt(seconds * Rate) + 1, Rate);
    std::vector<Pose> placed(count), first;
    std::vector<float> sizes(count);
    for (int frame = 0; frame < baked.Frames; ++frame) {
        for (size_t i = 0; i < count; ++i) {
            const modelling::Model::Part& part = model.Parts[i];
            const PartPose now = pose(part.Name, float(frame) / float(baked.Frames - 1));
            const bool isRoot = part.Parent < 0;
            // Pivots are given in the model's axes, so the parent's is subtracted to get an offset
            // within the parent.
            const Vec3 pivot = isRoot ? part.Pivot : part.Pivot - model.Parts[size_t(part.Parent)].Pivot;
            const Pose local{pivot + now.Move, FromEuler(now.Turn)};
            placed[i] = isRoot ? local : placed[size_t(part.Parent)] * local;
            // `Size` goes in as given: children don't inherit it, unlike movement and turning.
            baked.Write(frame, int(i), placed[i].Position, placed[i].Rotation, now.Size);
        }
        if (frame == 0) first = placed;
    }
    std::vector<MeshData> meshes = model.MeshesOfParts();
    for (size_t i = 0; i < count; ++i) {  // they lie where the first moment has them
        meshes[i].Transform(ToMatrix({first[i].Position, NoRotation}));
        for (size_t v = 0; v < meshes[i].VertexCount(); ++v) Fracture::SetCell(meshes[i], v, int(i));
        baked.Skin.Append(meshes[i]);
    }
    const Bounds box = baked.Skin.Measure();
    return baked.ToAsset(nullptr, box.Center - box.Extents, box.Center + box.Extents);
}

std::shared_ptr<Material> BakedMaterial(const game::FractureCellVATAsset& clip, float seenFrom) {
    const std::shared_ptr<Material> material = Material::Create("Model");
    material->SetKeyword("BROKEN", true);
    material->Set("Motion", std::shared_ptr<const Texture>(clip.animationTexture));
    material->Set("FadeDistance", seenFrom);
    return material;
}

}  // namespace content::foes
