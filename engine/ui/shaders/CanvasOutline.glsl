// A texture of distances to an outline (`Sprite::Outline`). A: the part of it. B: units from the edge to the
// brightest texel, width of the rim, size of the whole sprite in its units. Second: the rim.
#include "shared/Canvas.glsl"
#property texture Picture = white
#fragment
vec4 Shade() {
    float inside = (texture(Picture, A.xy + (P / Size + .5) * A.zw).r - 128. / 255.) * 255. / 127. * B.x;
    float pixelsPerUnit = PixelsPerUnit * Size.y / B.w;         // of the sprite
    float a = clamp(.5 + inside * pixelsPerUnit, 0., 1.);
    float rim = B.y > 0. ? clamp(.5 + (inside + B.y) * pixelsPerUnit, 0., 1.) * Second.a * (1. - a) : 0.;
    return vec4(mix(Second.rgb, LetterColor(First.rgb), a + rim > 0. ? a / (a + rim) : 0.), (a + rim) * First.a);
}
