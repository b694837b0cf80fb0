// A point out of focus becomes a spot. The spots are laid at half the size; what is sharp is taken from the picture.
#property texture Source = black
#property texture Spots = black
#property float Focus = 10                      // metres
#property float Blur = 0.01                     // radius of the spot of a point far away, as a share of the height

/// Radius of a pixel's spot as a share of the height; below 0 in front of the focus.
float SpotAt(vec2 share) {
    float ahead = DistanceOf(texelFetch(SceneDepth, ivec2(share * vec2(textureSize(SceneDepth, 0))), 0).x);
    return clamp(Blur * (1. - Focus / ahead), -.02, .02);
}

#pass Half
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = vec4(min(texture(Source, Share).rgb, 20.), SpotAt(Share)); }

#pass Spread
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec4 own = texture(Source, Share);
    vec3 sum = own.rgb;
    float weight = 1., nearSum = 0.;
    float reach = .02, turn = Hash(gl_FragCoord.xy) * 6.2832;
    vec2 aspect = vec2(TargetSize.y / TargetSize.x, 1);
    for (int i = 0; i < 14; ++i) {
        float radius = sqrt((float(i) + .5) / 14.) * reach, angle = float(i) * 2.39996 + turn;
        vec4 other = texture(Source, Share + vec2(cos(angle), sin(angle)) * radius * aspect);
        // Only a spot that reaches here counts; what lies behind a sharp thing does not run over it.
        float spot = other.a > own.a ? min(abs(other.a), abs(own.a)) : abs(other.a);
        float share = clamp((spot - radius) * TargetSize.y + 1., 0., 1.);
        sum += other.rgb * share;
        weight += share;
        nearSum += other.a < 0. ? share : 0.;
    }
    Result = vec4(sum / weight, clamp(nearSum / 7., 0., 1.));
}

#pass Mix
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec4 sharp = texelFetch(Source, ivec2(gl_FragCoord.xy), 0), soft = texture(Spots, Share);
    float blurred = clamp(abs(SpotAt(Share)) * TargetSize.y - .5, 0., 1.);
    Result = vec4(mix(sharp.rgb, soft.rgb, max(blurred, soft.a)), sharp.a);
}
