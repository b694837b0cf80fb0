// A fire as one draws it: tongues in three colours. They stand upright, and turn to whoever looks.
#include "Mesh.glsl"
#queue Transparent
#state blend premultiplied cull none depth test

#vertex
out vec3 At;                                    // −1..1 across, 0..1 up; metres ahead of the camera
flat out float Seed;
void main() {
    vec3 foot = Origin(), look = foot - Eye.xyz;
    vec3 across = normalize(vec3(look.z, 0, -look.x) + 1e-4);
    float size = length(PlaceY.xyz);
    vec3 place = foot + (across * Position.x + vec3(0, Position.y, 0)) * size;
    gl_Position = ToClip * vec4(place, 1);
    At = vec3(Uv, gl_Position.w);
    Seed = Hash(foot.xz + foot.y) * 40.;
}

#fragment
in vec3 At;
flat in float Seed;
layout(location = 0) out vec4 Result;

float Soft(vec2 p) {
    vec2 i = floor(p), f = smoothstep(0., 1., fract(p));
    return mix(mix(Hash(i), Hash(i + vec2(1, 0)), f.x), mix(Hash(i + vec2(0, 1)), Hash(i + 1.), f.x), f.y);
}

void main() {
    float x = At.x, y = At.y, rise = Time * 2.3 + Seed;
    float sway = (Soft(vec2(x * 1.4 + Seed, y * 2.2 - rise)) - .5) * y * 1.1;
    float across = x + sway;
    float tongues = Soft(vec2(across * 3.2 + Seed, y * 1.5 - rise * 1.25)) * .62 +
                    Soft(vec2(across * 7. - Seed, y * 3. - rise * 2.1)) * .3;
    float body = (1. - across * across) * (.35 + tongues) - y * (1.02 - .25 * tongues) - .1 * step(.98, abs(x));
    float foot = smoothstep(0., .05, y - .2 * x * x - .07 * Soft(vec2(x * 5. + Seed, rise * .7)));
    float behind = DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x) - At.z;
    float edge = clamp(body * 14., 0., 1.) * foot * clamp(behind * 2., 0., 1.);
    float middle = clamp((body - .2) * 12., 0., 1.), core = clamp((body - .42) * 10., 0., 1.);
    vec3 color = mix(mix(vec3(.95, .13, .02), vec3(1.5, .5, .05), middle), vec3(2.3, 1.5, .45), core);
    Result = vec4(color * edge, edge * .94);
}
