// A bubble that one hardly sees until it is hit: then light runs over it from there.
#property color Tint = 1
#property vec4 Ripple = 0                       // where it was hit, in the bubble's space; seconds since, or -1
#property float RippleDuration = 1.25
#queue Transparent
#state blend add cull none depth test
#include "Mesh.glsl"

#vertex
out vec3 Local;
out vec3 Normal;
out vec3 Place;
void main() {
    Local = Position;
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    Place = ToWorld(Position);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Local;
in vec3 Normal;
in vec3 Place;
layout(location = 0) out vec4 Result;
void main() {
    float facing = abs(dot(normalize(Normal), normalize(Eye.xyz - Place))), rim = (1. - facing) * (1. - facing);
    float light = .35 * rim;
    if (Ripple.w > 0.) {
        float age = clamp(Ripple.w / RippleDuration, 0., 1.), fades = (1. - age) * (1. - age);
        float way = acos(clamp(dot(normalize(Local), normalize(Ripple.xyz)), -1., 1.)) / 3.1416;
        float ring = 1. - min(abs(way - age) / .12, 1.);
        light += fades * (2.5 * ring * ring + .5 * rim + .8 * exp(-way * 12.));
    }
    Result = vec4(Tint.rgb * light, 1);
}
