// Streaks along the wind. They shine a little: drops gather light from all around.
#include "City.glsl"
#queue Transparent +20
#state blend alpha depth test cull none
#property vec4 Wind = 0 -15 0
#property float HeightFade = 1

#vertex
out float Across;
flat out vec4 Color;
void main() {
    vec3 middle = Origin(), way = middle - Eye.xyz;
    float distance = length(way), size = PlaceX.x;
    vec3 along = normalize(Wind.xyz), side = normalize(cross(along, way));
    float width = max(size * .35, distance * 1.9 * TargetSize.w);               // never thinner than a pixel and a half
    vec3 place = middle + along * (Position.y * size * 32.) + side * (Position.x * width);
    Across = Position.x * 2.;
    vec3 light = AmbientSky.rgb * .9 + FogColorStart.rgb * .8 + SunColor.rgb * .12 + LampLight.rgb * (.10 * exp(-.1 * max(middle.y, 0.)));
    Color = vec4(light, .42 * HeightFade * min(size * .35 / width, 1.) * smoothstep(.4, 2., distance));
    gl_Position = ToClip * vec4(place, 1);
}

#fragment
in float Across;
flat in vec4 Color;
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Color.rgb, Color.a * (1. - abs(Across))); }
