// A figure on nothing, cut by the slope. Numbers as for CutPicture.
#include "shared/Interface.glsl"
#property texture Picture = white
#fragment
vec4 Shade() {
    vec2 at = P / (Size + vec2(B.x * Size.y, 0)) + .5;
    vec4 color = texture(Picture, A.xy + at * A.zw);
    return vec4(color.rgb / max(color.a, .004), color.a * Cover(LeaningBox(P, Size, B.y, B.x))) * First;
}
