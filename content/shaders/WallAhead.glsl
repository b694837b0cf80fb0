// On the wall that he flies at: a ring of light closes on the place that will burst. A wall that holds is barred.
#include "shared/Disc.glsl"
#queue Transparent -30
#property vec4 Comes = 0 0 1 0                  // share of the way that is over; opacity; 1: it opens

#fragment
/// A fine line with a faint glow beside it.
float Drawn(float off, float width, float soft) {
    return 1. - smoothstep(width, width + soft, abs(off)) + .22 * exp(-abs(off) * 14.);
}
void main() {
    float r = length(At), way = Comes.x, soft = fwidth(r) * 1.3;
    float lit;
    vec3 tint;
    if (Comes.z > .5) {
        float closing = Drawn(r - mix(2.3, .92, way), .018, soft) * smoothstep(0., .2, way);
        float jags = .16 * abs(fract(r * 2.7) - .5) + .07 * abs(fract(r * 6.1 + .3) - .5);              // cracks run out from the middle
        float ray = abs(fract(atan(At.y, At.x) / 6.2831853 * 7. + jags) - .5) * 2.;
        float cracks = smoothstep(1. - .035 / max(r, .05), 1., ray) * smoothstep(.95, .6, r) * smoothstep(1. - way, 1.2 - way, r + .12);
        lit = max(max(Drawn(r - .92, .014, soft) * (.25 + .5 * way), closing), cracks * .8);
        tint = mix(vec3(1., .55, .12), vec3(1.3, 1., .6), way * way) * 1.8;
    } else {
        float bar = Drawn((At.x + At.y) * .7071, .045, soft) * step(r, .92);
        lit = max(Drawn(r - .92, .035, soft), bar);
        tint = vec3(.55, .62, .78);
    }
    lit *= Comes.y * smoothstep(1., .8, way);       // he flies through it
    Result = vec4(tint * lit, lit * .45);
}
