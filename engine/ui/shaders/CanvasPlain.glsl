// A rectangle of one colour: cheap enough to cover the window.
#include "shared/Canvas.glsl"
#fragment
vec4 Shade() { return First; }
