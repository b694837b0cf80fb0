// The round map. Without a signal it is grey snow. The numbers are those of a cut picture.
#include "shared/Interface.glsl"
#keywords _NOISE_ON
#property texture Picture = white
#property float _Noise = 0
#fragment
vec4 Shade() {
    vec4 color = texture(Picture, A.xy + (P / Size + .5) * A.zw) * First;
#ifdef _NOISE_ON
    vec2 grain = floor(P / 3.) + floor(CanvasTime * 15.) * vec2(17., 31.);
    float snow = fract(sin(dot(grain, vec2(12.99, 78.23))) * 43758.5);
    float band = .7 + .3 * sin(P.y * .05 + CanvasTime * 4.);
    color.rgb += vec3(.25, .28, .36) * snow * band * _Noise;
#endif
    return vec4(color.rgb, color.a * Cover(LeaningBox(P, Size, B.y, B.x)));
}
