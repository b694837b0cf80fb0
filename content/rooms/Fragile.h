#pragma once
#include "content/modelling/Model.h"
#include "engine/scene/SceneObject.h"

namespace content::laboratory {

/// Stands in the way until a blow, a beam or somebody who flies meets it; then it bursts, and what is left stays.
struct FragileThing {
    const char* Name;
    void (*Whole)(modelling::Model& model);
    void (*Broken)(modelling::Model& model);
    engine::Vec3 Size;    ///< Of what is solid.
    const char* Effect;   ///< That flies out of it.
    engine::Color Light;  ///< Of what shines in it.
    float Shines = 0;
};
engine::Ref<engine::SceneObject> MakeFragile(const FragileThing& thing);  ///< A template.

}  // namespace content::laboratory
