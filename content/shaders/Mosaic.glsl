// Coarse squares that turn to the camera, before a wound that nobody wants to see.
#include "City.glsl"
#state cull none

#vertex
out vec3 Place;
out vec2 At;                                    // 1 away from the middle at the rim
void main() {
    vec3 right = normalize(cross(vec3(0, 1, 0), Ahead.xyz) + vec3(1e-4, 0, 0)), up = cross(Ahead.xyz, right);
    vec3 toEye = Eye.xyz - Origin();
    float size = length(vec3(PlaceX.x, PlaceY.x, PlaceZ.x));
    Place = Origin() + (right * Position.x + up * Position.y) * size + toEye * min(size / length(toEye), .5);
    At = Position.xy;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec2 At;
layout(location = 0) out vec4 Result;
void main() {
    const float Squares = 3.5;                  // from the middle to the rim
    vec2 square = floor(At * Squares + .5);
    if (dot(square, square) > Squares * Squares) discard;
    float chance = Hash(square + 7.);
    vec3 albedo = mix(vec3(.36, .22, .15), vec3(.13, .12, .14), step(.6, chance)) * (.7 + .6 * fract(chance * 13.));
    vec3 normal = normalize(Eye.xyz - Place);
    vec2 ground = GroundAt(Place.xz).xy;
    vec3 light = SunColor.rgb * (.4 * SunAt(Place, normal)) + ShadeLight(normal, .5 + .5 * ground.x) + LampsAt(ground.y, Place.y);
    Result = vec4(Fogged(albedo * light, Place), 1);
}
