#pragma once
// What a child has left in the gap where the eighth stone head belongs.
#include "content/modelling/Solid.h"
#include "engine/scene/SceneObject.h"

namespace content::drawing {

using engine::Ref, engine::SceneObject, engine::Vec3;

constexpr float GapLies = 135;  // degrees on the compass, from the middle of the hill
constexpr float Looks = 300;    // the drawing, towards the low sun
Vec3 Beside(Vec3 place, float compass, float metres, float up = 0);

const Vec3 Hill{-900, 25, 900}, Stone = Beside(Hill, GapLies, 46),
                                Blanket = Beside(Beside(Stone, Looks, 2.3f), Looks + 90, 1.0f);
/// There the golem takes care of both.
const Vec3 Guards = Beside(Stone, Looks + 8, 3.4f);

/// Three people in chalk, at the height of a knee. One of them has too many teeth.
Ref<SceneObject> PutStone(const Ref<SceneObject>& parent);
constexpr Vec3 Small{-0.02f, 0.28f, 0.32f};  ///< The smallest of them, seen from the stone.

/// A blanket, the tip of a cone, a stump of chalk.
Ref<SceneObject> PutBlanket(const Ref<SceneObject>& parent);

/// The same three for any wall that looks ahead, as high as one metre: only the chalk.
modelling::Solid OnWall();

/// On his gravestone, much later. The large one has no teeth, and holds the small one's other hand.
Ref<SceneObject> PutOnGrave(const Ref<SceneObject>& parent);

}  // namespace content::drawing
