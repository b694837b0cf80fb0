// A picture with a figure and nothing around it, drawn larger than it shows: its edges hold less of each colour.
#include "shared/Canvas.glsl"
#property texture Picture = white
#fragment
vec4 Shade() {
    vec4 color = texture(Picture, A.xy + (P / Size + .5) * A.zw);
    return vec4(color.rgb / max(color.a, .004), color.a) * First;
}
