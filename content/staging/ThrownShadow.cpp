/*
 * Throws somebody's shadow on a wall by drawing his meshes a second time, in a material that knows
 * the wall's plane and the lamp's place. Throws builds these doubles once; what it hands to Always
 * then switches them on and off and passes on the lamp and the bones.
 */
#include "content/staging/Screenplay.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace content::staging {

using engine::MeshRenderer, engine::SkinnedMeshRenderer, engine::Ref, engine::SceneObject;

namespace {

/// Seen wherever its wall is, also when nobody sees who throws it.
template <class Renderer>
class Thrown : public Renderer {
public:
    Vec3 Wall{0};

    engine::Bounds WorldBounds() const override { return {Wall, Vec3(9)}; }
};

template <class Renderer>
Ref<Thrown<Renderer>> Throw(const Ref<Renderer>& of, const Ref<SceneObject>& below, Vec3 wall,
                            const std::shared_ptr<engine::Material>& material) {
    const auto shadow = engine::NewObject("shadow", below)->template Add<Thrown<Renderer>>();
    // No offset from its parent: the double of a thing goes wherever the thing goes.
    shadow->Object()->SetLocalPose({});
    shadow->Mesh = of->Mesh, shadow->Materials = {material};
    shadow->CastShadows = engine::Shadows::Off;
    shadow->Wall = wall;
    return shadow;
}

}  // namespace

void Screenplay::Throws(const Role& who, const Shadow& shadow) {
    std::vector<std::shared_ptr<engine::Material>> paints;
    const auto paint = [&](float lift, Color color) {
        const auto material = paints.emplace_back(engine::Material::Create("ThrownShadow"));
        // A plane as normal and distance, moved by `lift` along the normal: normal (0, 0, 1) and a
        // wall at z = 4 give 4.01 for a lift of 0.01. The lifts below keep the layers apart:
        // shade, then light for the holes, then teeth.
        material->Set("Wall", engine::Vec4(shadow.Normal, glm::dot(shadow.Normal, shadow.Wall) + lift));
        material->Set("Shade", engine::Vec4(color));
        return material;
    };
    std::vector<Ref<SceneObject>> all;
    std::vector<Ref<Thrown<SkinnedMeshRenderer>>> body;
    for (const auto& part : {who.Acts->Is().Body, who.Acts->Is().Face})
        all.push_back(body.emplace_back(Throw(part, _stage, shadow.Wall, paint(0.01f, shadow.Shade)))->Object());
    const auto add = [&](const std::vector<Ref<SceneObject>>& things, float lift, Color color, bool isSeen) {
        for (const auto& thing : things) {
            const Ref<MeshRenderer> seen = thing->Get<MeshRenderer>();
            all.push_back(Throw(seen, thing, shadow.Wall, paint(lift, color))->Object());
            // Only the renderer goes off. The double hangs below this object and would vanish with
            // it.
            if (!isSeen) seen->SetEnabled(false);
        }
    };
    add(shadow.Things, 0.01f, shadow.Shade, true);
    add(shadow.Holes, 0.02f, shadow.Light, false);
    add(shadow.Teeth, 0.03f, shadow.Shade, false);

    Always([=, from = Now, until = Now + shadow.Lasts, lamp = shadow.Lamp, acts = who.Acts.get()](float t) {
        // The end is not included: from 10 and lasting 3, it is gone at 13.
        for (const auto& thrown : all) thrown->SetActive(t >= from && t < until);
        for (const auto& material : paints) material->Set("From", engine::Vec4(lamp(t), 0));
        for (const auto& part : body) {  // in a sequence he moves into another body
            part->Bones.resize(size_t(engine::BoneCount));
            // The place in the list is the number of the bone, so the order must stay that of
            // HumanBone.
            for (size_t i = 0; i < part->Bones.size(); ++i) part->Bones[i] = acts->Bone(HumanBone(i));
        }
    });
}

}  // namespace content::staging
