// Lawn, sand, and the wet line above the water.
#include "City.glsl"
#queue Opaque +12

#vertex
out vec3 Place, Normal;
void main() {
    Place = ToWorld(Position);
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place, Normal;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = normalize(Normal);
    float tuft = Hash(floor(Place.xz / 5.));
    vec2 lawn = GrassAt(Place.xz, distance(Place, Eye.xyz));
    vec3 grass = mix(vec3(.46, .60, .31) * lawn.x, vec3(.91, .90, .86), lawn.y), sand = vec3(.93, .83, .62);
    float ripple = abs(fract(Place.x * .31 + .9 * abs(fract(Place.z * .045) - .5)) - .5);         // left by the wind
    sand *= .94 + .10 * mix(.5, smoothstep(.15, .3, ripple), clamp(1.3 - distance(Place, Eye.xyz) * .012, 0., 1.));
    vec4 ground = GroundAt(Place.xz);
    vec3 color = mix(sand, grass, smoothstep(-.6, -.4, Place.y + .25 * (tuft - .5)));
    color *= 1. - .35 * smoothstep(-2.2, -3.1, Place.y);
    color = mix(color, vec3(.26, .44, .16), ground.w * clamp((distance(Place, Eye.xyz) - 420.) / 200., 0., 1.));
    vec3 light = SunColor.rgb * (max(dot(normal, SunDirection.xyz), 0.) * SunAt(Place, normal)) + Ambient(normal) + LampLight.rgb * (ground.y * ground.y);
    color = Snowed(ToLight(color), Place, normal.y, 1.);
    Result = vec4(Fogged(color * light, Place), 1);
}
