// In front of every shader that paints a disc flat on the ground. It fills `Result` at the point At, which is 1 away from
// the middle at the rim.
#include "Mesh.glsl"
#state blend premultiplied cull none depth test

#vertex
out vec2 At;
void main() {
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
    At = Position.xz;
}

#fragment
in vec2 At;
layout(location = 0) out vec4 Result;
