// On the wall that he flies at: a ring of light closes on the place that will burst. A wall that holds is barred.
#include "shared/Disc.glsl"
#queue Transparent -30
#property vec4 Comes = 0 0 1 0                  // share of the way that is over; opacity; 1: it opens

#fragment
void main() {
    float r = length(At), way = Comes.x, soft = fwidth(r) * 1.3;
    float rim = 1. - smoothstep(.05, .05 + soft, abs(r - .92));
    float lit;
    vec3 tint;
    if (Comes.z > .5) {
        float closing = 1. - smoothstep(.06, .06 + soft, abs(r - mix(2.3, .92, way)));
        float around = atan(At.y, At.x) / 6.2831853 * 7., ray = abs(fract(around + .17 * sin(r * 9.)) - .5) * 2.;
        float cracks = smoothstep(.94, 1., ray) * smoothstep(1., .8, r) * smoothstep(1. - way, 1.2 - way, r + .12);
        lit = max(max(rim * (.35 + .65 * way), closing * smoothstep(0., .2, way)), cracks);
        tint = mix(vec3(1., .55, .12), vec3(1.3, 1., .6), way * way) * 2.2;
    } else {
        float bar = (1. - smoothstep(.07, .07 + soft, abs(At.x + At.y) * .7071)) * step(r, .92);
        lit = max(rim, bar);
        tint = vec3(.55, .62, .78);
    }
    lit *= Comes.y;
    lit *= smoothstep(1., .8, way) * .6 + .4;       // he flies through it
    Result = vec4(tint * lit, lit * .8);
}
