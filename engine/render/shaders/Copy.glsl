#property texture Source = black
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = texture(Source, Share); }
