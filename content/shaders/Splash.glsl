// Drops that fly against the picture and run down it, each with a glint. Frame: another number, other drops.
#include "shared/Interface.glsl"
#property float Frame = 0
#property float Dissolve = 0                    // 0..1
#fragment
vec4 Shade() {
    vec2 p = P / Size * 2.;
    float inside = -1.;
    vec3 across = vec3(0);                      // of the drop that covers this place: -1..1; how far up its tail
    for (int i = 0; i < 12; ++i) {
        vec3 chance = fract(sin(vec3(i, i + 20, i + 40) * 12.99 + Frame * 7.13) * 43758.5);
        float turn = chance.y * 6.283, radius = mix(.26, .035, sqrt(float(i) / 12.)) * (.7 + .6 * chance.z);
        vec2 q = p - .7 * sqrt(chance.x * float(i) / 12.) * vec2(cos(turn), sin(turn));
        float runs = radius * (.4 + 2.2 * chance.x);                        // thin at the top, where it came from
        float up = clamp(q.y / runs, 0., 1.);
        q.y -= up * runs;
        radius *= 1. - .75 * up;
        float here = radius - length(q);
        if (here > inside) {
            inside = here;
            across = vec3(q / radius, up);
        }
    }
    inside -= Dissolve * .3;
    float edge = smoothstep(-.025, .085, inside);                           // on the lens itself nothing is sharp
    vec3 color = mix(vec3(.55, .01, .035), vec3(.2, .0, .015), smoothstep(.35, 1., length(across.xy)));
    float glint = step(length((across.xy - vec2(-.45, 0.)) * vec2(1.8, .8)), .22) * step(across.z, .4);
    return vec4(mix(color, vec3(1., .75, .72), .8 * glint), edge * .6 * First.a);
}
