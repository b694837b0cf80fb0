// A star that the police have lit: gold, with a little light around it. The numbers are those of an outline.
#include "shared/Interface.glsl"
#property texture Picture = white
#fragment
vec4 Shade() {
    const vec3 Gold = vec3(1., .761, .239);
    float inside = (texture(Picture, A.xy + (P / Size + .5) * A.zw).r - 128. / 255.) * 255. / 127. * B.x;
    float star = clamp(.5 + inside * PixelsPerUnit * Size.y / B.w, 0., 1.);
    float light = clamp(1. + inside / 3.4, 0., 1.) * (.42 + .14 * sin(CanvasTime * 5.));
    return vec4(Gold, max(star, light * light * 2.) * First.a);
}
