// Looks around each place for things that rise above its surface. Half the size is enough: the result is soft anyway.
#property texture Source = white
#property float Strength = 0.7
#property float Radius = 1.2                    // metres

#pass Find
#include "Screen.glsl"
layout(location = 0) out vec4 Result;           // light that arrives; metres ahead
vec3 PlaceAt(vec2 share) {
    ivec2 size = textureSize(SceneDepth, 0), pixel = clamp(ivec2(share * vec2(size)), ivec2(0), size - 1);
    return PlaceOf((vec2(pixel) + .5) / vec2(size), max(texelFetch(SceneDepth, pixel, 0).x, 1e-6)) - Eye.xyz;
}
void main() {
    vec3 place = PlaceAt(Share);
    float ahead = dot(place, Ahead.xyz);
    Result = vec4(1, ahead, 0, 1);
    if (ahead > 150.) return;                   // nobody sees it there
    vec2 pixel = 1. / vec2(textureSize(SceneDepth, 0));
    vec3 right = PlaceAt(Share + vec2(pixel.x, 0)) - place, left = place - PlaceAt(Share - vec2(pixel.x, 0)),
         upper = PlaceAt(Share + vec2(0, pixel.y)) - place, lower = place - PlaceAt(Share - vec2(0, pixel.y));
    vec3 normal = normalize(cross(dot(upper, upper) < dot(lower, lower) ? upper : lower,
                                  dot(right, right) < dot(left, left) ? right : left));
    if (dot(normal, place) > 0.) normal = -normal;

    // A ball of that radius, as a share of the picture; never so large that the reads lie far apart.
    vec2 reach = min(Radius / ahead, .12) * vec2(TargetSize.y / TargetSize.x, 1);
    float turn = Hash(gl_FragCoord.xy) * 6.2832, hidden = 0.;
    for (int i = 0; i < 8; ++i) {
        float angle = float(i) * 2.39996 + turn;
        vec3 way = PlaceAt(Share + vec2(cos(angle), sin(angle)) * reach * sqrt((float(i) + .5) / 8.)) - place;
        float apart = dot(way, way);
        hidden += max(dot(way, normal) - .02 - .002 * ahead, 0.) * inversesqrt(apart + 1e-4) *
                  max(1. - apart / (Radius * Radius), 0.);
    }
    Result.x = clamp(1. - hidden * Strength * .5, 0., 1.);
}

#pass Over
#state blend multiply
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    float ahead = DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x), sum = 1e-4, weight = 1e-4;
    vec2 pixel = 1. / vec2(textureSize(Source, 0));
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec2 shade = texture(Source, Share + vec2(x, y) * pixel * 1.5).xy;
            float near = max(1. - abs(shade.y - ahead) / (.05 * ahead + .1), 0.);       // not across edges
            sum += shade.x * near;
            weight += near;
        }
    Result = vec4(vec3(sum / weight), 1);
}
