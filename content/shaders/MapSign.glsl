// A sign on the map: an icon with a dark rim, drawn over everything. It faces the camera and points where its object does. The numbers are those of a texture of distances, see
// `Sprite::Outline`.
#queue Transparent +100
#state blend premultiplied cull none depth ignore
#include "Mesh.glsl"
#property texture Picture = white
#property vec4 Part = 0 0 1 1                   // of the texture: corner and size
#property float Spread = 4                      // units from an edge to the brightest texel, of 32
#property vec4 SignColor = 1
#vertex
out vec2 At;
void main() {
    At = Uv;
    vec3 right = normalize(vec3(ToClip[0].x, ToClip[1].x, ToClip[2].x));
    vec3 up = normalize(vec3(ToClip[0].y, ToClip[1].y, ToClip[2].y)), north = vec3(PlaceX.z, PlaceY.z, PlaceZ.z);
    vec2 way = normalize(vec2(dot(north, right), dot(north, up))), corner = Position.xz * length(north);
    vec3 place = Origin() + right * (corner.x * way.y + corner.y * way.x) + up * (corner.y * way.y - corner.x * way.x);
    gl_Position = ToClip * vec4(place, 1);
}
#fragment
in vec2 At;
layout(location = 0) out vec4 Result;
void main() {
    float inside = (texture(Picture, Part.xy + At * Part.zw).r - 128. / 255.) * 255. / 127. * Spread;
    float blur = max(length(vec2(dFdx(At.x), dFdy(At.x))) * 32., 1e-4);
    float sign = clamp(.5 + inside / blur, 0., 1.), all = clamp(.5 + (inside + 3.) / blur, 0., 1.);
    Result = vec4(ToLight(mix(vec3(.05, .06, .1), SignColor.rgb, sign)) * all, all);
}
