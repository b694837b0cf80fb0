// A sky of three colours with a sun: see game/sky/scenes/TAVRODayNightCycle.h.
#property vec4 Top = 0.1 0.3 0.7
#property vec4 Horizon = 0.5 0.6 0.7
#property vec4 Bottom = 0.3 0.3 0.3
#property vec4 SunDisc = 1
#property vec4 SunWay = 0 -1 0                  // its light goes there
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec3 direction = normalize(PlaceOf(Share, .5) - Eye.xyz);
    float up = abs(direction.y), low = 1. - up, towards = max(dot(direction, -SunWay.xyz), 0.);
    vec3 color = mix(direction.y > 0. ? Top.rgb : Bottom.rgb, Horizon.rgb, low * low * low);
    color += SunDisc.rgb * (smoothstep(.9985, .9992, towards) * 6. + pow(towards, 40.) * .35 * low);
    Result = vec4(color, 1);
}
