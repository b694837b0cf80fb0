// Clouds that one flies through: pictures of heaps that turn to the camera, soft where one comes near.
#include "City.glsl"
#queue Haze
#keywords FINE                                  // frayed edges that shine before the sun
#state blend premultiplied depth test cull none
#property vec4 CloudLight = 1
#property vec4 CloudDark = 0.5
#property float CloudOpacity = 1
#property texture Heaps = clear                 // four of them: normal, and how thick

#vertex
out vec3 Place;
out vec2 At;
flat out float Nearness;
void main() {
    vec3 middle = Origin(), way = middle - Eye.xyz;
    float distance = length(way), width = length(vec3(PlaceX.x, PlaceY.x, PlaceZ.x)), height = length(vec3(PlaceX.y, PlaceY.y, PlaceZ.y));
    way /= distance;
    vec3 right = normalize(cross(vec3(0, 1, 0), way) + vec3(1e-4, 0, 0)), up = cross(way, right);
    Place = middle + right * (Position.x * width) + up * (Position.y * height);
    vec2 which = step(vec2(0), vec2(PlaceX.x, PlaceX.z));                         // by the turn that each has
    At = (Uv + which) * .5;
    Nearness = smoothstep(.3, 1.1, distance / width);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec2 At;
flat in float Nearness;
layout(location = 0) out vec4 Result;
void main() {
    vec4 heap = texture(Heaps, At);
    vec3 way = normalize(Place - Eye.xyz), right = normalize(cross(vec3(0, 1, 0), way));
    vec2 side = heap.xy * 2. - 1.;
    vec3 normal = right * side.x + vec3(0, side.y, 0) - way * sqrt(max(1. - dot(side, side), 0.));
    float lit = smoothstep(.15, .9, dot(normal, SunDirection.xyz) * .35 + .35 + heap.z * .35);
    vec3 color = mix(CloudDark.rgb, CloudLight.rgb, lit);
#ifdef FINE
    float frayed = texture(CloudNoise, At * 1.7 + Time * .002).x - .5;
    color *= 1. + frayed * .9;
    heap.a = smoothstep(0., .55, heap.a - max(frayed + .04, 0.) * 3.4 * (1. - heap.a * .8));
    color += SunColor.rgb * (Towards(dot(way, SunDirection.xyz), 12.) * (1. - heap.a) * 1.6);
#endif
    color = mix(color, Fogged(color, Place), 1. - .75 * smoothstep(1450., 1900., Eye.y));   // on the way to space they float on the haze
    float alpha = heap.a * CloudOpacity * Nearness * Burnt(way);
    Result = vec4(color * alpha, alpha);
}
