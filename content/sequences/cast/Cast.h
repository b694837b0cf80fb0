#pragma once
// Whom the story is about. Every film casts them from here, so that one knows them at once.
#include "content/staging/Script.h"

namespace content::modelling {
class Model;
}

namespace content::cast {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Role, staging::Script;

/// Drives a crane. Yellow oilskin, rubber boots, dark ponytail.
Role& Mira(Script& s, Vec3 place, float facing);
/// Two metres of white coat, and hardly anything in it.
Role& Olm(Script& s, Vec3 place, float facing);
/// A child of porcelain, as high as a knee. He has his own body: heavy, with a ball for a head and eyes like lamps.
Role& Vyrny(Script& s, Vec3 place, float facing);

// ---- what they carry ----

/// Vanilla. It stands on its tip; the hand takes it `ConeGrip` metres above that.
Ref<SceneObject> Cone(Script& s, bool isBitten = false);
constexpr float ConeGrip = 0.075f, ConeHigh = 0.185f;
Ref<SceneObject> Drop(Script& s);              ///< Of it; hangs from its origin.
Ref<SceneObject> Helmet(Script& s);            ///< Yellow, a crane driver's. Its rim is at its origin.
staging::Whereabouts OnHead(const Role& who);  ///< There the helmet sits, on whomever.
Ref<SceneObject> Clipboard(Script& s);         ///< The sheet looks ahead.
Ref<SceneObject> Radio(Script& s);   ///< A crane driver's. Its lower end is at its origin, it speaks backward.
Ref<SceneObject> PenPot(Script& s);  ///< With two pens, and room for an ice cream.

/// The child's, for whoever sees no more of him. Its wrist is at its origin, it points up.
struct SmallHand {
    Ref<SceneObject> Arm, Fingers;  ///< Fingers bend about their x axis.
};
SmallHand Reaches(Script& s);

Ref<SceneObject> Beard(Script& s, const Role& who);  ///< Of vanilla, white as an old man's.

/// Puts a thing into the light in which people stand, lamps of films and the sun alike.
Ref<SceneObject> Put(std::string name, const modelling::Model& model, const Ref<SceneObject>& parent);

}  // namespace content::cast
