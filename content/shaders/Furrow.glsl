// A stretch of broken ground, laid flat along the way of somebody who skids: a jagged crack with side cracks, and dust
// pressed into it. Its wear closes it again.
#queue Transparent -50
#state blend premultiplied cull none depth test
#include "Particle.glsl"

#vertex
out vec2 At;                                    // -1..1, the second along the way
flat out vec4 Soil;
flat out float Seed;
flat out float Closed;
void main() {
    At = Corner();
    Soil = vec4(ToLight(ParticleColor.rgb), ParticleColor.a);
    Seed = floor(UpAndNumber.w * 977.);
    Closed = PlaceAndWear.w;
    gl_Position = ToClip * vec4(CornerPlace(At), 1);
}

#fragment
in vec2 At;
flat in vec4 Soil;
flat in float Seed;
flat in float Closed;
layout(location = 0) out vec4 Result;

/// Where a crack runs at this place along its way: straight pieces between random corners.
float Zigzag(float along, float pieces, float number) {
    float x = (along * .5 + .5) * pieces, i = floor(x);
    return mix(Hash(vec2(i, Seed + number)), Hash(vec2(i + 1., Seed + number)), x - i) - .5;
}

/// Nothing where it has no width.
float Crack(float away, float width) {
    return width < .004 ? 0. : 1. - smoothstep(width * .45, width, abs(away));
}

void main() {
    float end = clamp((1. - abs(At.y)) * 3., 0., 1.), open = end * (1. - Closed);
    float middle = Zigzag(At.y, 7., 0.) * .34;
    float dark = Crack(At.x - middle, .085 * open);
    for (float i = 1.; i < 5.; i++) {           // side cracks leave it aslant, to either side
        float side = mod(i, 2.) * 2. - 1., root = i * .38 - .98, out_ = (At.x - middle) * side;
        float bend = root + out_ * (.5 + Hash(vec2(i, Seed))) + Zigzag(At.x, 6., i) * .14;
        float tip = clamp(1. - out_ / (.45 + .4 * Hash(vec2(Seed, i))), 0., 1.);
        dark = max(dark, step(0., out_) * Crack(At.y - bend, .05 * tip * open));
    }
    float dust = (1. - smoothstep(.05, .95, length(vec2(At.x - middle * .5, At.y)))) * (1. - Closed) * .4;
    float cover = max(dark * .94, dust) * Soil.a;
    Result = vec4(mix(Soil.rgb * (AmbientSky.rgb + .5 * SunColor.rgb), vec3(.008), dark) * cover, cover);
}
