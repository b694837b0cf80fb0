#pragma once
// From a model to scene objects: each part becomes an object at its pivot, so it can turn, break off or carry
// something.
#include "content/modelling/Model.h"
#include "engine/animation/Rig.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>

namespace engine {
class Material;
struct MeshData;
}  // namespace engine

namespace content::modelling {

/// What the faces of a model are drawn with. What mirrors nothing is most of it, and much cheaper to draw.
struct Surfaces {
    std::shared_ptr<engine::Material> Full, Matte, Beams;

    explicit Surfaces(const std::string& name, std::string_view keyword = {});
    /// Makes a submesh of the faces of each kind and returns what they are drawn with, in their order.
    std::vector<std::shared_ptr<engine::Material>> Split(engine::MeshData& mesh) const;
};

/// Puts the model's parts below `parent`, or into the scene, and returns its body. Copies share meshes and materials:
/// make a template of what there will be more than one of.
engine::Ref<engine::SceneObject> Assemble(const Model& model, const Surfaces& surfaces,
                                          engine::SceneObject* parent = nullptr);

/// Which part is which bone.
using BoneOfPart = std::pair<std::string_view, engine::HumanBone>;
extern const std::span<const BoneOfPart> UsualBones;  ///< "chest", "arm right", "shin left" and so on.

/// Lets the clips of people move a thing with limbs: a rig on `root` with the parts that are found below it.
engine::Ref<engine::Rig> AddRig(engine::SceneObject& root, std::span<const BoneOfPart> bones = UsualBones);

}  // namespace content::modelling
