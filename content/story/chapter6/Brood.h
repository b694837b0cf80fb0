#pragma once
// What the last three films of the sky have in common.
#include "content/city/Spots.h"
#include "content/story/cast/Cast.h"

namespace content::brood {

using engine::Ref, engine::SceneObject, engine::Vec3;

/// One with its mouth ahead, 2.4 m long. It wriggles, if one wants it to.
Ref<SceneObject> PutLarva(const Ref<SceneObject>& parent, float size = 1);

/// Where the player meets them.
const Vec3 Midst = SpotCalled("in space").Feet;

/// Where the sun stands, on the compass and above the horizon, in degrees.
struct Sun {
    float Compass, Steep;
    Vec3 Way() const { return engine::FromEuler(-Steep, Compass, 0) * engine::Forward; }
};
constexpr Sun AtNoon{191, 46.4f}, InTheEvening{277.2f, 16.3f};

Recipe Bell();    ///< One stroke.
Recipe Winds();   ///< A watch that has stood for a year.
Recipe Chalks();  ///< One stroke on glass.

/// Who drives a crane speaks as to a load; and to a child.
constexpr speech::Mood Low{0.93, 0.85, 1.06, 1.2, 0}, Signal{0.92, 0.6, 1.0, 0.3, 1}, Whisper{0.95, 0.9, 1.0, 2, 0};

/// As seen from between somebody's feet.
staging::Hold Before(const staging::Role& who, Vec3 at, Vec3 fingers, Vec3 palm, float curl);
staging::Hold GripOfRadio(const staging::Thing& radio, staging::Side side);

}  // namespace content::brood
