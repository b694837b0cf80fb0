// The soft dark spot under somebody's feet: it ties him to the ground in any light.
#include "Mesh.glsl"
#queue Transparent -60
#state blend premultiplied cull none depth test
#property float Dark = .5

#vertex
out vec2 At;                                    // 1 at the rim
void main() {
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
    At = Position.xz;
}

#fragment
in vec2 At;
layout(location = 0) out vec4 Result;
void main() {
    float inside = clamp(1. - dot(At, At), 0., 1.);
    Result = vec4(0, 0, 0, Dark * inside * inside);
}
