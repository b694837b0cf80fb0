// The earth as a ball: see game/sky/scenes/EarthSunlightSetter.h.
#include "Mesh.glsl"
#property texture CloudNoise = black
#property vec4 SunWay = 0 -1 0                  // its light goes there

#vertex
out vec3 Place, Normal, Own;
void main() {
    Place = ToWorld(Position);
    Own = Position;
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place, Normal, Own;
layout(location = 0) out vec4 Result;

/// Noise on a ball without seams: from three sides, by how much each faces.
float Around(vec3 p, float scale, vec2 off) {
    vec3 share = p * p;
    p *= scale;
    return dot(share, vec3(texture(CloudNoise, p.yz + off).x, texture(CloudNoise, p.xz + off + .3).x, texture(CloudNoise, p.xy + off + .6).x));
}

void main() {
    vec3 n = normalize(Normal), own = normalize(Own), way = normalize(Place - Eye.xyz);
    float day = smoothstep(-.12, .3, -dot(n, SunWay.xyz)), land = smoothstep(.50, .53, Around(own, .42, vec2(.1))), clouds = smoothstep(.50, .68, Around(own, .8, vec2(Time * .0008, .7)));
    vec3 color = mix(vec3(.012, .09, .26), mix(vec3(.10, .22, .07), vec3(.40, .32, .21), Around(own, 1.7, vec2(0))), land);
    color = mix(color, vec3(.88, .92, .96), max(clouds * .85, smoothstep(.86, .93, abs(own.y))));
    vec3 lamps = vec3(1., .62, .26) * (step(.95, Hash(floor(own.xy * 90.) + floor(own.z * 90.))) * land * (1. - clouds));
    float edge = 1. + dot(n, way);
    Result = vec4(mix(color * (.01 + day), vec3(.22, .5, 1.) * day, edge * edge * edge) + lamps * (1. - day) * .6, 1);
}
