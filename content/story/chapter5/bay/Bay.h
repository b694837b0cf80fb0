#pragma once
// The sea before the lighthouse, on the night on which somebody laughs.
#include "content/staging/Screenplay.h"

namespace content::bay {

using engine::Vec3;

constexpr float Tower = 255,
                Sea = 75;  ///< Degrees: where the lighthouse stands as seen from the boat, and the other way.
constexpr Vec3 Foot{1325, 0, -1312};    ///< Of the lighthouse.
extern const engine::Pose Boat;         ///< Where its motor dies. Its bow points to the lighthouse.
Vec3 Before(float metres, float high);  ///< The lighthouse, on the side of the boat.

/// The light goes round and round, unless it is afraid, too. Then it stands across the sea.
class Beam {
public:
    explicit Beam(staging::Screenplay& s);
    void Stands();                ///< From now on,
    void Goes();                  ///< until now.
    void Shows();                 ///< Now it shines on whoever is before the tower.
    float Passes(float t) const;  ///< 0..1: how much of it comes this way.

private:
    struct Course {
        float Stands = 0, Goes = 0, Shows = 0;  ///< Seconds.
    };
    float At(float t) const;  ///< Degrees.

    staging::Screenplay& _script;
    std::shared_ptr<Course> _course = std::make_shared<Course>();
};

/// Slowly, and it doesn't go out. Each has a note of its own.
void StarFalls(staging::Screenplay& s, float compass, float steep, float aside, float size = 1);

/// He backs away as a load does that somebody talks out of her way: upright, with open hands.
engine::Clip BacksAway();

Recipe Bong();    ///< A lighthouse, hit by a head.
Recipe Coughs();  ///< A motor, for the last time.

}  // namespace content::bay
