// Glass that is white with cold. It is clear round one place.
#property vec4 Clear = 0                        // that place, and how far it reaches
#property float Mist = 1
#property color Tint = 0.42 0.78 0.8
#include "Mesh.glsl"
#include "Light.glsl"
#include "Fog.glsl"
#include "shared/Lamps.glsl"
#queue Transparent
#state blend premultiplied depth test cull back

#vertex
out vec3 Place;
out vec3 Normal;
void main() {
    Place = ToWorld(Position);
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec3 Normal;
layout(location = 0) out vec4 Result;

float Grain(vec2 p) {
    vec2 cell = floor(p), at = fract(p);
    at = at * at * (3. - 2. * at);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), at.x), mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), at.x), at.y);
}

void main() {
    vec3 normal = normalize(Normal), toEye = normalize(Eye.xyz - Place);
    vec2 on = vec2(atan(normal.x, -normal.z) * .62, Place.y);
    float grain = .5 * Grain(on * 9.) + .3 * Grain(on * 23.) + .2 * Grain(on * 61.);
    float away = distance(Place, Clear.xyz) + (grain - .5) * .16;
    float mist = Mist * smoothstep(Clear.w - .05, Clear.w + .1, away) * (.9 + .1 * grain);
    float edge = 1. - max(dot(normal, toEye), 0.);
    Lit lit = LitByLamps(Place, normal, toEye, vec3(.8), 160.);
    float high = smoothstep(.2, 2.6, Place.y);
    vec3 color = Tint.rgb * mist * (lit.Diffuse * (.1 + .3 * high) + .05 * grain) + lit.Shine * .35 + Tint.rgb * (edge * edge * edge * .3);
    Result = vec4(color, clamp(mist + edge * edge * edge * .35, 0., 1.));
}
