// A ring on the map that runs out from its middle, again and again.
#queue Transparent +90
#state blend premultiplied cull none depth ignore
#include "Mesh.glsl"
#property float Expansion = 10                  // metres, seen from a kilometre: signs grow with the distance, too
#property float Speed = 1                       // rings a second
#property float MapTime = 0                     // real seconds: the map goes on while the game is paused
#property vec4 SignColor = 1 .761 .239 1
#vertex
out vec3 At;                                    // -1..1; how far it has run
void main() {
    float way = fract(MapTime * Speed);
    At = vec3(Uv * 2. - 1., way);
    float size = Expansion * distance(ToWorld(vec3(0)), Eye.xyz) * .001;
    gl_Position = ToClip * vec4(ToWorld(Position * size * (.2 + .8 * way)), 1);
}
#fragment
in vec3 At;
layout(location = 0) out vec4 Result;
void main() {
    float r = length(At.xy), blur = fwidth(r);
    float ring = clamp((1. - r) / blur, 0., 1.) * clamp((r - .82) / blur, 0., 1.) * (1. - At.z);
    Result = vec4(ToLight(SignColor.rgb) * ring, ring);
}
