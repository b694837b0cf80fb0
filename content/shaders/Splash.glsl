// Drops that fly against the picture and stick to it: a few flat blots. Frame: another number, other blots.
#include "shared/Interface.glsl"
#property float Frame = 0
#property float Dissolve = 0                    // 0..1
#fragment
vec4 Shade() {
    vec2 p = P / Size * 2.;
    float inside = -1.;
    for (int i = 0; i < 9; ++i) {
        vec3 chance = fract(sin(vec3(i, i + 20, i + 40) * 12.99 + Frame * 7.13) * 43758.5);
        float away = .75 * chance.x * sqrt(float(i) / 9.), turn = chance.y * 6.283;
        vec2 q = p - away * vec2(cos(turn), sin(turn));
        float along = dot(q, vec2(cos(turn), sin(turn)));
        float radius = mix(.34, .05, float(i) / 9.) * (.7 + .6 * chance.z);
        inside = max(inside, radius - length(q - vec2(cos(turn), sin(turn)) * along * .45));
    }
    inside -= Dissolve * .4;
    float edge = clamp(inside * Size.x * .5 * PixelsPerUnit + .5, 0., 1.);
    vec3 color = mix(vec3(.2, .01, .04), vec3(.34, .03, .07), step(.05, inside));
    return vec4(color, edge * .75 * First.a);
}
