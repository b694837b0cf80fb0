// Heaps of two colours: what looks to the sun, and the rest.
#include "City.glsl"
#queue Opaque +20
#vertex
out vec4 Place;                                 // in the world; height within the cloud
out vec3 Normal;
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Normal = normal.xyz;
    gl_Position = ToClip * vec4(Place.xyz, 1);
}
#fragment
in vec4 Place;
in vec3 Normal;
layout(location = 0) out vec4 Result;
void main() {
    vec3 way = Place.xyz - Eye.xyz;
    float distance = length(way);
    way /= distance;
    float lit = smoothstep(.25, .85, (dot(Normal, SunDirection.xyz) * .5 + .5) * .75 + Place.w * .45);
    vec3 shade = AmbientSky.rgb * .75 + FogColorStart.rgb * .45, bright = SunColor.rgb * .72 + AmbientSky.rgb * .5;
    float haze = min(.20 + .45 * exp(-max(Place.y - 300., 0.) * .0012) + RainDarkening, .97);
    haze = max(haze, FogThickness(way, distance));
    Result = vec4(mix(mix(shade, bright, lit), FogColor(way, 1.), haze), 1);
}
