// The city on its map: colours as they are, without any light. What lies below the sea is sea. Where the police look for
// the hero the ground is golden, up to a line.
#include "Mesh.glsl"
#property vec4 CircleParams = 0 0 0 0           // x, z, radius in metres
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
    const vec3 Sea = vec3(.051, .063, .106), Gold = vec3(1, .761, .239);
    vec3 color = Ink.a < -3. ? Sea : Ink.rgb;
    if (CircleParams.z > 0.) {
        float outside = distance(Place, CircleParams.xy) - CircleParams.z, pixel = fwidth(outside);
        float line = clamp(2.2 - abs(outside) / pixel, 0., 1.), inside = clamp(.5 - outside / pixel, 0., 1.);
        color = mix(color, Gold, max(line, .2 * inside));
    }
    Result = vec4(ToLight(color), 1);
}
