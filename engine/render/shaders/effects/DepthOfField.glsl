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
// Where to look, as shares of the largest spot, and how far away that is.
const vec3 Spiral[12] = vec3[](
    vec3(0.204, 0.000, 0.204), vec3(-0.261, 0.239, 0.354), vec3(0.040, -0.455, 0.456), vec3(0.329, 0.429, 0.540),
    vec3(-0.603, -0.107, 0.612), vec3(0.571, -0.363, 0.677), vec3(-0.191, 0.711, 0.736), vec3(-0.364, -0.702, 0.791),
    vec3(0.791, 0.289, 0.842), vec3(-0.822, 0.340, 0.890), vec3(0.396, -0.847, 0.935), vec3(0.293, 0.934, 0.979));

#ifdef CARD                                     // lamps become round
const int Looks = 40;
vec3 Look(int i) {
    float away = sqrt((float(i) + .5) / float(Looks)), turn = float(i) * 2.39996;
    return vec3(cos(turn) * away, sin(turn) * away, away);
}
#else
const int Looks = 12;
vec3 Look(int i) { return Spiral[i]; }
#endif

layout(location = 0) out vec4 Result;
void main() {
    ivec2 here = ivec2(gl_FragCoord.xy), last = textureSize(Source, 0) - 1;
    vec4 own = texelFetch(Source, here, 0);
    float high = TargetSize.y, most = .02 * high, nearSum = 0.;
    // Nobody takes what is sharp from here: it becomes what lies behind it, or `Smooth` would draw it a halo.
    bool isSharp = abs(own.a) * high < .5;
    float weight = isSharp ? .002 : 1.;
    vec3 sum = own.rgb * weight;
    float turn = float((here.x * 5 + here.y * 11) & 15) * .3927;    // each of 16 neighbours looks elsewhere; `Smooth` joins them
    vec2 x = vec2(cos(turn), sin(turn)) * most, y = vec2(-x.y, x.x);
    for (int i = 0; i < Looks; ++i) {
        vec3 look = Look(i);
        ivec2 there = here + ivec2(floor(x * look.x + y * look.y + .5));
        vec4 other = texelFetch(Source, clamp(there, ivec2(0), last), 0);
        // Only a spot that reaches here counts; what lies behind a sharp thing does not run over it.
        float spot = other.a > own.a ? min(abs(other.a), abs(own.a)) : abs(other.a);
        float share = clamp(spot * high - look.z * most + 1., 0., 1.);
        nearSum += other.a < 0. ? share : 0.;
        if (isSharp && other.a > 0.) share = .05 * clamp(other.a * high, 0., 1.);
        sum += other.rgb * share;
        weight += share;
    }
    Result = vec4(sum / weight, clamp(nearSum * 2. / float(Looks), 0., 1.));
}

#pass Smooth
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    Result = vec4(0);                                               // 4 x 4 of them, half a pixel aside
    for (int i = 0; i < 4; ++i) Result += .25 * texture(Source, Share + (vec2(i & 1, i >> 1) * 2. - 1.5) / TargetSize.xy);
}

#pass Mix
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec4 sharp = texelFetch(Source, ivec2(gl_FragCoord.xy), 0), soft = texture(Spots, Share + .5 / vec2(textureSize(Spots, 0)));
    float blurred = clamp(abs(SpotAt(Share)) * TargetSize.y - .5, 0., 1.);
    Result = vec4(mix(sharp.rgb, soft.rgb, max(blurred, soft.a)), sharp.a);
}
