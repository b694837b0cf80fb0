#pragma once
// The sea before the lighthouse, on the night on which somebody laughs.
#include "content/staging/Fear.h"

namespace content::bay {

using engine::Vec3;

constexpr float Tower = 255,
                Sea = 75;  ///< Degrees: where the lighthouse stands as seen from the boat, and the other way.
constexpr Vec3 Foot{1325, 0, -1312};    ///< Of the lighthouse.
extern const engine::Pose Boat;         ///< Where its motor dies. Its bow points to the lighthouse.
Vec3 Before(float metres, float high);  ///< The lighthouse, on the side of the boat.

/// The light goes round and round, unless it is afraid, too. It shines on him `Shown` seconds into the film.
class Beam {
public:
    Beam(staging::Screenplay& s, const staging::Fear& fear);
    void Shows();                 ///< Him, now.
    float Passes(float t) const;  ///< 0..1: how much of it comes this way.

private:
    float At(float t) const;  ///< Degrees.

    staging::Screenplay& _script;
    staging::Fear _fear;
    std::shared_ptr<float> _shows = std::make_shared<float>(0.f);
};

/// Slowly, and it doesn't go out.
void StarFalls(staging::Screenplay& s, float compass, float steep, float aside, float size = 1);

/// He backs away as a load does that somebody talks out of her way: upright, with open hands.
engine::Clip BacksAway();

Recipe Bong();    ///< A lighthouse, hit by a head.
Recipe Coughs();  ///< A motor, for the last time.

}  // namespace content::bay
