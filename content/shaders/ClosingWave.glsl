// A wave that stands still like glass. The sky shines through where it is thin. Who flies through it leaves a hole.
#include "City.glsl"
#queue Transparent
#state blend premultiplied cull none depth test
#property vec4 Hole = 0                         // where somebody went through, and how wide it is
#property float Open = 0                        // 1 while its halves stand apart: light runs along their edges

#vertex
out vec3 Place;
out vec3 Normal;
out vec2 On;
void main() {
    Place = ToWorld(Position);
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    On = Uv;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec3 Normal;
in vec2 On;                                     // metres across, share of its height
layout(location = 0) out vec4 Result;
const vec3 Deep = vec3(.012, .20, .30), Thin = vec3(.16, .88, .84);

float Grain(vec2 p) {
    vec2 cell = floor(p), at = fract(p);
    at = at * at * (3. - 2. * at);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), at.x), mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), at.x), at.y);
}

void main() {
    float broad = Grain(vec2(On.x * .35, On.y * 2.5)), fine = .6 * Grain(vec2(On.x * 1.3, On.y * 9.)) + .4 * Grain(vec2(On.x * 3.7, On.y * 23.));
    float fromHole = distance(Place, Hole.xyz) - Hole.w * (.75 + .5 * fine);
    if (Hole.w > 0. && fromHole < 0.) discard;

    vec3 way = Place - Eye.xyz;
    float distance = length(way);
    way /= distance;
    vec3 normal = normalize(Normal + vec3(broad - .5, (fine - .5) * .4, fine - .5) * .7);
    normal *= -sign(dot(normal, way));
    float edge = 1. + dot(normal, way), high = On.y * On.y;
    vec3 mirrored = reflect(way, normal);
    vec3 horizon = SkyColor(normalize(vec3(way.x, .05, way.z))) + AmbientSky.rgb * .4;
    vec3 color = Deep * (SunColor.rgb * .3 + AmbientSky.rgb) + Thin * horizon * (.22 + .9 * high) * (.65 + .7 * broad);
    color = mix(color, SkyColor(normalize(vec3(mirrored.x, abs(mirrored.y) + .03, mirrored.z))), .05 + .6 * edge * edge * edge);

    float crest = smoothstep(.72, .92, On.y + .3 * (fine - .5)), veins = smoothstep(.60, .74, fine) * (.25 + .5 * On.y);
    float rim = Hole.w > 0. ? smoothstep(1.2, 0., fromHole) : 0., side = Open * smoothstep(.9, .1, abs(On.x));
    float foam = max(max(crest, veins * .6), max(rim, side * .8));
    color = mix(color, (SunColor.rgb * .45 + AmbientSky.rgb * .7 + horizon * .75), foam);
    float opacity = max(mix(.9, .6, high), foam * .95);
    Result = vec4(Fogged(color, way, distance) * opacity, opacity);
}
