// Panels, buttons, frames, shades behind words. A: lean, radius, width of the line (0: filled). B: opacity at its
// left, right, lower and upper end. OPENS: it makes way for the cape.
#include "shared/Interface.glsl"
#keywords OPENS
#fragment
vec4 Shade() {
    float outside = LeaningBox(P, Size, A.y, A.x);
    if (A.z > 0.) outside = abs(outside + A.z * .5) - A.z * .5;
    vec2 t = clamp(vec2(P.x - A.x * P.y, P.y) / Size + .5, 0., 1.);
    t *= t * (3. - 2. * t);
    float opacity = Cover(outside) * mix(B.x, B.y, t.x) * mix(B.z, B.w, t.y);
#ifdef OPENS
    opacity *= 1. - Marked();
#endif
    return vec4(First.rgb, First.a * opacity);
}
