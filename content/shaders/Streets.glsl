// The ground between the houses, painted by formula: lanes, cycle tracks, parking, kerbs, pavements, and what lies within.
#include "City.glsl"
#queue Opaque +10

#vertex
out vec3 Place;
flat out uvec2 Look;
void main() {
    Place = ToWorld(Position);
    Look = uvec2(ColorBytes, DetailBytes.y);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
flat in uvec2 Look;
layout(location = 0) out vec4 Result;

const vec2 SquareMiddle = vec2(75, -75);
const vec3 Asphalt = vec3(.46, .46, .49), Parking = vec3(.52, .51, .53), Track = vec3(.25, .60, .60), Yellow = vec3(.96, .76, .26);

/// Lanes from the middle outward; `u.x` across, `u.y` along. `toCrossing` is the distance from the next avenue's middle.
vec3 Road(vec2 u, vec2 blur, float toCrossing, float side) {
    float x = abs(u.x), wide = max(blur.x, blur.y), isOpen = clamp((toCrossing - 15.) / wide + .5, 0., 1.);
    vec3 c = mix(Asphalt, Track, Band(x, 4.3, 5.5, blur.x) * isOpen * .85);
    c = mix(c, Parking, Band(x, 5.6, 8., blur.x) * isOpen);
    float lines = Band(x, 5.5, 5.64, blur.x) + Band(x, 5.6, 8., blur.x) * (1. - Stripes(u.y / 8., .98, blur.y / 8.));
    c = mix(c, vec3(.92), lines * isOpen);
    c = mix(c, Yellow, Band(x, .08, .24, blur.x) * isOpen);
    float zebra = Band(toCrossing, 10.2, 13.8, wide) * Stripes(u.x / 1.2, .55, blur.x / 1.2) * clamp((7.4 - x) / blur.x + .5, 0., 1.);
    float stop = Band(toCrossing, 14.6, 15.1, wide) * clamp((4.2 - x) / blur.x + .5, 0., 1.) * step(0., u.x * sign(u.y) * side);
    return mix(c, vec3(.93), max(zebra, stop));
}

void main() {
    vec4 look = unpackUnorm4x8(Look.x);
    float kind = unpackUnorm4x8(Look.y).x;                              // 0 paving, 0.5 lawn, 1 the square
    vec2 p = Place.xz, blur = max(fwidth(p), vec2(.01));
    float wide = max(blur.x, blur.y);
    vec4 ground = GroundAt(p);

    // Within: slabs, tufts of grass, or the rings of the square.
    float slabs = Stripes(p.x / 4., .96, blur.x / 4.) * Stripes(p.y / 4., .96, blur.y / 4.);
    float isLawn = step(.3, kind) * step(kind, .7), tuft = Hash(floor(p / 6.)) * clamp(1.4 - wide * .25, 0., 1.);
    vec3 color = look.rgb * mix(mix(.90, 1., slabs), .95 + .10 * tuft, isLawn);
    float radius = length(p - SquareMiddle);
    color = mix(color, vec3(.80, .52, .42), step(.7, kind) * Stripes(radius / 9., .30, wide / 9.) * .75);

    // Avenues run along the borders of the chunks.
    vec2 q = mod(p + 75., 150.) - 75., away = abs(q);
    bool alongZ = away.x < away.y;
    float toStreet = min(away.x, away.y), toCrossing = max(away.x, away.y);
    vec2 u = alongZ ? q : q.yx, uBlur = alongZ ? blur : blur.yx;
    vec3 pavement = vec3(.80, .77, .72) * mix(.93, 1., Stripes(u.y / 2., .95, uBlur.y / 2.));
    color = mix(color, pavement, clamp((12. - toStreet) / wide + .5, 0., 1.));
    color = mix(color, vec3(.93, .91, .87), Band(toStreet, 8., 8.4, wide) * .9);
    color = mix(color, Road(u, uBlur, toCrossing, alongZ ? 1. : -1.), clamp((8. - toStreet) / wide + .5, 0., 1.));

    float distance = distance(Place, Eye.xyz);
    color = mix(color, vec3(.26, .44, .16), ground.w * clamp((distance - 420.) / 200., 0., 1.));           // far trees are paint
    vec3 light = SunColor.rgb * (SunDirection.y * SunAt(Place, vec3(0, 1, 0)) + .05) + AmbientSky.rgb * (1.1 * Openness(ground.x, 0.)) +
                 LampLight.rgb * (ground.y * ground.y * (1. + distance * .0012));
    Result = vec4(Fogged(ToLight(color) * light, Place), 1);
}
