// Turns light into colours of the screen: full colours up to 0.7, above them a soft end that fades to white.
#property texture Source = black
#property float Exposure = 1
#keywords KEEP_ALPHA
#pass Fill
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec4 source = texture(Source, Share);
    vec3 c = source.rgb * Exposure;
    const float Shoulder = .7;
    float peak = max(c.r, max(c.g, c.b));
    float held = peak < Shoulder ? peak : 1. - (1. - Shoulder) * (1. - Shoulder) / (peak + 1. - 2. * Shoulder);
    c *= held / max(peak, 1e-4);
    c = mix(c, vec3(held), 1. - 1. / (.12 * max(peak - held, 0.) + 1.));
    c = clamp(mix(vec3(dot(c, vec3(.25, .6, .15))), c, 1.16), 0., 1.);
    c = mix(c, c * c * (3. - 2. * c), .22);
#ifdef KEEP_ALPHA
    float alpha = source.a;
#else
    vec2 fromMiddle = Share - .5;
    c *= 1. - dot(fromMiddle, fromMiddle) * .28;
    float alpha = 1.;
#endif
    vec3 root = sqrt(c), root4 = sqrt(root), root8 = sqrt(root4);              // sRGB without a power
    Result = vec4(.585122 * root + .783140 * root4 - .368263 * root8, alpha);
}

// Lays the picture over what is there.
#pass Over
#state blend premultiplied
