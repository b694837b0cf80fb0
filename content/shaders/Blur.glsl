// Spreads each pixel along a line; a second time across it, and it is soft all around.
#property texture Source = black
#property vec4 Offset = 0                       // to the line's end, as a share of the picture
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
const float Weights[5] = float[](.2270270, .1945946, .1216216, .0540541, .0162162);
void main() {
    vec4 sum = texture(Source, Share) * Weights[0];
    for (int i = 1; i < 5; ++i) {
        vec2 way = Offset.xy * (float(i) / 4.);
        sum += (texture(Source, Share + way) + texture(Source, Share - way)) * Weights[i];
    }
    Result = sum;
}
