// Plain particles: a picture in their colour, unlit, soft where they meet something.
#queue Transparent +50
#state blend alpha cull none depth test
#property texture Picture = white
#property float Softness = 0.3                  // metres
#include "Particle.glsl"

#vertex
out vec2 PictureAt;
out float Away;
flat out vec4 Paint;
void main() {
    vec2 corner = Corner();
    PictureAt = corner * .5 + .5;
    Paint = vec4(ToLight(ParticleColor.rgb) * (1. + RightAndHeat.w), ParticleColor.a * (1. - PlaceAndWear.w));
    gl_Position = ToClip * vec4(CornerPlace(corner), 1);
    Away = gl_Position.w;
}

#fragment
in vec2 PictureAt;
in float Away;
flat in vec4 Paint;
layout(location = 0) out vec4 Result;
void main() {
    vec4 picture = texture(Picture, PictureAt);
    float soft = clamp((AheadBehind() - Away) / Softness, 0., 1.);
    Result = vec4(ToLight(picture.rgb) * Paint.rgb, picture.a * Paint.a * soft);
}
