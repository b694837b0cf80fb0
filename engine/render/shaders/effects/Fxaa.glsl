// Softens whatever looks like a step: where the corners around a pixel differ, it is mixed along the edge.
#property texture Source = black
#keywords FAST
#include "Held.glsl"
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

vec3 At(vec2 share) { return Held(texture(Source, share).rgb); }
float BrightnessAt(ivec2 pixel) {
    return Brightness(Held(texelFetch(Source, clamp(pixel, ivec2(0), textureSize(Source, 0) - 1), 0).rgb));
}

void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 middle = texelFetch(Source, pixel, 0);
    vec4 corners = vec4(BrightnessAt(pixel + ivec2(-1, -1)), BrightnessAt(pixel + ivec2(1, -1)),
                        BrightnessAt(pixel + ivec2(-1, 1)), BrightnessAt(pixel + 1));
    float own = Brightness(Held(middle.rgb));
    float darkest = min(own, min(min(corners.x, corners.y), min(corners.z, corners.w)));
    float brightest = max(own, max(max(corners.x, corners.y), max(corners.z, corners.w)));
    Result = middle;
    if (brightest - darkest < max(.04, brightest * .1)) return;

    vec2 way = vec2(corners.z + corners.w - corners.x - corners.y, corners.x + corners.z - corners.y - corners.w);
    float slack = max((corners.x + corners.y + corners.z + corners.w) * .03, .008);
    way = clamp(way / (min(abs(way.x), abs(way.y)) + slack), -5., 5.) * TargetSize.zw;
    vec3 near = .5 * (At(Share - way / 6.) + At(Share + way / 6.));
#ifndef FAST
    vec3 far = .5 * near + .25 * (At(Share - way * .5) + At(Share + way * .5));
    float seen = Brightness(far);
    if (seen >= darkest && seen <= brightest) near = far;         // else it has left the edge
#endif
    Result.rgb = Released(near);
}
