// The pit, its flanks, and plates that carry the paint of the street. See content/effects/GroundCrack.cpp.
#include "shared/GroundCrack.glsl"
#queue Opaque -100
#keywords STREET_PAINT
#property vec4 Wall = 0                         // colour of the wall that it is in; 0: it lies in the ground

#vertex
out vec4 Place;                                 // in the world; openness
out vec2 Painted;                               // the place that its paint comes from
flat out uint Paint;
void main() {
    Place = vec4(Grown(Position), NormalAndOpenness().w);
    Painted = ToWorld(vec3(Position.x, 0, Position.z)).xz;
    Paint = ColorBytes;
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
in vec2 Painted;
flat in uint Paint;
layout(location = 0) out vec4 Result;
#include "shared/StreetPaint.glsl"

void main() {
    if (IsSeenThrough(Place.xyz)) discard;
#ifdef STREET_PAINT
    bool isInCity = max(abs(Painted.x), abs(Painted.y)) < 1208.;              // no lanes on the islands
    bool onSquare = all(lessThan(abs(Painted - SquareMiddle), vec2(63)));
    vec3 color = StreetPaint(Painted, onSquare ? vec3(.88, .82, .74) : vec3(.80, .77, .72), onSquare ? 1. : 0.);
    color = mix(mix(vec3(.69, .68, .65), color, float(isInCity)), Wall.rgb, Wall.a);
#else
    vec3 color = unpackUnorm4x8(Paint).rgb;
    color = mix(color, Wall.rgb * dot(color, vec3(.65)), Wall.a);
#endif
    vec3 normal = normalize(cross(dFdy(Place.xyz), dFdx(Place.xyz)));
    normal *= sign(dot(normal, Eye.xyz - Place.xyz));
    vec2 ground = GroundAt(Place.xz).xy;
    vec3 light = SunColor.rgb * (max(dot(normal, SunDirection.xyz), 0.) * SunAt(Place.xyz, normal) + .05) +
                 ShadeLight(normal, Openness(ground.x, Place.y)) * Place.w + LampsAt(ground.y, Place.y);
    Result = vec4(Fogged(ToLight(color) * light, Place.xyz), 1);
}
