// Round flakes that turn to the camera.
#include "City.glsl"
#queue Transparent +20
#state blend alpha depth test cull none
#property float Share = 1                       // less where it begins

#vertex
out vec2 Side;
flat out vec4 Color;
void main() {
    vec3 middle = Origin(), way = middle - Eye.xyz;
    float distance = length(way);
    vec3 right = normalize(cross(vec3(0, 1, 0), way)), up = cross(way, right) / distance;
    Side = Position.xy * 2.;
    vec3 light = AmbientSky.rgb * 1.1 + FogColorStart.rgb * .35 + SunColor.rgb * .4 + LampLight.rgb * (.2 * exp(-.1 * max(middle.y, 0.)));
    Color = vec4(light, .95 * Share * smoothstep(.3, 1.5, distance));
    gl_Position = ToClip * vec4(middle + (right * Position.x + up * Position.y) * PlaceX.x, 1);
}

#fragment
in vec2 Side;
flat in vec4 Color;
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Color.rgb, Color.a * smoothstep(1., .35, dot(Side, Side))); }
