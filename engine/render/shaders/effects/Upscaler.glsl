// Enlarges a picture of colours. Between four pixels lies a square of two triangles, split along the edge that runs
// through it: so slanting edges have no steps. It reads single pixels, the cheapest there is for a software renderer.
#property texture Source = black
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
float Brightness(vec3 color) { return dot(color, vec3(.3, .59, .11)); }
void main() {
    ivec2 last = textureSize(Source, 0) - 1;
    vec2 place = Share * vec2(last + 1) - .5, between = fract(place);
    ivec2 low = max(ivec2(floor(place)), ivec2(0)), high = min(low + 1, last);
    vec3 a = texelFetch(Source, low, 0).rgb, b = texelFetch(Source, ivec2(high.x, low.y), 0).rgb;
    vec3 c = texelFetch(Source, ivec2(low.x, high.y), 0).rgb, d = texelFetch(Source, high, 0).rgb;
    between = mix(between, between * between * (3. - 2. * between), .5);         // crisp, and still without a seam
    // Turned so that the split runs from a to d.
    bool isFalling = abs(Brightness(a - d)) > abs(Brightness(b - c));
    vec3 from = isFalling ? b : a, to = isFalling ? c : d;
    if (isFalling) between.x = 1. - between.x;
    vec3 corner = (between.x > between.y) == isFalling ? a : b;
    if (between.x <= between.y) corner = isFalling ? d : c;
    float first = max(between.x, between.y), second = min(between.x, between.y);
    Result = vec4(from + (corner - from) * first + (to - corner) * second, 1);
}
