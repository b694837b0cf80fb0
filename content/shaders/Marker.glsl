// A wall of light around a place that one is sent to. It fades away upward: openness says how far.
#include "City.glsl"
#queue Transparent
#state blend add depth test cull none
#property color Tint = 0.13 0.85 0.80

#vertex
out vec3 Place;
out float Strength;
void main() {
    Place = ToWorld(Position);
    Strength = NormalAndOpenness().w;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in float Strength;
layout(location = 0) out vec4 Result;
void main() {
    float rising = .75 + .25 * sin(Place.y * .35 - Time * 3.);
    Result = vec4(Tint.rgb * (Strength * Strength * rising * .8), 1);
}
