// Where a building broke: floor slabs, and between them rooms with walls of many colours. See content/destruction.
#queue Opaque +1                                // most of them are hidden behind walls
#include "City.glsl"
#include "shared/Broken.glsl"

#vertex
out vec3 Place;
out vec2 Bay;
flat out vec3 Normal;
void main() {
    vec3 position = Position, normal = NormalAndOpenness().xyz;
    vec3 middle = ToWorld(MoveWithCell(position, normal));
    Place = ClearOfEye(ToWorld(position), middle);
    Normal = NormalToWorld(normal);
    Bay = Uv;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec2 Bay;
flat in vec3 Normal;
layout(location = 0) out vec4 Result;
void main() {
    vec2 blur = max(Covered(Bay), vec2(1e-3));
    float chance = Hash(floor(Bay));
    float slab = 1. - Stripes(Bay.y + .5, .80, blur.y), wall = 1. - Stripes(Bay.x + .5, .94, blur.x);
    vec3 paint = chance < .2 ? vec3(.86, .55, .42) : chance < .4 ? vec3(.90, .80, .62) : chance < .6 ? vec3(.45, .62, .64) :
                 chance < .8 ? vec3(.80, .78, .74) : vec3(.62, .42, .36);
    vec3 c = mix(paint * paint * (.50 + .30 * fract(Bay.y)), vec3(.56, .53, .50), max(slab, wall * .8));
    c = mix(c, c * .7 + .1, step(.7, abs(Normal.y)));
    vec3 light = SunColor.rgb * (max(dot(Normal, SunDirection.xyz), 0.) * SunAt(Place, Normal)) + Ambient(Normal) * .75;
    Result = vec4(Fogged(c * light, Place), 1);
}
