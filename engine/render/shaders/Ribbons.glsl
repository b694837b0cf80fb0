// Plain trails and lines, unlit.
#queue Transparent +60
#state blend alpha cull none depth test
#property texture Picture = white               // x along, in metres; y across
#include "Ribbon.glsl"

#vertex
out vec2 PictureAt;
out vec4 Paint;
void main() {
    PictureAt = vec2(AlongLengthWidth.x, PlaceAndAcross.w * .5 + .5);
    Paint = vec4(ToLight(RibbonColor.rgb), RibbonColor.a);
    gl_Position = ToClip * vec4(PlaceAndAcross.xyz, 1);
}

#fragment
in vec2 PictureAt;
in vec4 Paint;
layout(location = 0) out vec4 Result;
void main() {
    vec4 picture = texture(Picture, PictureAt);
    Result = vec4(ToLight(picture.rgb), picture.a) * Paint;
}
