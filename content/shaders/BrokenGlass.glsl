// A window that somebody was thrown at: a hole, and a star of cracks around it. See content/effects/GroundCrack.cpp.
#include "shared/GroundCrack.glsl"
#queue Transparent -50
#state blend premultiplied cull none depth test

#vertex
out vec3 Place;
out vec2 At;                                    // metres from the middle
flat out vec3 Out;
flat out float Seed;
void main() {
    Place = ToWorld(Position);
    At = Position.xz;
    Out = normalize(ToWorld(vec3(0, 1, 0)) - ToWorld(vec3(0)));
    Seed = floor(dot(Origin(), vec3(3.1, 5.3, 7.7)));
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec2 At;
flat in vec3 Out;
flat in float Seed;
layout(location = 0) out vec4 Result;

const float Rays = 13., Turn = 6.2832 / Rays;

float Chance(float ray, float of) { return Hash(vec2(mod(ray, Rays) + 17. * of, Seed)); }
float RayAt(float ray) { return ray + .7 * (Chance(ray, 0.) - .5); }
float LengthOf(float ray) { return .6 + 1.3 * Chance(ray, 1.); }
/// 1 on a line of that width, never thinner than a pixel; `off` in metres.
float Line(float off, float width, float pixel) {
    return clamp((width - abs(off)) / pixel + .5, 0., 1.) * min(1., 2. * width / pixel);
}

void main() {
    if (IsSeenThrough(Place)) discard;
    float pixel = length(Place - Eye.xyz) * .0015, away = length(At), angle = (atan(At.y, At.x) / 6.2832 + .5) * Rays;
    float ray = floor(angle);
    ray += angle < RayAt(ray) ? -1. : angle >= RayAt(ray + 1.) ? 1. : 0.;
    float left = angle - RayAt(ray), right = RayAt(ray + 1.) - angle, leftEnd = LengthOf(ray), rightEnd = LengthOf(ray + 1.);

    // Between two rays the pieces have straight edges, and lean.
    float off = .5 * (left - right), across = away * (cos(off * Turn) + off * .5 * (Chance(ray, 2.) - .5));
    float hole = .2 + .3 * Chance(ray, 3.), second = hole + .16 + .25 * Chance(ray, 4.);
    float third = second + .25 + .3 * Chance(ray, 5.);
    float shortest = min(leftEnd, rightEnd);

    float cracks = Line(away * sin(left * Turn), .011 * (1. - away / leftEnd), pixel) * step(away, leftEnd);
    cracks = max(cracks, Line(away * sin(right * Turn), .011 * (1. - away / rightEnd), pixel) * step(away, rightEnd));
    cracks = max(cracks, Line(across - second, .007, pixel) * step(away, shortest));
    cracks = max(cracks, Line(across - third, .005, pixel) * step(away, shortest));
    float open = clamp((hole - across) / pixel + .5, 0., 1.), rim = Line(across - hole - .012, .014, pixel);
    float piece = Chance(ray, 6. + step(second, across) + step(third, across));
    float white = max(max(cracks * .85, rim), .3 * piece * piece * step(across, min(third, shortest)));
    white *= 1. - open;

    float behind = DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x) - dot(Place - Eye.xyz, Ahead.xyz);
    float stays = Growth.z * step(away, Growth.x / max(Growth.z, .01)) * step(behind, .3);
    vec3 light = SunColor.rgb * (max(dot(Out, SunDirection.xyz), 0.) * SunAt(Place, Out) + .05) +
                 ShadeLight(Out, Openness(GroundAt(Place.xz).x, Place.y)) + LampsAt(GroundAt(Place.xz).y, Place.y);
    vec3 glass = Fogged(vec3(.75, .85, .88) * light, Place);
    float dark = open * .85;
    Result = vec4(glass * white + vec3(.012, .010, .009) * dark, max(white, dark)) * stays;
}
