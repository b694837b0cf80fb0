// What a shader gets of a particle: a flat picture with four corners. The layout is that of
// engine/render/particles/ParticlePictures.cpp.
#ifdef VERTEX
layout(location = 0) in vec4 PlaceAndWear;      // wear: 0 whole .. 1 gone
layout(location = 1) in vec4 RightAndHeat;      // half its width
layout(location = 2) in vec4 UpAndNumber;       // half its height; a number of its own, 0..1
layout(location = 3) in vec4 ParticleColor;
layout(location = 4) in vec4 SideOfCloud;       // where it lies in its cloud, -1..1

vec2 Corner() { return vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.; }
vec3 CornerPlace(vec2 corner) { return PlaceAndWear.xyz + RightAndHeat.xyz * corner.x + UpAndNumber.xyz * corner.y; }
#else
/// Metres ahead of the camera to what is behind this pixel, also in a picture of another size.
float AheadBehind() {
    vec2 share = gl_FragCoord.xy * TargetSize.zw;
    return DistanceOf(texelFetch(SceneDepth, ivec2(share * vec2(textureSize(SceneDepth, 0))), 0).x);
}
/// Smoke ends softly where it meets walls, and close to the eye. What it hides follows from this, see
/// engine/render/particles/ParticlePictures.cpp.
float Softly(float away, float radius) {
    float depth = min(radius, 10.);
    return clamp((AheadBehind() - away + depth * .15) / (depth * .7), 0., 1.) *
           clamp((away - .8 - radius * .6) / (1. + radius * .9), 0., 1.);
}
#endif
