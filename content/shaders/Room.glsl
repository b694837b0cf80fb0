// A room behind a hole: lit by its lamps, by the sky that comes in through the holes, and by the sun falling in. No root
// and no angle: it may fill the picture. See content/destruction/Rooms.h.
#include "City.glsl"
#include "shared/Broken.glsl"
#keywords EDGE                                  // of a hole, not moving
#instanced color Wall = 1
#property vec4 Lamps = 1 .93 .8 1
#property float HoleCount = 0                   // of its walls that are open: 1 is the entrance, 2 also the end
#property float HalfLength = 4                  // metres; it is 8 wide
#property float DirectionalColorInfluence = 1   // of the sun
#property float Color = .2                      // more at night: its lamps count for more

#vertex
out vec4 Place;                                 // in the room; openness
out vec2 Bay;
out vec3 InWorld;
flat out uvec4 Look;                            // normal, colour, details
flat out vec3 Sun;                              // as seen from the room
flat out float Shines;                          // what was torn off has no current any more
/// Shop windows lie deeper than the walls of a room. Seen from the street, it stays behind them.
vec3 BehindShops(vec3 place) {
    const float Glass = 3.25, Front = 4.;       // metres from its middle
    vec3 side = normalize(vec3(PlaceX.x, PlaceY.x, PlaceZ.x));
    float eye = dot(Eye.xyz - Origin(), side);
    side *= sign(eye);
    return abs(eye) < Front ? place : place - side * max(dot(place - Origin(), side) - Glass, 0.);
}

void main() {
    vec4 normal = NormalAndOpenness();
    vec3 position = Position;
#ifndef EDGE
    vec3 middle = MoveWithCell(position, normal.xyz);
    Shines = 1. - smoothstep(.3, 1.2, distance(position, Position));
    InWorld = ToWorld(position);
    if ((DetailBytes.y >> 16) > 0u) InWorld = ClearOfEye(InWorld, ToWorld(middle));
#else
    InWorld = ToWorld(position);
    Shines = 1.;
#endif
    Place = vec4(position, normal.w);
    Bay = Uv;
    vec4 own = VertexColor();
    own.rgb *= own.a < .25 ? vec3(1) : unpackUnorm4x8(Wall).rgb;
    Look = uvec4(packSnorm4x8(vec4(normal.xyz, 0)), packUnorm4x8(own), DetailBytes);
    Sun = vec3(PlaceX.x * SunDirection.x + PlaceY.x * SunDirection.y + PlaceZ.x * SunDirection.z,
               PlaceX.y * SunDirection.x + PlaceY.y * SunDirection.y + PlaceZ.y * SunDirection.z,
               PlaceX.z * SunDirection.x + PlaceY.z * SunDirection.y + PlaceZ.z * SunDirection.z);
    gl_Position = ToClip * vec4(BehindShops(InWorld), 1);
}

#fragment
in vec4 Place;
in vec2 Bay;
in vec3 InWorld;
flat in uvec4 Look;
flat in vec3 Sun;
flat in float Shines;
layout(location = 0) out vec4 Result;

/// The ragged outline of a hole, without an angle: below 0 is open.
float Ragged(vec2 p) {
    vec2 a = abs(p), jag = abs(fract(vec2(p.x * .7 + p.y * 1.1, p.x * 1.2 - p.y * .6)) - .5);
    return max(a.x * .92 + a.y * .38, a.x * .38 + a.y * .92) - 2.25 - .9 * jag.x - .7 * jag.y;
}

void main() {
    vec3 p = Place.xyz, n = unpackSnorm4x8(Look.x).xyz;
    vec2 ends = vec2(p.z + HalfLength, HalfLength - p.z), Gaps = step(vec2(.5, 1.5), vec2(HoleCount));
    vec3 way = InWorld - Eye.xyz;
#ifdef EDGE
    bool isAroundHole = true;
#else
    bool isAroundHole = abs(n.z) > .9 && (ends.x < 1. ? Gaps.x > .5 : ends.y < 1. ? Gaps.y > .5 : false);
    if (isAroundHole && dot(p.xy, p.xy) < 10.2) discard;
#endif
    float distance = isAroundHole ? length(way) : 1.;
    if ((isAroundHole ? Hides(way / distance, distance) : IsOpen(way, 1.)) > Grain()) discard;
    vec3 own = ToLight(unpackUnorm4x8(Look.y).rgb);
    vec4 window = unpackUnorm4x8(Look.z), more = unpackUnorm4x8(Look.w);

    // Rows of small things: books, bottles, tiles, lights.
    vec2 blur = max(Covered(Bay), vec2(1e-3));
    float chance = Hash(floor(Bay) + 3.), isTile = step(.95, window.x), isRow = step(.01, window.x);
    float height = window.y * mix(.7 + .3 * Hash(floor(Bay) + 11.), 1., isTile);  // no two books are alike
    float thing = Stripes(Bay.x, window.x, blur.x) * Stripes(Bay.y, height, blur.y);
    vec3 many = chance < .2 ? vec3(.64, .05, .03) : chance < .4 ? vec3(.03, .18, .25) : chance < .55 ? vec3(.85, .44, .04) :
                chance < .75 ? vec3(.81, .71, .49) : vec3(.07, .12, .31);
    many = mix(many, own, .38);                 // from afar a shelf is one thing
    vec3 c = mix(own, mix(own * .62, mix(many, own * (.9 + .16 * chance), isTile), thing), isRow);
    float glow = more.y * Shines * mix(1., thing * step(.45, chance) * (1. - isTile), isRow);

    // Corners are darker; two rows of lamps; light from both holes.
    vec3 k = max(1. - .7 * max(vec3(3.9 - abs(p.x), min(p.y + 3.4, 3.3 - p.y), min(ends.x, ends.y) - .5), 0.), 0.);
    k = 1. - .38 * k * k;
    float open = k.x * k.y * k.z * Place.w;
    vec4 d = vec4(2.1 - p.x, -2.1 - p.x, 2.5 - p.y, 0.);
    vec2 q = d.xy * d.xy + d.z * d.z + 2.5, lamps = max(n.x * d.xy + n.y * d.z + .35 * q * .3, 0.) / q;
    vec2 z = vec2(.2 - HalfLength, HalfLength - .2) - p.z, away = z * z + dot(p.xy, p.xy) + 4.;
    vec2 day = Gaps.xy * max(n.z * z - dot(n.xy, p.xy) + 2., 0.) / away;

    // The sun in the shape of the hole. Whether it shines there is asked outside, since the wall still throws its shadow.
    float t = ((Sun.z < 0. ? -HalfLength : HalfLength) - p.z) / Sun.z;
    float falls = step(Ragged((p + Sun * t).xy), 0.) * (Sun.z < 0. ? Gaps.x : Gaps.y) * max(dot(n, Sun), 0.);
    vec3 light = Lamps.rgb * ((.34 + .9 * (lamps.x + lamps.y)) * (.6 + 2. * Color) * open) +
                 (AmbientSky.rgb + FogColorStart.rgb * .6) * ((day.x + day.y) * 2.4 * open) +
                 SunColor.rgb * (DirectionalColorInfluence * falls * SunReaches(InWorld + SunDirection.xyz * (t + .8), vec3(0)));
    Result = vec4(c * light + c * glow * 2.6, 1);
}
