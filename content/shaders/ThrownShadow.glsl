// What somebody throws onto a wall, as large as the lamp makes it. It lies in front of the wall, as dark as it is there
// without that lamp.
#property vec4 From = 0                         // where the lamp is
#property vec4 Wall = 0                         // its normal, and how far it is from the origin
#property color Shade = 0.02 0.016 0.045
#state cull none
#include "Mesh.glsl"

#vertex
void main() {
    vec3 way = ToWorld(Position) - From.xyz;
    float along = (Wall.w - dot(Wall.xyz, From.xyz)) / min(dot(Wall.xyz, way), -1e-3);
    gl_Position = ToClip * vec4(From.xyz + way * along, 1);
}

#fragment
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Shade.rgb, 1); }
