// Lays a picture with soft edges over another one.
#state blend premultiplied depth ignore
#property texture Source = clear
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = texture(Source, Share); }
