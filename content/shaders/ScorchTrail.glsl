// What a beam burns into a surface: a black strip with an ember in its middle. See game/hero/laser/ScorchTrail.h.
#include "Mesh.glsl"
#queue Transparent -50
#state blend premultiplied cull none depth test

#vertex
out vec4 Heat;                                  // its glow; how black it is
out vec2 At;                                    // metres along; 0..1 across
void main() {
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
    Heat = VertexColor();
    At = Uv;
}

#fragment
in vec4 Heat;
in vec2 At;
layout(location = 0) out vec4 Result;
void main() {
    float off = abs(At.y - .5) * 2., ragged = .16 * Hash(floor(vec2(At.x * 17., At.y * 3.)));
    float black = Heat.a * smoothstep(1., .55, off + ragged);
    float ember = smoothstep(.55, .05, off + ragged);
    Result = vec4(ToLight(Heat.rgb) * (7. * ember * ember) + vec3(.012, .010, .009) * black, black * .92);
}
