#pragma once
// What the film at the hero's grave needs: the place, who comes there and what she holds, and the sounds that only it
// has.
#include "content/staging/Screenplay.h"

namespace content::grave {

using engine::Vec3;

// The stone looks south, the sun comes up in the east.
Vec3 At(float right, float behind);  ///< On the ground, so many metres right of the stone and behind it.
extern const Vec3 Stone, Flowers;

Look Mara();
/// A watch on her palm. Gives its hand, which goes round once a minute.
engine::Ref<engine::SceneObject> GiveWatch(const staging::Role& who);

constexpr float Leaves = 32 * 60 / 66.f;  ///< Seconds into the music "back": then he has to fly.

}  // namespace content::grave
