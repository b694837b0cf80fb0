// Draws each pixel out along the way that it has come since the last picture.
#property texture Source = black
#property mat4 Before
#property float Open = 0.5                      // share of that time in which the film takes in light
#property vec4 Followed = 0                     // what moves with the camera: its place, and its radius
#property vec4 FollowedWay = 0                  // since the last picture
#include "Screen.glsl"
#ifdef CARD
const float Reads = 15.;
#else
const float Reads = 5.;
#endif
layout(location = 0) out vec4 Result;
void main() {
    vec3 place = PlaceOf(Share, max(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x, 1e-6));
    vec3 apart = place - Followed.xyz;
    if (dot(apart, apart) < Followed.w * Followed.w) place -= FollowedWay.xyz;
    vec4 then = Before * vec4(place, 1);
    vec2 way = (Share - (then.xy / then.w * .5 + .5)) * Open;
    way *= min(1., .06 / max(length(way), 1e-6));                 // no more than a sixteenth of the picture
    vec4 own = texture(Source, Share);
    Result = own;
    if (dot(way * TargetSize.xy, way * TargetSize.xy) < .3) return;
    for (float i = 1.; i <= Reads; ++i) Result += texture(Source, Share + way * ((i - .5 - .5 * Reads) / Reads));
    Result /= Reads + 1.;
}
