// The city on its map: colours as they are, without any light. What lies below the sea is sea.
#include "Mesh.glsl"
#vertex
out vec4 Ink;                                   // colour, height
void main() {
    vec3 place = ToWorld(Position);
    Ink = vec4(VertexColor().rgb, place.y);
    gl_Position = ToClip * vec4(place, 1);
}
#fragment
in vec4 Ink;
layout(location = 0) out vec4 Result;
void main() {
    const vec3 Sea = vec3(.051, .063, .106);
    Result = vec4(ToLight(Ink.a < -3. ? Sea : Ink.rgb), 1);
}
