// Broken pieces, leaves and drops in the air. Near the eye they shrink: nothing ever fills the picture.
#include "City.glsl"
#instanced vec4 Paint = 1                       // the colour of each, and its glow

#vertex
out vec4 Place;                                 // in the world; openness
flat out vec3 Normal;
flat out vec4 Own;
void main() {
    vec4 normal = NormalAndOpenness();
    float away = distance(Origin(), Eye.xyz), near = clamp((away - 1.2) * .3, .05, 1.) * LeftAt(away);
    Place = vec4(mix(Origin(), ToWorld(Position), near), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Own = Paint * vec4(VertexColor().rgb, 1);
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in vec3 Normal;
flat in vec4 Own;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = gl_FrontFacing ? Normal : -Normal;
    vec2 ground = GroundAt(Place.xz).xy;
    float sun = max(dot(normal, SunDirection.xyz) * .85 + .15, 0.) * SunReaches(Place.xyz, normal) + .09;
    vec3 light = SunColor.rgb * sun + ShadeLight(normal, .35 + .65 * ground.x) + LampsAt(ground.y, Place.y);
    Result = vec4(Fogged(ToLight(Own.rgb) * (light + Own.w), Place.xyz), 1);
}
