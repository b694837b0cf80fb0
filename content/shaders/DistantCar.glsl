// Cars and people too far away to be more than a picture. They go round on stretches of 300 metres, all at the speed of the green
// wave, so that they never meet: see content/traffic/Passing.h.
#include "City.glsl"
#keywords WALKS                                 // a person
#instanced color Paint = 1
#instanced vec4 Stretch = 0                     // metres along it when time began; from where to where there is a street
#property float Driven = 0                      // metres since then
#property vec4 RealTraffic = 0                  // x, z, radius: there are cars that one can touch; how far these are seen
#property vec4 Cleared = 0                      // x, z, radius: a street that somebody wants for himself

#vertex
out vec4 Place;                                 // in the world; openness
flat out uvec3 Look;                            // normal, colour, glow
void main() {
    vec4 normal = NormalAndOpenness();
    float way = mod(Stretch.x + Driven, 300.), away = distance(ToWorld(vec3(0, 0, way)).xz, RealTraffic.xy);
    float size = clamp((away - RealTraffic.z) * .08, 0., 1.) * clamp((RealTraffic.w - away) * .03, 0., 1.);
    size *= clamp((way - Stretch.y) * .1, 0., 1.) * clamp((Stretch.z - way) * .1, 0., 1.);
    size *= clamp((distance(ToWorld(vec3(0, 0, way)).xz, Cleared.xy) - Cleared.z) * .08, 0., 1.);
    uint finish = DetailBytes.x & 255u;
    vec3 color = unpackUnorm4x8(ColorBytes).rgb, at = Position;
    if (finish == 2u) color *= unpackUnorm4x8(Paint).rgb;
#ifdef WALKS
    at.z += sign(at.x) * max(.85 - at.y, 0.) * .5 * sin(way * 4.2 + Stretch.x);     // its legs swing about the hips
#endif
    Place = vec4(ToWorld(at * size + vec3(0, 0, way)), normal.w);
    Look = uvec3(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), packUnorm4x8(vec4(color, 1)), uint(finish == 5u || finish == 6u));
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in uvec3 Look;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = unpackSnorm4x8(Look.x).xyz, albedo = ToLight(unpackUnorm4x8(Look.y).rgb);
    vec2 ground = GroundAt(Place.xz).xy;
    float sun = max(dot(normal, SunDirection.xyz) * .85 + .15, 0.) * SunReaches(Place.xyz, normal) + .09;
    vec3 light = SunColor.rgb * sun + ShadeLight(normal, .35 + .65 * ground.x) * Place.w + LampsAt(ground.y, Place.y);
    light += float(Look.z) * (.2 + LitWindows * 12.);
    Result = vec4(Fogged(albedo * light, Place.xyz), 1);
}
