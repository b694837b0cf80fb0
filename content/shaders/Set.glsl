// Walls and things of a film set, made of solids. Finishes: content/modelling/Ink.h.
#property float Power = 1                       // of what glows
#property float Opacity = 1
#property vec4 Around = 0                       // light from everywhere: white rooms
#include "Mesh.glsl"
#include "Light.glsl"
#include "Fog.glsl"
#include "shared/Lamps.glsl"

#vertex
out vec4 Place;                                 // in the world; openness
flat out uvec3 Look;                            // normal, colour, finish
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Look = uvec3(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), packUnorm4x8(vec4(VertexColor().rgb, 1)), DetailBytes.x & 255u);
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in uvec3 Look;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = unpackSnorm4x8(Look.x).xyz, albedo = ToLight(unpackUnorm4x8(Look.y).rgb), toEye = normalize(Eye.xyz - Place.xyz);
    bool isCoat = Look.z == 1u || Look.z == 4u;
    Lit lit = EvenlyLitByLamps(Place.xyz, normal, toEye, isCoat ? 60. : 8.);
    float edge = 1. - max(dot(normal, toEye), 0.);
    vec3 color = albedo * (lit.Diffuse + Ambient(normal) + Around.rgb * (.8 + .2 * normal.y)) * (.4 + .6 * Place.w) + lit.Shine * (isCoat ? .12 + .6 * edge * edge * edge : .015);
    if (Look.z == 9u) color = albedo * Power;
    Result = vec4(Fogged(color, Place.xyz) + LightInAir(Place.xyz), Opacity);
}
