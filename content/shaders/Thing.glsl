// Small things in the street: trees, cars, lamps, people.
#include "City.glsl"
#instanced color Wall = 1                       // the colour that each has for itself
#property float NightAlpha = 1                  // how strongly it glows

#vertex
out vec4 Place;                                 // in the world; openness
flat out uvec4 Look;                            // normal, colour, own colour, glow
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Look = uvec4(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), ColorBytes, Wall, DetailBytes.y);
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in uvec4 Look;
layout(location = 0) out vec4 Result;
void main() {
    vec3 way = Place.xyz - Eye.xyz;
    float distance = length(way);
    if (Hides(way / distance, distance) > Grain()) discard;   // crystals before him
    vec3 normal = unpackSnorm4x8(Look.x).xyz;
    vec4 own = unpackUnorm4x8(Look.y);
    vec3 albedo = ToLight(own.rgb * (own.a < .25 ? vec3(1) : unpackUnorm4x8(Look.z).rgb));
    float glow = unpackUnorm4x8(Look.w).y;
    albedo = Snowed(albedo, Place.xyz, normal.y, Place.w);
    vec2 ground = GroundAt(Place.xz).xy;
    float sun = max(dot(normal, SunDirection.xyz) * .85 + .15, 0.) * SunReaches(Place.xyz, normal) + .09;
    vec3 light = SunColor.rgb * sun + ShadeLight(normal, .35 + .65 * ground.x) * Place.w + LampsAt(ground.y, Place.y);
    light += glow * NightAlpha * (.1 + LitWindows * (glow > .5 ? 9. : 6.));
    Result = vec4(Fogged(albedo * light, Place.xyz), 1);
}
