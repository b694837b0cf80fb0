// An image or a plain rectangle with rounded corners. A: the part of its texture. B: the size of the whole rectangle,
// and where this piece of it lies.
#include "shared/Canvas.glsl"
#property texture Picture = white
#property vec4 Radii = 0                // of the lower left, lower right, upper left and upper right corner
#property float Softness = 0            // over how many units the edge fades
#fragment
vec4 Shade() {
    vec2 p = P + B.zw, half_ = B.xy * .5;
    vec2 radii = p.y < 0. ? Radii.xy : Radii.zw;
    float radius = min(p.x < 0. ? radii.x : radii.y, min(half_.x, half_.y));
    vec2 q = abs(p) - half_ + radius;
    float outside = min(max(q.x, q.y), 0.) + length(max(q, 0.)) - radius;
    float cover = Softness > 0. ? smoothstep(0., Softness, -outside) : Cover(outside);
    vec4 color = texture(Picture, A.xy + (P / Size + .5) * A.zw) * First;
    return vec4(color.rgb, color.a * cover);
}
