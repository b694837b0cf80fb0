// Draws the picture out from a point; that point stays sharp.
#property texture Source = black
#property float Strength = 0.4
#property vec4 Center = 0.5
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
#ifdef CARD                                     // so many that no window is seen twice
    vec3 light = vec3(0);
    for (int i = 0; i < 16; ++i) light += texture(Source, Share + (Share - Center.xy) * (Strength * -.09 * float(i) / 15.)).rgb;
    Result = vec4(light / 16., 1);
#else
    // Single pixels: reading between them costs the software renderer more than twice as much.
    vec2 size = vec2(textureSize(Source, 0)), way = (Share - Center.xy) * size * (Strength * -.09), place = Share * size;
    vec3 sum = texelFetch(Source, ivec2(place), 0).rgb;
    for (int i = 1; i < 6; ++i) sum += texelFetch(Source, ivec2(place + way * (float(i) / 5.)), 0).rgb;
    Result = vec4(sum / 6., 1);
#endif
}
