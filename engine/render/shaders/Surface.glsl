// Ordinary things: a colour, a picture, the colours of the vertices, light and fog.
#property color Tint = 1
#property texture Picture = white
#property float Glow = 0                        // light of its own, as a share of its colour
#property float Opacity = 1
#keywords SHINY
#property cube Reflection = grey                // what is around, from `Environment` unless the material has its own
#property float Shine = 0.1                     // how much it mirrors when one looks straight at it
#include "Mesh.glsl"
#include "Light.glsl"
#include "Fog.glsl"

#vertex
out vec4 Place;                                 // in the world; openness
out vec3 Normal;
out vec4 Paint;
out vec2 PictureAt;
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Paint = VertexColor();
    PictureAt = Uv;
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
in vec3 Normal;
in vec4 Paint;
in vec2 PictureAt;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = normalize(gl_FrontFacing ? Normal : -Normal);
    vec4 color = texture(Picture, PictureAt) * Paint;
    color = vec4(ToLight(color.rgb) * Tint.rgb, color.a * Tint.a * Opacity);
    vec3 light = SunColor.rgb * (max(dot(normal, SunDirection.xyz), 0.) * SunReaches(Place.xyz, normal)) + Ambient(normal) * Place.w;
    vec3 seen = color.rgb * (light + Glow);
#ifdef SHINY
    vec3 way = normalize(Place.xyz - Eye.xyz);
    float grazing = 1. - abs(dot(way, normal)), mirrors = mix(Shine, 1., grazing * grazing * grazing * grazing);
    seen = mix(seen, texture(Reflection, reflect(way, normal)).rgb, mirrors);
#endif
    Result = vec4(Fogged(seen, Place.xyz), color.a);
}
