// One letter: a bitmap of as many texels as the shape is large. A: its place in the buffer, its width and height.
#include "shared/Canvas.glsl"
#keywords STRETCHED
#property buffer Picture = black
#fragment
float Texel(ivec2 at) {
    return at == clamp(at, ivec2(0), ivec2(A.yz) - 1) ? texelFetch(Picture, int(A.x) + at.y * int(A.y) + at.x).r : 0.;
}
vec4 Shade() {
    vec2 at = vec2(P.x, -P.y) + Size * .5;      // from the upper left
#ifdef STRETCHED                                // it grows, shrinks or turns
    at -= .5;
    ivec2 i = ivec2(floor(at));
    vec2 f = at - vec2(i);
    float a = mix(mix(Texel(i), Texel(i + ivec2(1, 0)), f.x), mix(Texel(i + ivec2(0, 1)), Texel(i + 1), f.x), f.y);
#else
    float a = texelFetch(Picture, int(A.x) + int(at.y) * int(A.y) + int(at.x)).r;
#endif
    return vec4(LetterColor(First.rgb), a * First.a);
}
