#pragma once
#include "content/figures/Figure.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Cape.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace content {

/// Everything that a person's object consists of. The object itself carries the Animator and the Rig; below it stand
/// the bones and an object for each level of detail, of which the first carries the face.
struct Person {
    engine::Ref<engine::SceneObject> Object;
    engine::Ref<engine::Animator> Animator;
    engine::Ref<engine::SkinnedMeshRenderer> Body, Face;
    std::vector<engine::Ref<engine::SceneObject>> Levels;
    engine::Ref<engine::Cape> Cape;
};

/// Gives an object, often a template, the body of a person. It costs some 5 ms, with levels from afar 50: make one and
/// instantiate it.
Person Embody(engine::Ref<engine::SceneObject> object, const Look& look, std::initializer_list<size_t> farLevels = {});

/// What all people are drawn with.
const std::shared_ptr<engine::Material>& PeopleMaterial();

}  // namespace content
