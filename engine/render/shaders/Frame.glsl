// In front of every shader. The fields are those of `FrameBlock` in engine/render/frame/FrameBlock.h.
layout(std140, binding = 0) uniform FrameBlock {
    mat4 ToClip, FromClip;              // from the world to the target and back
    vec4 Eye;                           // the camera's place; seconds of game time
    vec4 Ahead;                         // where it looks; its near plane
    vec4 TargetSize;                    // pixels, and one pixel as a share
    vec4 SunDirection;                  // to the sun; pixels that count as one for painted patterns
    vec4 SunColor;
    vec4 AmbientSky, AmbientEquator, AmbientGround;
    vec4 Shadows[6];                    // see Light.glsl
    vec4 FogAir;                        // see Fog.glsl
    vec4 Watched;                       // the way to whom the camera watches; metres to him
    vec4 WatchedEdge;                   // cosines off that way where the view of him opens, and is free;
                                        // height from which on it does; metres along it that are open
};
layout(binding = 0) uniform sampler2DArrayShadow ShadowMap;
layout(binding = 1) uniform sampler2D SceneDepth;       // of everything opaque: 1 at the near plane, 0 far away

#define Time Eye.w

/// What content gives as sRGB, as an amount of light. Close enough, and cheap.
vec3 ToLight(vec3 color) { return color * color; }

/// Metres ahead of a perspective camera.
float DistanceOf(float depth) { return Ahead.w / max(depth, 1e-7); }
/// The place in the world that a pixel shows; `share` runs from 0 to 1 over the target.
vec3 PlaceOf(vec2 share, float depth) {
    vec4 place = FromClip * vec4(share * 2. - 1., depth, 1);
    return place.xyz / place.w;
}

#ifdef VERTEX
/// 1 for an upright thing that stands before him, or before the middle of the picture nearer than he; falls to 0 beside
/// that. `size`: how far from its foot it hides things, and how high it is.
float StandsBefore(vec3 foot, vec2 size) {
    vec2 ahead = normalize(Ahead.xz + 1e-5), way = foot.xz - Eye.xz, him = Watched.xz * (Watched.w + .6);
    float far = dot(way, ahead), reach = dot(him, ahead), share = far / max(reach, .01);
    float aside = dot(way, vec2(ahead.y, -ahead.x)), his = dot(him, vec2(ahead.y, -ahead.x)) * share;
    float off = max(aside - max(his, 0.), min(his, 0.) - aside) - size.x;
    float isBetween = step(-size.x, far) * step(share, 1.) * step(.01, Watched.w);
    return smoothstep(.25, .05, off) * isBetween * step(Eye.y + Watched.y * Watched.w * share, foot.y + size.y + .5);
}
#endif

#ifdef FRAGMENT
/// A screen of dots by which solid things fade: each pixel is there or not, 0..1.
float Grain() { return fract(52.9829 * fract(dot(gl_FragCoord.xy, vec2(.06711, .00584)))); }
/// 1 for what stands between a camera inside a wall and him before it.
float IsOpen(vec3 way, float distance) {
    float isNear = step(distance * dot(way, Watched.xyz), WatchedEdge.w) * step(.01, WatchedEdge.w);
    return isNear * step(WatchedEdge.z, Eye.y + way.y * distance);
}
/// 1 for what hides him whom the camera watches; falls to 0 around that.
float HidesHim(vec3 way, float distance) {
    float hides = smoothstep(WatchedEdge.x, WatchedEdge.y, dot(way, Watched.xyz)) * step(distance, Watched.w);
    return hides * step(WatchedEdge.z, Eye.y + way.y * distance);   // not the ground
}
float StandsBefore(vec3 way, float distance) { return max(HidesHim(way, distance), IsOpen(way, distance)); }
/// 1 for what fills the camera's view from close by.
float FillsView(vec3 way, float distance) {
    return smoothstep(2.4, 1.3, distance) * step(.01, Watched.w) * step(WatchedEdge.z, Eye.y + way.y * distance);
}
float Hides(vec3 way, float distance) { return max(FillsView(way, distance), StandsBefore(way, distance)); }
#endif

/// Random by place, 0..1.
float Hash(vec2 p) {
    vec3 q = fract(p.xyx * .1031);
    q += dot(q, q.yzx + 33.33);
    return fract((q.x + q.y) * q.z);
}

#ifdef FRAGMENT
/// What a pixel covers of a painted pattern, as if it were a texture of the size that the player has chosen.
vec2 Covered(vec2 at) { return fwidth(at) * SunDirection.w; }
#endif

/// How much of a pixel lies in stripes: one per unit, `width` wide, seen `blur` units at a time. Never flickers.
float Stripes(float x, float width, float blur) {
    vec2 ends = vec2(x - .5 * blur, x + .5 * blur), whole = floor(ends);
    ends = whole * width + clamp(ends - whole - (.5 - .5 * width), 0., width);
    return (ends.y - ends.x) / blur;
}
/// How much of it lies between two values.
float Band(float x, float from, float to, float blur) {
    return clamp((x - from) / blur + .5, 0., 1.) * clamp((to - x) / blur + .5, 0., 1.);
}
