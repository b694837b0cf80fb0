// What the hero's bars lie on. The game tints it red when energy is gone; in this city danger is no colour, so it
// flashes white. A: lean.
#include "shared/Interface.glsl"
#property vec4 Tint = 1
#fragment
vec4 Shade() {
    float flash = clamp(Tint.r - Tint.g, 0., 1.);
    return vec4(mix(First.rgb, vec3(.93, .94, .96), flash * .8), First.a * Cover(LeaningBox(P, Size, 0., A.x)));
}
