// Lifts each pixel off its neighbours, less where these already differ much.
#property texture Source = black
#property float Strength = 0.3
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
vec3 At(ivec2 pixel) { return texelFetch(Source, clamp(pixel, ivec2(0), textureSize(Source, 0) - 1), 0).rgb; }
void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 own = texelFetch(Source, p, 0);
    vec3 middle = own.rgb, left = At(p - ivec2(1, 0)), right = At(p + ivec2(1, 0)), lower = At(p - ivec2(0, 1)),
         upper = At(p + ivec2(0, 1));
    vec3 darkest = min(middle, min(min(left, right), min(lower, upper))),
         brightest = max(middle, max(max(left, right), max(lower, upper)));
    // Room that is left up to white and down to black: nothing gets a halo.
    vec3 room = sqrt(clamp(min(darkest, 1. - brightest) / max(brightest, 1e-4), 0., 1.));
    float most = Strength * (2. - Strength);  // also half of it shows
    vec3 weight = room * (-.2 * most);
    vec3 crisp = (middle + (left + right + lower + upper) * weight) / (1. + 4. * weight);
    Result = vec4(clamp(crisp, 0., 1.), own.a);
}
