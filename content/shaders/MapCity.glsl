// The city on its map: colours as they are, without any light. What lies below the sea is sea. Where the police look for
// the hero, everything is red.
#include "Mesh.glsl"
#property vec4 CircleParams = 0                 // x, z and radius of the zone
#vertex
out vec4 Ink;                                   // colour, height
out vec2 Place;
void main() {
    vec3 place = ToWorld(Position);
    Ink = vec4(VertexColor().rgb, place.y);
    Place = place.xz;
    gl_Position = ToClip * vec4(place, 1);
}
#fragment
in vec4 Ink;
in vec2 Place;
layout(location = 0) out vec4 Result;
void main() {
    const vec3 Sea = vec3(.051, .063, .106), Alarm = vec3(.85, .1, .16);
    vec3 ink = Ink.a < -3. ? Sea : Ink.rgb;
    float inside = CircleParams.z - distance(Place, CircleParams.xy);
    if (inside > 0.) ink = mix(ink, Alarm, inside < 8. ? .9 : .35);
    Result = vec4(ToLight(ink), 1);
}
