/*
 * Draws a ring as a line of 51 points, 7.5 degrees apart, around the object's z axis; the last
 * three repeat the first three, so the faded ends lie over each other.
 */
#include "content/effects/LightRing.h"

namespace content {

using namespace engine;

Ref<Line> PutLightRing(const Ref<SceneObject>& object, float radius, float width, const Color& color,
                       const char* shader) {
    constexpr int Corners = 48;
    const Ref<Line> ring = object->Add<Line>();
    for (int i = 0; i <= Corners + 2; ++i)  // it overlaps, since a line fades at its ends
        ring->Points.push_back(FromEuler(0, 0, 360.f * float(i) / Corners) * (Up * radius));
    ring->Material = Material::Create(shader);
    ring->StartWidth = ring->EndWidth = width;
    ring->Widens = 0.004f;
    ring->StartColor = ring->EndColor = color;
    return ring;
}

}  // namespace content
