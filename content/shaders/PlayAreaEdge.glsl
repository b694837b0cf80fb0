// The wall at the edge of the play area: a net of light that one sees only close to the hero, and a ring of waves from
// where he touched it.
#property color Tint = .1 .85 1 1
#property vec4 HeroPosition = 0
#property vec4 Ripple = 0 0 0 -1                // where he touched it, in its own space; seconds since, or -1
#property float RippleDuration = 1.25
#queue Transparent
#state blend add cull none depth test
#include "Mesh.glsl"
#include "shared/Hexagons.glsl"

#vertex
out vec3 Local, Place;
out vec2 Along;
void main() {
    Local = Position;
    Place = ToWorld(Position);
    Along = Uv;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Local, Place;
in vec2 Along;
layout(location = 0) out vec4 Result;

void main() {
    const float Size = 5., Reach = 70.;         // metres
    float away = distance(Place, HeroPosition.xyz), near = clamp(1. - away / Reach, 0., 1.);
    float light = near * near * .5, seam = Seam(Along / Size) * Size, blur = max(fwidth(Along.x) + fwidth(Along.y), .02);
    if (Ripple.w >= 0.) {
        float age = clamp(Ripple.w / RippleDuration, 0., 1.), way = distance(Local, Ripple.xyz);
        float ring = clamp(1. - abs(way - age * 45.) / (3. + 9. * age), 0., 1.);
        light += (1. - age) * (2.2 * ring * ring + .9 * exp(-way * .25));
    }
    float net = clamp(1. - seam / (.10 + blur), 0., 1.);
    Result = vec4(Tint.rgb * light * (.10 + .9 * net), 1);
}
