// A picture with a figure and nothing around it, drawn larger than it shows: its edges hold less of each colour. He
// comes and goes in flakes, from his feet up.
#include "shared/Canvas.glsl"
#property texture Picture = white
#property float Dissolve = 0                    // 1: nothing is left
#fragment
vec4 Shade() {
    vec2 at = P / Size + .5;
    vec4 color = texture(Picture, A.xy + at * A.zw);
    float flake = fract(sin(dot(floor(P / 9.), vec2(12.9898, 78.233))) * 43758.5453);
    float left = flake * .6 + (1. - at.y) * .4 - Dissolve * 1.02 + .01;
    float glow = Dissolve > 0. ? 1. - smoothstep(0., .12, left) : 0.;
    vec3 light = mix(color.rgb / max(color.a, .004), vec3(1, .35, .55), glow);
    return vec4(light, color.a * (Dissolve > 0. ? step(0., left) : 1.)) * First;
}
