// Softens whatever looks like a step: where the corners around a pixel differ, it is mixed along the edge.
#property texture Source = black
#keywords FAST
#include "Held.glsl"
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

vec3 At(ivec2 pixel) { return Held(texelFetch(Source, clamp(pixel, ivec2(0), textureSize(Source, 0) - 1), 0).rgb); }

void main() {
    ivec2 pixel = ivec2(gl_FragCoord.xy);
    vec4 own = texelFetch(Source, pixel, 0);
    vec3 middle = Held(own.rgb), a = At(pixel - 1), b = At(pixel + ivec2(1, -1)), c = At(pixel + ivec2(-1, 1)), d = At(pixel + 1);
    vec4 corners = vec4(Brightness(a), Brightness(b), Brightness(c), Brightness(d));
    float bright = Brightness(middle);
    float darkest = min(bright, min(min(corners.x, corners.y), min(corners.z, corners.w)));
    float brightest = max(bright, max(max(corners.x, corners.y), max(corners.z, corners.w)));
    bool isStep = brightest - darkest >= max(.04, brightest * .1);

    vec2 way = vec2(corners.z + corners.w - corners.x - corners.y, corners.x + corners.z - corners.y - corners.w);
    float slack = max((corners.x + corners.y + corners.z + corners.w) * .03, .008);
    way = clamp(way / (min(abs(way.x), abs(way.y)) + slack), -5., 5.);
    // Between two places a sixth of that way off, on both sides. Neither leaves the eight pixels around, and single pixels
    // cost the software renderer half as much as reading between them.
    vec2 off = abs(way) / 6.;
    vec3 beside = At(pixel - ivec2(1, 0)) + At(pixel + ivec2(1, 0)), above = At(pixel - ivec2(0, 1)) + At(pixel + ivec2(0, 1));
    vec3 near = .5 * mix(mix(2. * middle, beside, off.x), mix(above, way.x * way.y > 0. ? a + d : b + c, off.x), off.y);
#ifndef FAST
    vec2 far = way * .5 * TargetSize.zw;
    vec3 along = .5 * near + .25 * (Held(texture(Source, Share - far).rgb) + Held(texture(Source, Share + far).rgb));
    float seen = Brightness(along);
    if (seen >= darkest && seen <= brightest) near = along;       // else it has left the edge
#endif
    Result = vec4(isStep ? Released(near) : own.rgb, own.a);
}
