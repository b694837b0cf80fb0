// Spreads each pixel along a line; a second time across it, and it is soft all around. That happens at half the size.
#property texture Source = black
#property vec4 Offset = 0                       // to the line's end, in pixels of the target
#property texture Soft = black
#property float SoftShare = 1                   // of the soft picture in the result

#pass Line
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
const float Weights[5] = float[](.2270270, .1945946, .1216216, .0540541, .0162162);
void main() {
    vec2 last = vec2(textureSize(Source, 0) - 1), place = Share * (last + 1.);
    vec2 way = Offset.xy * TargetSize.zw * (last + 1.);
    vec3 sum = texelFetch(Source, ivec2(place), 0).rgb * Weights[0];
    for (int i = 1; i < 5; ++i) {
        vec2 step = way * (float(i) / 4.);
        sum += (texelFetch(Source, ivec2(min(place + step, last)), 0).rgb +
                texelFetch(Source, ivec2(max(place - step, 0.)), 0).rgb) * Weights[i];
    }
    Result = vec4(sum, 1);
}

#pass Over
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() { Result = mix(texelFetch(Source, ivec2(gl_FragCoord.xy), 0), texture(Soft, Share), SoftShare); }
