// Gathers several pictures, each shifted by a part of a pixel. What was seen before is looked up where it stood then,
// and held within the colours around the pixel, or things would leave ghosts.
#property texture Source = black
#property texture History = black
#property mat4 Before
#property vec4 Shifted = 0                      // share of the picture by which this one is shifted
#property float Fresh = 0.1                     // share of the new picture
#include "Held.glsl"
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

vec3 At(ivec2 pixel) { return Held(texelFetch(Source, clamp(pixel, ivec2(0), textureSize(Source, 0) - 1), 0).rgb); }

void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec3 own = At(p), left = At(p - ivec2(1, 0)), right = At(p + ivec2(1, 0));
    vec3 lower = At(p - ivec2(0, 1)), upper = At(p + ivec2(0, 1));
    vec3 darkest = min(own, min(min(left, right), min(lower, upper)));
    vec3 brightest = max(own, max(max(left, right), max(lower, upper)));

    vec3 place = PlaceOf(Share, max(texelFetch(SceneDepth, p, 0).x, 1e-6));
    vec4 then = Before * vec4(place, 1);
    vec2 at = then.xy / then.w * .5 + .5 + Shifted.xy;
    bool isKnown = all(equal(at, clamp(at, 0., 1.)));
    vec3 history = clamp(Held(texture(History, at).rgb), darkest, brightest);
    Result = vec4(Released(mix(history, own, isKnown ? Fresh : 1.)), 1);
}
