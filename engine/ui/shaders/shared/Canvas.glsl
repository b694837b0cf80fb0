// In front of every shader that fills shapes of the interface (`Painter::Add`). After including this, it defines
//
//     vec4 Shade()        the colour and opacity at the point P of the shape
//
// A shape is one quad with all its numbers. P and Size are canvas units, P counts from the shape's centre, y is up.
// Colours are sRGB as they stand on the screen.
#queue Overlay
#keywords MASKED
#state blend premultiplied cull none depth ignore
#property float CanvasTime = 0          // real seconds: the interface goes on while the game is paused
#property vec4 MarkedPlace = 0          // centre and size in window pixels, see `Canvas::Highlight`
#property vec4 MarkedColor = 0          // of letters there; then the lean of its sides

#vertex
layout(location = 0) in vec4 QuadCenterRight;
layout(location = 1) in vec4 QuadUpSize;
layout(location = 2) in vec4 QuadRoomFill;
layout(location = 3) in vec4 QuadA;
layout(location = 4) in vec4 QuadB;
layout(location = 5) in vec4 QuadMask;
layout(location = 6) in vec3 QuadSlant;
layout(location = 7) in uvec3 QuadColors;
out vec2 P;
flat out vec2 Size;
flat out vec4 A, B, First, Second, Third, Mask;
flat out vec3 Slant;
flat out float Fill, Extra, PixelsPerUnit;
void main() {
    Size = QuadUpSize.zw;
    P = (vec2(gl_VertexID & 1, gl_VertexID >> 1) - .5) * (Size + 2. * QuadRoomFill.xy);
    A = QuadA;
    B = QuadB;
    Fill = QuadRoomFill.z;
    Extra = QuadRoomFill.w;
    First = unpackUnorm4x8(QuadColors.x);
    Second = unpackUnorm4x8(QuadColors.y);
    Third = unpackUnorm4x8(QuadColors.z);
    Mask = QuadMask;
    Slant = QuadSlant;
    PixelsPerUnit = length(QuadUpSize.xy);
    vec2 pixel = QuadCenterRight.xy + P.x * QuadCenterRight.zw + P.y * QuadUpSize.xy;
    gl_Position = vec4(pixel * TargetSize.zw * 2. - 1., 0, 1);
}

#fragment
in vec2 P;
flat in vec2 Size;
flat in vec4 A, B, First, Second, Third, Mask;
flat in vec3 Slant;
flat in float Fill, Extra, PixelsPerUnit;
layout(location = 0) out vec4 Result;

/// How much of a pixel is covered whose centre lies so many units outside of an edge. Exact at every scale.
float Cover(float outside) { return clamp(.5 - outside * PixelsPerUnit, 0., 1.); }

/// How much of this pixel lies in the marked place.
float Marked() {
    vec2 p = gl_FragCoord.xy - MarkedPlace.xy;
    p.x -= MarkedColor.w * p.y;
    vec2 inside = MarkedPlace.zw * .5 - abs(p);
    return clamp(min(inside.x, inside.y) + .5, 0., 1.);
}
/// The colour of letters and icons, which changes exactly there.
vec3 LetterColor(vec3 color) { return mix(color, MarkedColor.rgb, Marked()); }

vec4 Shade();
void main() {
    vec4 color = Shade();
#ifdef MASKED
    vec2 p = gl_FragCoord.xy, inside = min(p - Mask.xy, Mask.zw - p);
    float leaning = p.x - Slant.z * p.y;
    color.a *= clamp(min(min(inside.x, inside.y), min(leaning - Slant.x, Slant.y - leaning)) + .5, 0., 1.);
#endif
    Result = vec4(color.rgb * color.a, color.a);
}
