// One light in the sky, as large from wherever one sees it.
#queue Haze +11
#state blend add cull none depth test
#property vec4 Tint = 1                         // its light
#property float Size = .02                      // of the picture's height
#include "Mesh.glsl"

#vertex
out vec2 Side;
void main() {
    Side = sign(Position.xy);
    gl_Position = ToClip * vec4(Origin(), 1);
    gl_Position.xy += Side * Size * gl_Position.w * vec2(TargetSize.y / TargetSize.x, 1);
    gl_Position.z = max(gl_Position.z, 1e-6 * gl_Position.w);   // no sky is too far for it
}

#fragment
in vec2 Side;
layout(location = 0) out vec4 Result;
void main() {
    float fade = max(1. - length(Side), 0.);
    vec2 a = abs(Side);
    float rays = fade * fade * (.016 / (a.x + .016) + .016 / (a.y + .016)), core = smoothstep(.86, .95, fade);
    Result = vec4(Tint.rgb * (rays * .8 + fade * fade * fade * .35) + mix(Tint.rgb, vec3(1), .6) * core * 2., 0);
}
