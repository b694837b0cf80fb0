// A smooth floor that mirrors the room around it: see game/sky/reflections/ReflectionBox.h.
#include "Mesh.glsl"
#include "Light.glsl"
#property cube Reflection = grey
#property vec4 RoomMin = -10 0 -10
#property vec4 RoomMax = 10 6 10
#property vec4 RoomMiddle = 0 1.6 0             // where its picture was taken

#vertex
out vec4 Place;
out vec3 Normal, Paint;
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Paint = VertexColor().rgb;
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
in vec3 Normal, Paint;
layout(location = 0) out vec4 Result;
void main() {
    vec3 n = normalize(Normal), way = normalize(Place.xyz - Eye.xyz), ray = reflect(way, n);
    // Where the mirrored ray meets the walls, as seen from where the picture was taken.
    vec3 toWalls = max((RoomMax.xyz - Place.xyz) / ray, (RoomMin.xyz - Place.xyz) / ray);
    vec3 seen = Place.xyz + ray * min(min(toWalls.x, toWalls.y), toWalls.z) - RoomMiddle.xyz;
    float grazing = 1. + dot(way, n);
    vec3 light = SunColor.rgb * (max(dot(n, SunDirection.xyz), 0.) * SunReaches(Place.xyz, n)) + Ambient(n) * Place.w;
    Result = vec4(mix(ToLight(Paint) * light, texture(Reflection, seen).rgb, .12 + .7 * grazing * grazing * grazing), 1);
}
