// A burnt patch on whatever lies right behind it. See content/effects/Scorch.cpp.
#include "Mesh.glsl"
#queue Transparent -50
#state blend premultiplied cull none depth test
#property vec4 Burning = 0 1 0 0             // heat, and opacity
#property float Depth = .4                   // metres behind it that still belong to the surface

#vertex
out vec3 At;                                    // from the middle, 1 at the rim; metres ahead of the camera
flat out float Seed;
void main() {
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
    At = vec3(Position.xy, gl_Position.w);
    Seed = floor(dot(Origin(), vec3(3.1, 5.3, 7.7)));
}

#fragment
in vec3 At;
flat in float Seed;
layout(location = 0) out vec4 Result;

/// Flames lick outward: the rim runs in and out as one goes round.
float Tongues(float angle, float count) {
    float x = (angle / 6.2832 + .5) * count, i = floor(x);
    return mix(Hash(vec2(i, Seed)), Hash(vec2(mod(i + 1., count), Seed)), smoothstep(0., 1., x - i));
}

void main() {
    float behind = DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x) - At.z;
    float lies = clamp(2. - behind * 2. / Depth, 0., 1.);                       // not over holes and beyond edges
    float angle = atan(At.y, At.x), rim = 1. - length(At.xy);
    float ragged = Tongues(angle, 11.) * .38 + Tongues(angle, 29.) * .22;
    float black = clamp((rim - ragged * .8) * 3., 0., 1.) * Burning.y * lies * .93;
    float heat = Burning.x * clamp(rim * 1.7 - ragged * .8, 0., 1.) * (.7 + .5 * Hash(floor(At.xy * 14.) + Seed));
    vec3 glow = vec3(7., 3. * heat, .6 * heat * heat) * heat * heat;
    Result = vec4(vec3(.012, .010, .009) * black + glow * lies, black);
}
