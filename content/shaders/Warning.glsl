// Where something will come down: its shadow grows, and a ring closes on it. When the ring meets the rim, it is there.
#include "shared/Disc.glsl"
#queue Transparent -40
#property vec4 Tint = 0.54 0.28 1 1
#property vec4 Comes = 0 1 0 0                  // share of the time that is over; opacity; 1: in the air

#fragment
void main() {
    float r = length(At), way = Comes.x, soft = fwidth(r) * 1.2;
    float shadow = (1. - smoothstep(mix(.2, .92, way * way), mix(.7, 1., way), r)) * mix(.25, .72, way) * (1. - Comes.z);
    float rim = 1. - smoothstep(.035, .035 + soft, abs(r - .96));
    float closing = 1. - smoothstep(.05, .05 + soft, abs(r - mix(2.4, .96, way)));
    float lit = (rim * .8 + closing * smoothstep(0., .15, way)) * Comes.y;
    float alpha = max(shadow, lit) * Comes.y;
    Result = vec4(Tint.rgb * Tint.rgb * lit * (2.2 + 2. * way), alpha);
}
