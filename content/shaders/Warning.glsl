// Where something will come down: its shadow grows, and a ring closes on it. When the ring meets the rim, it is there.
#include "Mesh.glsl"
#queue Transparent -40
#state blend premultiplied cull none depth test
#property vec4 Tint = 0.54 0.28 1 1
#property vec4 Comes = 0 1 0 0                  // share of the time that is over; opacity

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
    float r = length(At), way = Comes.x, soft = fwidth(r) * 1.2;
    float shadow = (1. - smoothstep(mix(.2, .92, way * way), mix(.7, 1., way), r)) * mix(.25, .72, way);
    float rim = 1. - smoothstep(.035, .035 + soft, abs(r - .96));
    float closing = 1. - smoothstep(.05, .05 + soft, abs(r - mix(2.4, .96, way)));
    float lit = (rim * .8 + closing * smoothstep(0., .15, way)) * Comes.y;
    float alpha = max(shadow, lit) * Comes.y;
    Result = vec4(Tint.rgb * Tint.rgb * lit * (2.2 + 2. * way), alpha);
}
