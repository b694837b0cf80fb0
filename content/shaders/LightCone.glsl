// Light that lamps throw into the air and onto the road at night. It fades away from the lamp: openness says how far.
#include "City.glsl"
#queue Transparent
#state blend add depth test cull none

#vertex
out vec3 Place, Normal;
out float Strength;
flat out vec3 Color;
void main() {
    vec4 normal = NormalAndOpenness();
    Place = ToWorld(Position);
    Normal = NormalToWorld(normal.xyz);
    Strength = normal.w;
    Color = VertexColor().rgb;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place, Normal;
in float Strength;
flat in vec3 Color;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = normalize(Normal);
    bool isOnRoad = abs(normal.y) > .95;
    float through = isOnRoad ? .5 : abs(dot(normal, normalize(Place - Eye.xyz)));
    float fades = Strength * Strength * (isOnRoad ? 3. - 2. * Strength : 1.);
    Result = vec4(ToLight(Color) * (fades * LitWindows * through * through * (isOnRoad ? 1.1 : .3)), 1);
}
