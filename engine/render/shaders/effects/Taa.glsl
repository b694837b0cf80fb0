// Gathers several pictures, each shifted by a part of a pixel. What was seen before is looked up where it stood then,
// and held within the colours around the pixel, or things would leave ghosts.
#property texture Source = black
#property texture History = black
#property mat4 Before
#property vec4 Shifted = 0                      // share of the picture by which this one is shifted
#property float Fresh = 0.1                     // share of the new picture
#property vec4 Followed = 0                     // what moves with the camera: its place, and its radius
#property vec4 FollowedWay = 0                  // since the last picture
#include "Held.glsl"
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

vec3 At(ivec2 pixel) { return Held(texelFetch(Source, clamp(pixel, ivec2(0), textureSize(Source, 0) - 1), 0).rgb); }

/// Where a place was in the last picture.
vec2 Then(vec3 place) {
    vec4 then = Before * vec4(place, 1);
    return then.xy / then.w * .5 + .5 + Shifted.xy;
}

/// Between pixels of the history, along a curve through sixteen of them: a straight line would blur what moves a little more
/// with each picture. The corners count for next to nothing.
vec3 HistoryAt(vec2 share) {
    vec2 size = vec2(textureSize(History, 0)), at = share * size, middle = floor(at - .5) + .5, f = at - middle;
    vec2 a = f * (-.5 + f * (1. - .5 * f)), b = 1. + f * f * (-2.5 + 1.5 * f), c = f * (.5 + f * (2. - 1.5 * f)), d = f * f * (-.5 + .5 * f);
    vec2 two = b + c, low = (middle - 1.) / size, between = (middle + c / two) / size, high = (middle + 2.) / size;
    vec4 sum = vec4(Held(texture(History, between).rgb), 1) * (two.x * two.y);
    sum += vec4(Held(texture(History, vec2(low.x, between.y)).rgb), 1) * (a.x * two.y);
    sum += vec4(Held(texture(History, vec2(high.x, between.y)).rgb), 1) * (d.x * two.y);
    sum += vec4(Held(texture(History, vec2(between.x, low.y)).rgb), 1) * (two.x * a.y);
    sum += vec4(Held(texture(History, vec2(between.x, high.y)).rgb), 1) * (two.x * d.y);
    return sum.rgb / sum.a;
}

void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec3 own = At(p), left = At(p - ivec2(1, 0)), right = At(p + ivec2(1, 0));
    vec3 lower = At(p - ivec2(0, 1)), upper = At(p + ivec2(0, 1));
    vec3 darkest = min(own, min(min(left, right), min(lower, upper)));
    vec3 brightest = max(own, max(max(left, right), max(lower, upper)));

    vec3 place = PlaceOf(Share, max(texelFetch(SceneDepth, p, 0).x, 1e-6));
    vec2 at = Then(place);
    vec3 seen = HistoryAt(at), apart = place - Followed.xyz;
    if (dot(apart, apart) < Followed.w * Followed.w) {              // he, or the ground below him: whichever fits
        vec2 along = Then(place - FollowedWay.xyz);
        vec3 other = HistoryAt(along);
        if (dot(abs(other - own), vec3(1)) < dot(abs(seen - own), vec3(1))) at = along, seen = other;
    }
    bool isKnown = all(equal(at, clamp(at, 0., 1.)));
    vec3 history = clamp(seen, darkest, brightest);
    float strange = smoothstep(.05, .3, distance(seen, history));          // something else was there: it mustn't linger
    Result = vec4(Released(mix(history, own, isKnown ? mix(Fresh, .5, strange) : 1.)), 1);
}
