// Turns light into colours of the screen, for an eye that gets used to bright and dark.
// The passes are those of `Pass` in game/view/effects/TAVROGraphicsEnhancer.cpp.
#property texture Source = black
#property texture SeenLuminance = white         // one pixel: how bright the picture is to the eye
#property vec4 ExposureRange = 1 1 0.3 1        // least and greatest; what the eye wants; white
#property float AdaptionRate = 1
#property float PictureExposure = 1
#property float Contrast = 1
#property float Saturation = 0.16
#property float Gamma = 1
#property float Vignette = 0.1
#property vec4 AddedColor = 0
#keywords SOFT_END VIGNETTE BLACK_AND_WHITE GAMMA SAME_SIZE
#ifdef SAME_SIZE
#define Seen() texelFetch(Source, ivec2(gl_FragCoord.xy), 0).rgb
#else
#define Seen() texture(Source, Share).rgb
#endif

const vec3 ToGrey = vec3(.25, .6, .15);

vec4 ColorOf(vec3 light, vec2 place) {
    vec3 c = light * PictureExposure + AddedColor.rgb;
#ifdef SOFT_END
    // Full colours up to 0.7, above them a soft end that fades to white.
    const float Shoulder = .7;
    float peak = max(c.r, max(c.g, c.b));
    float held = peak < Shoulder ? peak : 1. - (1. - Shoulder) * (1. - Shoulder) / (peak + 1. - 2. * Shoulder);
    c *= held / max(peak, 1e-4);
    c = mix(c, vec3(held), 1. - 1. / (.12 * max(peak - held, 0.) + 1.));
#endif
#ifdef BLACK_AND_WHITE
    c = vec3(dot(c, ToGrey));
#endif
    c = clamp(mix(vec3(dot(c, ToGrey)), c, 1. + Saturation), 0., 1.);
    c = clamp(mix(c, c * c * (3. - 2. * c), Contrast - .78), 0., 1.);
#ifdef GAMMA
    c = pow(c, vec3(Gamma));
#endif
#ifdef VIGNETTE
    vec2 fromMiddle = place - .5;
    c *= max(1. - dot(fromMiddle, fromMiddle) * 2.8 * Vignette, 0.);
#endif
    vec3 root = sqrt(c), root4 = sqrt(root), root8 = sqrt(root4);              // sRGB without a power
    vec3 color = .585122 * root + .783140 * root4 - .368263 * root8;
#if defined CARD && defined FRAGMENT
    color += (Hash(gl_FragCoord.xy) + Hash(gl_FragCoord.yx + 71.) - 1.) / 255.;     // or dark skies would show bands
#endif
    return vec4(color, 1);
}

#pass ColorsOfAdaptedEye
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    float seen = texelFetch(SeenLuminance, ivec2(0), 0).x;
    float exposure = clamp(ExposureRange.z / max(seen, 1e-4), ExposureRange.x, ExposureRange.y);
    Result = ColorOf(Seen() * (exposure / ExposureRange.w), Share);
}

// A few pixels all over the picture. Lamps don't blind it.
#pass Luminance
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    float sum = 0.;
    for (int i = 0; i < 16; ++i) {
        vec2 place = Share + (vec2(i & 3, i >> 2) - 1.5) * TargetSize.zw * .25;
        sum += min(dot(texelFetch(Source, ivec2(place * vec2(textureSize(Source, 0))), 0).rgb, ToGrey), 4.);
    }
    Result = vec4(sum / 16., 0, 0, 1);
}

// Blending keeps what the eye has seen before.
#pass AdaptEye
#state blend alpha
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    float sum = 0.;
    for (int i = 0; i < 64; ++i) sum += texelFetch(Source, ivec2(i & 7, i >> 3), 0).x;
    Result = vec4(sum / 64., 0, 0, AdaptionRate);
}

#pass Colors
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = ColorOf(Seen(), Share); }
