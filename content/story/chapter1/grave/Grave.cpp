/*
 * Places things on the grave's hill, with the ground's height worked out from the distance to its
 * middle: 4.6 there, 4.3 at 9 metres, then 1.7 lower for every 8 further.
 */
#include "content/story/chapter1/grave/Grave.h"

#include "content/places/Places.h"

namespace content::grave {

using engine::Up;

Vec3 At(float right, float behind) {
    static const Vec3 Hill = FindPlace("graveyard")->At;
    const Vec3 place = Hill + Vec3(right, 0, behind - 3.3f);
    const float out = engine::Distance(place, Hill);
    return place + Up * (out < 9 ? 4.6f - 0.3f * out / 9 : 4.3f - 1.7f * (out - 9) / 8);
}
const Vec3 Stone = At(0, 0) + Up * 1.4f, Flowers = At(0, -2.9f) + Up * 0.5f;

}  // namespace content::grave
