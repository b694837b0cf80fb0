// A part of a texture. A: its lower left corner and its size, 0..1.
#include "shared/Canvas.glsl"
#property texture Picture = white
#fragment
vec4 Shade() { return texture(Picture, A.xy + (P / Size + .5) * A.zw) * First; }
