// Broken ground grows out of its middle. What lies beyond the front is pulled back to it, so cracks run outward.
#include "City.glsl"
#property vec4 Growth = 20 1 0 0                // how far the cracks have come, metres; how high plates stand, 1 at rest

#ifdef VERTEX
vec3 Grown(vec3 p) {
    p.xz *= min(1., Growth.x / max(length(p.xz), 1e-3));
    p.y *= p.y > 0. ? Growth.y : min(Growth.y, 1.);
    return ToWorld(p);
}
#endif

#ifdef FRAGMENT
/// In a wall that opens before the camera.
bool IsSeenThrough(vec3 place) {
    float distance = length(place - Eye.xyz);
    return IsOpen((place - Eye.xyz) / distance, distance) * .8 > Grain();
}
#endif
