#pragma once
#include "content/figures/People.h"
#include "content/people/Stride.h"
#include "engine/animation/StateGraph.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace content {

/// What somebody wears and has with him, by where and when he is about.
struct Occasion {
    float Rain = 0, Cold = 0;
    uint64_t Seed = 0;
};

/// Somebody of the street as an object of the scene: one of few bodies, dyed, scaled, with a gait of his own.
struct Townsman {
    Ref<SceneObject> Object;
    Ref<engine::Animator> Animator;
    Ref<content::Stride> Stride;
    Ref<engine::SkinnedMeshRenderer> Face;
    std::vector<Ref<SceneObject>> Levels;
    float Age = 0, Female = 0;
    int Level = 0;
    bool Shown = false;
    bool IsSporty = false;

    /// Shows the form for this distance, in metres.
    void ShowFrom(float distance);
};

/// Bodies are made once: some 30 ms each.
constexpr int BodyCount = 18;
Townsman MakeTownsman(uint64_t seed);
const std::shared_ptr<const engine::StateGraph>& TownStates();

/// Things that people carry; the mesh hangs from its own origin.
enum class Thing : uint8_t { Phone, Cup, ShoppingBag, Briefcase, Umbrella, Count };
Ref<SceneObject> Give(const Townsman& to, Thing thing, engine::RandomSource& random);

}  // namespace content
