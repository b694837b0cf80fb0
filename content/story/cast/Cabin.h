#pragma once
// Mira works below the chin of a giraffe, high above the harbour. Her cabin hangs there always; films bring who is in
// it, and what moves.
#include "content/story/cast/Cast.h"

namespace content::cast {

namespace cabin {

constexpr float Looks = 290;                  ///< Over the city, into the evening sun.
extern const engine::Pose Place;              ///< The middle of its floor; z towards the window.
constexpr Vec3 Seat{0, 0, -0.22f};            ///< Between the feet of who stands up from it.
constexpr Vec3 Desk{0, 0.58f, 0.80f};         ///< Behind the window.
constexpr Vec3 Hook{0.42f, 2.08f, 0.35f};     ///< There hangs the lamp.
constexpr Vec3 Sill{-0.18f, 0.685f, 1.12f};   ///< Outside. A stump of chalk lies there.
constexpr Vec3 Stroke{-0.22f, 1.42f, 1.02f};  ///< On the pane.

}  // namespace cabin

Ref<SceneObject> CabinLamp(const Ref<SceneObject>& parent);  ///< Hangs from its origin.
engine::Quat LampSwings(float t);
Ref<SceneObject> ChalkStroke(const Ref<SceneObject>& parent);  ///< From its origin down, as seen from the window.

/// For the game. From the seventh chapter on there is a stroke on its window.
void AddMirasCabin();

}  // namespace content::cast
