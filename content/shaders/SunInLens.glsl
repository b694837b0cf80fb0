// The sun over the whole picture: corona, rays, ghosts and a halo. See game/view/flares/StandaloneLensFlare.h.
#state blend add
#property texture Source = white                // dust on the lens
#property vec4 SunPlace = 0.5 0.5
#property vec4 SunTint = 1
#property vec4 SunData = 1.5 0.01 1 0.2
#property vec4 Corona = 1 3.5
#property vec4 Rays1 = 0
#property vec4 Rays2 = 0
#property vec4 Ghost1 = 0
#property vec4 Ghost2 = 0
#property vec4 Ghost3 = 0
#property vec4 Ghost4 = 0
#property vec4 Halo = 0
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

float Rays(vec4 rays, float turn, float r) {
    float beam = pow(abs(cos((turn - rays.w) * rays.y * .5)), 24.);
    return rays.x * rays.z * beam * (1. + .2 * sin(Time * 2. + turn * 3.)) / (r * r * 18. + .04);
}
float Ghost(vec4 ghost, vec2 p, vec2 sun) {
    return ghost.x * smoothstep(ghost.y, ghost.y - ghost.w - 1e-4, length(p - sun * ghost.z));
}

void main() {
    vec2 wide = vec2(TargetSize.x / TargetSize.y, 1), p = (Share - .5) * wide, sun = (SunPlace.xy - .5) * wide, way = p - sun;
    float r = length(way), turn = atan(way.y, way.x);
    float light = SunData.y / (r * r + SunData.y) * SunData.w;
    light += Corona.x * .03 * exp(-r * Corona.y * 2.) + Rays(Rays1, turn, r) + Rays(Rays2, turn, r);
    light += Ghost(Ghost1, p, sun) + Ghost(Ghost2, p, sun) + Ghost(Ghost3, p, sun) + Ghost(Ghost4, p, sun);
    light += Halo.z * exp(-abs(r - Halo.x) * Halo.y * 8.);
    float fade = 1. - smoothstep(.5, .5 + .5 * SunData.z, max(abs(SunPlace.x - .5), abs(SunPlace.y - .5)));
    Result = vec4(SunTint.rgb * texture(Source, Share).rgb * (light * SunData.x * fade), 0);
}
