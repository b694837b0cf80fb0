// The ground between the houses, painted by formula: lanes, cycle tracks, parking, kerbs, pavements, and what lies within.
#include "City.glsl"
#queue Opaque +10

#vertex
out vec3 Place;
flat out uvec2 Look;
void main() {
    Place = ToWorld(Position);
    Look = uvec2(ColorBytes, DetailBytes.y);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
flat in uvec2 Look;
layout(location = 0) out vec4 Result;
#include "shared/StreetPaint.glsl"

void main() {
    vec4 ground = GroundAt(Place.xz);
    vec3 color = StreetPaint(Place.xz, unpackUnorm4x8(Look.x).rgb, unpackUnorm4x8(Look.y).x);
    float distance = distance(Place, Eye.xyz);
    color = mix(color, vec3(.26, .44, .16), ground.w * clamp((distance - 420.) / 200., 0., 1.));           // far trees are paint
    vec3 light = SunColor.rgb * (SunDirection.y * SunAt(Place, vec3(0, 1, 0)) + .05) + AmbientSky.rgb * (1.1 * Openness(ground.x, 0.)) +
                 LampLight.rgb * (ground.y * ground.y * (1. + distance * .0012));
    Result = vec4(Fogged(ToLight(color) * light, Place), 1);
}
