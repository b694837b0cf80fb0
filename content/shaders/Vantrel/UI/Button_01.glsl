// Buttons for the player's hands: dark glass, with a rim by touch. First: its colour. Fill: how much it is pressed.
// A: lean, radius, width of the rim.
#include "shared/Interface.glsl"
#property float Opacity = 1             // of all controls; where the group's own is lower, that counts
#fragment
vec4 Shade() {
    const vec3 White = vec3(.93, .94, .96);
    float outside = LeaningBox(P, Size, A.y, A.x), inside = Cover(outside);
    float rim = A.z > 0. ? inside * (1. - Cover(outside + A.z)) * .55 : 0.;
    vec3 color = mix(First.rgb, White, max(rim, Fill * .45));
    return vec4(color, inside * mix(.68, .8, rim) * min(First.a, Opacity));
}
