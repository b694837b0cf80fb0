#include "City.glsl"
#queue Opaque +16
#vertex
out vec3 Place;
flat out vec3 Normal;
void main() {
    Place = ToWorld(Position);
    Normal = NormalAndOpenness().xyz;
    gl_Position = ToClip * vec4(Place, 1);
}
#fragment
in vec3 Place;
flat in vec3 Normal;
layout(location = 0) out vec4 Result;
void main() {
    float patches = Hash(floor(Place.xz / 900.));
    vec3 color = mix(vec3(.10, .20, .06), vec3(.32, .28, .23), smoothstep(.35, .8, Place.y / 520. + patches * .25));
    color = Snowed(color, Place, Normal.y * 1.2, 1.);
    color *= SunColor.rgb * max(dot(Normal, SunDirection.xyz), 0.) + Ambient(Normal);
    Result = vec4(Fogged(color, Place), 1);
}
