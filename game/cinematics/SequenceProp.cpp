#include "game/cinematics/SequenceProp.h"

#include "engine/core/Log.h"

namespace game {

namespace {

/// The first one of that name, here or below; parents before children.
Ref<Transform> FindDeep(const Ref<Transform>& root, std::string_view name) {
    if (root->Name == name) return root;
    for (Transform* child : root->Children())
        if (Ref<Transform> found = FindDeep(child, name)) return found;
    return nullptr;
}

/// For `SceneObject::Find`; empty if it isn't below.
std::string RelativePath(const Transform& root, const Transform& bone) {
    // Built from the bone upwards without the root's name: a Hand below an Arm below the root
    // gives "Arm/Hand".
    std::string path = bone.Name;
    for (const Transform* parent = bone.Parent(); parent != &root; parent = parent->Parent()) {
        if (!parent) return {};
        path = parent->Name + "/" + path;
    }
    return path;
}

Ref<Transform> FindNewParent(const Ref<Transform>& oldRoot, const Ref<Transform>& newRoot, const Transform* bone) {
    // A prop directly on the old root goes directly on the new one.
    if (!bone || bone == oldRoot.Raw()) return newRoot;
    const std::string path = RelativePath(*oldRoot, *bone);
    if (path.empty()) return nullptr;
    const Ref<Transform> same = newRoot->Find(path);
    // Helps when the new figure has the bone under other parents.
    return same ? same : FindDeep(newRoot, bone->Name);
}

}  // namespace

void SequenceProp::Transfer(const Ref<Transform>& placeholderRoot, const Ref<Transform>& newRoot) {
    if (!placeholderRoot || !newRoot) return;
    Ref<Transform> parent = OverrideBoneName.empty() ? FindNewParent(placeholderRoot, newRoot, Object()->Parent())
                                                     : FindDeep(newRoot, OverrideBoneName);
    if (!parent) {
        Log::Warning(newRoot->Name, " has no bone for ", Object()->Name);
        parent = newRoot;
    }
    Object()->SetParent(parent, false);
}

}  // namespace game
