// Enlarges a picture of colours: between its pixels it is soft along edges and crisp across them.
#property texture Source = black
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
vec3 At(vec2 share) { return texture(Source, share).rgb; }
float Brightness(vec3 color) { return dot(color, vec3(.3, .59, .11)); }
void main() {
    vec2 size = vec2(textureSize(Source, 0)), place = Share * size - .5, between = fract(place);
    ivec2 pixel = ivec2(floor(place)), last = ivec2(size) - 1;
    // The four pixels around.
    ivec2 low = clamp(pixel, ivec2(0), last), high = clamp(pixel + 1, ivec2(0), last);
    vec3 a = texelFetch(Source, low, 0).rgb, b = texelFetch(Source, ivec2(high.x, low.y), 0).rgb;
    vec3 c = texelFetch(Source, ivec2(low.x, high.y), 0).rgb, d = texelFetch(Source, high, 0).rgb;
    vec4 bright = vec4(Brightness(a), Brightness(b), Brightness(c), Brightness(d));
    vec2 slope = vec2(mix(bright.y - bright.x, bright.w - bright.z, between.y),
                      mix(bright.z - bright.x, bright.w - bright.y, between.x));
    float steep = length(slope);
    vec2 across = slope / max(steep, 1e-4) / size;
    vec2 along = vec2(-across.y * size.y / size.x, across.x * size.x / size.y);

    vec3 own = mix(mix(a, b, between.x), mix(c, d, between.x), between.y);
    float edge = clamp(steep * 8. - .2, 0., 1.);
    vec3 soft = mix(own, .5 * (At(Share + along * .7) + At(Share - along * .7)), edge);
    vec3 beside = .5 * (At(Share + across * .9) + At(Share - across * .9));
    vec3 crisp = clamp(soft + (soft - beside) * .8, min(min(a, b), min(c, d)), max(max(a, b), max(c, d)));
    Result = vec4(crisp, 1);
}
