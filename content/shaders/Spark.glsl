// Sparks and flashes: glowing capsules that add their light. Their heat is their brightness, above 1 for what blinds.
#queue Haze +10
#state blend add cull none depth test
#include "Particle.glsl"

#vertex
out vec2 At;                                    // in radii: 0 in the middle, 1 at the rim
flat out float Straight;                        // how far its middle line runs, in radii
flat out vec3 Light;
flat out float Core;
void main() {
    vec2 corner = Corner();
    float radius = length(RightAndHeat.xyz), reach = length(UpAndNumber.xyz);
    float near = clamp((distance(PlaceAndWear.xyz, Eye.xyz) - .8) * .22, .1, 1.);           // nothing fills the picture
    Straight = reach / max(radius, 1e-5) - 1.;
    At = vec2(corner.x, corner.y * (Straight + 1.));
    Light = ToLight(ParticleColor.rgb) * (RightAndHeat.w * ParticleColor.a);
    Core = clamp(RightAndHeat.w * .2, 0., 1.) * ParticleColor.a;
    gl_Position = ToClip * vec4(CornerPlace(vec2(corner.x * near, corner.y)), 1);
}

#fragment
in vec2 At;
flat in float Straight;
flat in vec3 Light;
flat in float Core;
layout(location = 0) out vec4 Result;
void main() {
    float glow = max(1. - length(vec2(At.x, max(abs(At.y) - Straight, 0.))), 0.);
    float halo = glow * glow * (.25 + .75 * glow);
    Result = vec4(Light * halo + Core * smoothstep(.64, .86, glow), 0);
}
