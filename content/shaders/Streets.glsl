// The ground between the houses, painted by formula: lanes, cycle tracks, parking, kerbs, pavements, and what lies within.
#include "City.glsl"
#queue Opaque +10
#keywords WET
#property vec4 Puddles = 0.7 0.2 0.01           // strength, what is mirrored from straight above, pictures per metre
#property texture MiscMap = grey                // where puddles lie
#property texture Waves = grey
#property float TreesEnd = 430                  // metres; beyond them they are paint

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
#include "shared/StreetPaint.glsl"

#ifdef WET
/// How a puddle leans where a drop has just fallen into it: a ring runs outward from there.
vec2 Rings(vec2 p) {
    vec2 cell = floor(p);
    float age = Time * 1.4 + Hash(cell), number = floor(age);
    age -= number;
    vec2 off = p - cell - .3 - .4 * vec2(Hash(cell + number), Hash(cell.yx - number));
    float away = length(off), ring = (away - age * .28) * 11.;
    return off / max(away, .01) * (sin(ring * 3.) * max(1. - abs(ring), 0.) * (1. - age * age));
}

/// Rain darkens the street and lays a shine on it: of the sky, and long soft streaks of the lit fronts along the avenue. In
/// its hollows lie puddles, where all that is clearer.
vec3 Wet(vec3 color, vec4 ground, vec3 way) {
    vec2 p = Place.xz;
    float hollow = smoothstep(.53, .56, texture(MiscMap, p * Puddles.z).x), wet = min(Puddles.x * 1.43, 1.);
    vec2 ripples = texture(Waves, p * .31 + Time * vec2(.21, -.17)).xy + texture(Waves, p * .23 - Time * vec2(.16, .19)).yx - 1.;
    float near = hollow * clamp(2. - distance(Place, Eye.xyz) * .08, 0., 1.);
    vec2 lean = ripples * .025;
    if (near > 0.) lean += Rings(p * 2.) * (near * .16);
    vec3 normal = normalize(vec3(lean.x, 1, lean.y)), ray = reflect(way, normal);
    ray.y = max(ray.y, .02);
    float grazing = 1. + dot(way, normal), mirrors = mix(Puddles.y, 1., grazing * grazing * grazing);

    // Across the avenue the ray meets a front: how far away, where along the avenue, and how high.
    vec2 off = mod(p + 75., 150.) - 75.;
    bool alongZ = abs(off.x) < abs(off.y);
    vec2 turned = alongZ ? ray.xz : ray.zx;
    float far = max(16. - (alongZ ? off.x : off.y) * sign(turned.x), 3.) / max(abs(turned.x), .08);
    float front = ((alongZ ? p.y : p.x) + turned.y * far) / 9., between = fract(front);
    float lit = mix(Hash(vec2(floor(front), turned.x > 0.)), Hash(vec2(floor(front) + 1., turned.x > 0.)), between * between * (3. - 2. * between));

    float down = smoothstep(.90, .99, abs(turned.y));                                       // along the avenue one sees sky
    float open = Openness(ground.x, 0.), overRoofs = max(smoothstep(.75 - .75 * open, 1.05 - .75 * open, ray.y), down * smoothstep(.0, .12, ray.y));
    vec3 sky = mix(SkyColor(ray), FogColorStart.rgb * 1.25, min(RainDarkening * 1.33, 1.));
    vec3 walls = (AmbientEquator.rgb + SunColor.rgb * .12) * .42 + WindowLight.rgb * (LitWindows * lit * (.15 + .85 * exp(-.11 * ray.y * far)));
    vec2 lamps = GroundAt(p + ray.xz / ray.y * 6.).yx;                          // 6 m up on the mirrored way
    vec3 mirrored = mix(walls, sky, overRoofs) + LampLight.rgb * (lamps.x * lamps.x * lamps.x * .5);
    float shine = wet * mix(.3 * mirrors, .22 + .6 * mirrors, hollow * (1. - .6 * grazing * grazing));
    return color * (1. - .42 * wet) * (1. - .5 * shine) + mirrored * shine;                 // paint stays to be seen
}
#endif

void main() {
    vec4 ground = GroundAt(Place.xz);
    vec3 color = StreetPaint(Place.xz, unpackUnorm4x8(Look.x).rgb, unpackUnorm4x8(Look.y).x);
    float distance = distance(Place, Eye.xyz);
    color = mix(color, vec3(.26, .44, .16), ground.w * clamp((distance / TreesEnd - .65) / .35, 0., 1.));
    vec3 light = SunColor.rgb * (SunDirection.y * SunAt(Place, vec3(0, 1, 0))) + ShadeLight(vec3(0, 1, 0), Openness(ground.x, 0.)) * (1. - .38 * ground.w) +
                 LampLight.rgb * (ground.y * ground.y * (1. + distance * .0012));
    color = Snowed(ToLight(color), Place, 1., ground.x) * light;
#ifdef WET
    color = Wet(color, ground, normalize(Place - Eye.xyz));
#endif
    Result = vec4(Fogged(HazeBelow(color, 0.), Place), 1);
}
