// A glowing line: eye beams, tracers. A core that burns white, and a halo in its colour, which is seen by day as well.
#queue Haze +10
#state blend premultiplied cull none depth test
#property float Brightness = 4
#property float Flicker = 0.12
#property float Dissolve = 0                    // 1: nothing is left
#include "Ribbon.glsl"

#vertex
out vec4 At;                                    // along, whole length, width: metres; across -1..1
out vec4 Light;
void main() {
    float flicker = 1. - Flicker * Hash(vec2(floor(Time * 60.), AlongLengthWidth.y));
    At = vec4(AlongLengthWidth, PlaceAndAcross.w);
    Light = vec4(ToLight(RibbonColor.rgb) * Brightness * flicker, RibbonColor.a);
    gl_Position = ToClip * vec4(PlaceAndAcross.xyz, 1);
    gl_Position.z = max(gl_Position.z, 1e-6 * gl_Position.w);  // seen from any distance
}

#fragment
in vec4 At;
in vec4 Light;
layout(location = 0) out vec4 Result;

/// It breaks into pieces, and they shrink.
float Left() {
    float at = At.x / At.y * 30., piece = floor(at);
    float frail = mix(Hash(vec2(piece, 7)), Hash(vec2(piece + 1., 7)), smoothstep(0., 1., at - piece));
    return smoothstep(0., .2, 1.2 * (1. - Dissolve) - frail * frail);
}

void main() {
    float radius = max(At.z * .5, 1e-4), end = max(radius - min(At.x, At.y - At.x), 0.) / radius;
    float glow = max(1. - length(vec2(At.w, end)), 0.), halo = glow * glow * (.25 + .75 * glow);
    Result = vec4((Light.rgb * halo + vec3(1.6, 1.45, 1.5) * smoothstep(.64, .86, glow)) * Light.a, .7 * smoothstep(0., .5, glow) * Light.a);
    if (Dissolve > 0.) Result *= Left();
}
