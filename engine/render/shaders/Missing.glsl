// Stands in for a shader that is missing or faulty: stripes that nobody overlooks.
#include "Mesh.glsl"
#vertex
void main() { gl_Position = ToClip * vec4(ToWorld(Position), 1); }
#fragment
layout(location = 0) out vec4 Result;
void main() { Result = vec4(vec3(step(.5, fract((gl_FragCoord.x + gl_FragCoord.y) / 16.))), 1); }
