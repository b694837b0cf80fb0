#pragma once
// Whom the story is about. Every film casts them from here, so that one knows them at once.
#include "content/staging/Screenplay.h"

namespace content::modelling {
class Model;
}

namespace content::cast {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Role, staging::Screenplay;

Look MiraLook();
Look OlmLook();
Look BrunaLook();
/// Drives a crane. Yellow oilskin, rubber boots, dark ponytail.
Role& Mira(Screenplay& s, Vec3 place, float facing);
/// Two metres of white coat, and hardly anything in it.
Role& Olm(Screenplay& s, Vec3 place, float facing);
/// Sells ice cream, and has been owed for one. Round, white-haired, in a striped apron, chalk behind her ear.
Role& Bruna(Screenplay& s, Vec3 place, float facing);
/// Flies a helicopter behind sunglasses.
Role& Pilot(Screenplay& s, Vec3 place, float facing);
/// A child of porcelain, as high as a knee. He has his own body: heavy, with a ball for a head and eyes like lamps.
Role& Vyrny(Screenplay& s, Vec3 place, float facing);
/// His hand before his eye, or so many metres below it. Other people's go there by `Role::Covers`.
staging::Hold BeforeEye(const Role& vyrny, staging::Side side, float below = 0);

// ---- what they carry ----

/// Vanilla. It stands on its tip; the hand takes it `ConeGrip` metres above that.
Ref<SceneObject> Cone(Screenplay& s, bool isBitten = false);
Ref<SceneObject> EmptyCone(Screenplay& s);
constexpr float ConeGrip = 0.075f, ConeHigh = 0.185f;
staging::Hold GripOf(const staging::Thing& cone, const Role& who, staging::Side side, float high = ConeGrip);
Ref<SceneObject> Drop(Screenplay& s);          ///< Of it; hangs from its origin.
Ref<SceneObject> Helmet(Screenplay& s);        ///< Yellow, a crane driver's. Its rim is at its origin.
staging::Whereabouts OnHead(const Role& who);  ///< There the helmet sits, on whomever.
Ref<SceneObject> Clipboard(Screenplay& s);     ///< The sheet looks ahead.
Ref<SceneObject> Radio(Screenplay& s);   ///< A crane driver's. Its lower end is at its origin, it speaks backward.
Ref<SceneObject> PenPot(Screenplay& s);  ///< With two pens, and room for an ice cream.

Ref<SceneObject> Chalk(Screenplay& s);         ///< Lies along y.
Ref<SceneObject> BrunasChalk(Screenplay& s);   ///< Blue: her wall is white.
Ref<SceneObject> Coin(Screenplay& s);          ///< Flat on its origin.
Ref<SceneObject> Handkerchief(Screenplay& s);  ///< Folded, flat on its origin. Violet inside.
Ref<SceneObject> Stethoscope(Screenplay& s);   ///< From its disc, which listens downward, up to the ears.

/// The child's, for whoever sees no more of him. Its wrist is at its origin, it points up.
struct SmallHand {
    Ref<SceneObject> Arm, Fingers;  ///< Fingers bend about their x axis.
};
SmallHand Reaches(Screenplay& s);

void PutApron(const Person& on, float size);  ///< 1: she is 1.80 m.
void PutSunglasses(const Role& who);

/// A steel watch on her palm. Gives its hand, which goes round once a minute.
Ref<SceneObject> GiveWatch(const Role& who);
/// The hero's, as stiff as a board. It hangs from its clasp.
Ref<SceneObject> StiffCape(Screenplay& s);

Ref<SceneObject> Beard(Screenplay& s, const Role& who);  ///< Of vanilla, white as an old man's.

/// Puts a thing into the light in which people stand, lamps of films and the sun alike.
Ref<SceneObject> Put(std::string name, const modelling::Model& model, const Ref<SceneObject>& parent);

}  // namespace content::cast
