// Rings, discs and sectors. A: width of the ring; the size itself makes a disc. Fill: share of the circle, clockwise
// from the top.
#include "shared/Interface.glsl"
#fragment
vec4 Shade() {
    float r = length(P), outside = abs(r - Size.x * .5 + A.x * .5) - A.x * .5;
    float angle = atan(P.x, P.y);
    if (angle < 0.) angle += 6.2831853;
    float cut = Fill >= 1. ? 1. : Cover((angle - Fill * 6.2831853) * r);
    return vec4(First.rgb, First.a * Cover(outside) * cut);
}
