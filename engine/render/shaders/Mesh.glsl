// What the vertex stage gets of a mesh. The layout is that of engine/render/gpu/GpuMesh.cpp.
#ifdef VERTEX
layout(location = 0) in vec3 Position;
layout(location = 1) in uint NormalBytes;       // signed; the fourth is the openness
layout(location = 2) in vec2 Uv;
layout(location = 3) in uint ColorBytes;
layout(location = 4) in uvec2 DetailBytes;
layout(location = 5) in vec4 PlaceX;            // rows of the matrix into the world
layout(location = 6) in vec4 PlaceY;
layout(location = 7) in vec4 PlaceZ;

vec3 ToWorld(vec3 p) { vec4 q = vec4(p, 1); return vec3(dot(PlaceX, q), dot(PlaceY, q), dot(PlaceZ, q)); }
vec3 Origin() { return vec3(PlaceX.w, PlaceY.w, PlaceZ.w); }

/// Right also for what is scaled unevenly or mirrored.
vec3 NormalToWorld(vec3 n) {
    vec3 x = cross(PlaceY.xyz, PlaceZ.xyz), y = cross(PlaceZ.xyz, PlaceX.xyz), z = cross(PlaceX.xyz, PlaceY.xyz);
    vec3 turned = vec3(dot(x, n), dot(y, n), dot(z, n));         // a mesh may have vertices without a normal
    return turned / max(length(turned), 1e-9) * sign(dot(PlaceX.xyz, x));
}
vec4 NormalAndOpenness() { return unpackSnorm4x8(NormalBytes); }
vec4 VertexColor() { return unpackUnorm4x8(ColorBytes); }
#endif
