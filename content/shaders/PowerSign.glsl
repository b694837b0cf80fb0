// The sign of a power on its button, in its colour and with some of its light around it. Numbers as of `CanvasOutline`.
#include "shared/Canvas.glsl"
#property texture Picture = white
#property vec4 Glow = 1 1 1 1                   // sRGB
#fragment
vec4 Shade() {
    float inside = (texture(Picture, A.xy + (P / Size + .5) * A.zw).r - 128. / 255.) * 255. / 127. * B.x;
    float a = clamp(.5 + inside * PixelsPerUnit * Size.y / B.w, 0., 1.);
    float around = clamp(1. + inside / B.x, 0., 1.);
    return vec4(LetterColor(Glow.rgb * First.rgb), mix(around * around * .4, 1., a) * First.a);
}
