// Rings that push the picture outward as they pass.
#property texture Source = black
#property vec4 Rings[15]                        // centre, 0..1 over the picture; radius, in its heights; strength
#property float Count = 0
#property float Push = 0.05                     // heights of the picture
#property float Thickness = 0.1
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec2 heights = vec2(TargetSize.x / TargetSize.y, 1), shift = vec2(0);
    float lit = 0.;
    for (int i = 0; i < int(Count); ++i) {
        vec2 outward = (Share - Rings[i].xy) * heights;
        float away = length(outward), across = (away - Rings[i].z) / Thickness;
        if (abs(across) >= 1.) continue;
        float wave = 1. - across * across;      // fullest in the middle of the ring
        wave *= wave * Rings[i].w;
        shift += outward / max(away, 1e-4) * wave;
        lit += wave;
    }
    // Each colour is bent a little differently, as by glass.
    vec2 way = shift * Push / heights;
    Result = vec4(texture(Source, Share - way * .9).r, texture(Source, Share - way).g,
                  texture(Source, Share - way * 1.1).b, 1) * (1. + .25 * lit);
}
