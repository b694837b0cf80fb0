// A picture cut by the slope, or round. A: the part of the texture, its lower left corner and its size. B: lean,
// radius, and how much colour it keeps.
#include "shared/Interface.glsl"
#property texture Picture = white
#property float Saturation = 1      // of all pictures with this material
#fragment
vec4 Shade() {
    vec2 at = P / (Size + vec2(B.x * Size.y, 0)) + .5;
    vec4 color = texture(Picture, A.xy + at * A.zw) * First;
    color.rgb = mix(vec3(dot(color.rgb, vec3(.299, .587, .114))), color.rgb, B.z * Saturation);
    return vec4(color.rgb, color.a * Cover(LeaningBox(P, Size, B.y, B.x)));
}
