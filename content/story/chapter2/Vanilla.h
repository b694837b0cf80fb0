#pragma once
// What only the films of the second chapter need.
#include "content/sounds/Recipe.h"
#include "content/story/cast/Cast.h"

namespace content {

/// 0..1 of a year on Bruna's wall, for 0..1 of the time that one takes along it.
float PassesAYear(float share);
Recipe AYearOfStrokes(float seconds);  ///< Each of them ticks.
Recipe Hiss();                         ///< What lies over the map all day.

staging::Hold Wipes();  ///< Her counter, round and round.

/// One of the doctor's, as large as in play. Its rotors turn.
struct Copter {
    engine::Ref<engine::SceneObject> Object, Pane;  ///< Of the window that slides open.
};
/// `window`: on which side.
Copter PutCopter(staging::Screenplay& s, staging::Side window = staging::Side::Left);
/// Behind that window on the left: between the feet of somebody who sits on his heels.
constexpr engine::Vec3 PilotSits{-0.32f, 1.13f, 1.0f};
constexpr engine::Vec3 CopterWindow{-1.08f, 1.98f, 1.42f}, Mirrored{-1, 1, 1};

}  // namespace content
