// Bright things shine beyond their edges: the picture grows smaller in steps and comes back soft.
#property texture Source = black
#property float Threshold = 0.8
#property float Strength = 1

/// Four reads between the pixels see sixteen of them.
vec3 Around(sampler2D picture, vec2 share, float reach) {
    vec2 pixel = reach / vec2(textureSize(picture, 0));
    return .25 * (texture(picture, share + pixel).rgb + texture(picture, share - pixel).rgb +
                  texture(picture, share + vec2(pixel.x, -pixel.y)).rgb +
                  texture(picture, share + vec2(-pixel.x, pixel.y)).rgb);
}

#pass Bright
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec3 c = Around(Source, Share, 1.);
    float peak = max(c.r, max(c.g, c.b));
    Result = vec4(min(c * (max(peak - Threshold, 0.) / max(peak, 1e-4)), 30.), 1);
}

#pass Smaller
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Around(Source, Share, .5), 1); }

#pass Larger
#state blend add
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Around(Source, Share, .75), 0); }

#pass Over
#state blend add
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = vec4(texture(Source, Share).rgb * Strength, 0); }
