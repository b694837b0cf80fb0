// The vertex stage of image effects and skies: one triangle over the whole target, as far away as can be.
#vertex
out vec2 Share;                                 // 0..1 over the target
void main() {
    Share = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.;
    gl_Position = vec4(Share * 2. - 1., FAR_END, 1);
}
#fragment
in vec2 Share;
