// The ground of the stick under the left thumb: a dark disc with a light rim, which shines where the stick is pushed.
#include "shared/Interface.glsl"
#property vec4 StickOffset = .5 .5 0 0          // in the square around it
#fragment
vec4 Shade() {
    float r = length(P), radius = Size.x * .5;
    vec2 stick = (StickOffset.xy - .5) * Size;
    float pushed = length(stick) / radius, near = 1. - smoothstep(0., radius * 1.1, length(P - stick * 1.6));
    float rim = 1. - smoothstep(3., 5., abs(r - radius + 5.));
    float light = rim * mix(.4, 1., near * pushed) + near * pushed * .28;
    return vec4(mix(vec3(.051, .063, .106), First.rgb, clamp(light * 1.6, 0., 1.)),
                First.a * Cover(r - radius) * clamp(.34 + light * .6, 0., 1.));
}
