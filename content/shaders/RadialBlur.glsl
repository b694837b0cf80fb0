// Draws the picture out from a point; that point stays sharp.
#property texture Source = black
#property float Strength = 0.4
#property vec4 Center = 0.5
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec2 way = (Share - Center.xy) * (Strength * .09);
    vec4 sum = texture(Source, Share);
    for (int i = 1; i < 6; ++i) sum += texture(Source, Share - way * (float(i) / 5.));
    Result = sum / 6.;
}
