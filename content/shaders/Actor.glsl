// People on a film set: skin that lets light in, cloth, eyes with a light in them.
#property color Glowing = 0                     // a light of his own, from within
#include "Mesh.glsl"
#include "Light.glsl"
#include "Fog.glsl"
#include "shared/Lamps.glsl"

#vertex
out vec4 Place;                                 // in the world; openness
out vec3 Normal;
out vec3 Paint;
out vec4 Finish;                                // light gets in, shines, how sharply, glows

const vec4 Finishes[6] = vec4[](vec4(0, .03, 6, 0), vec4(1, .10, 14, 0), vec4(0, .25, 26, 0),
                                vec4(0, .35, 50, 0), vec4(0, .7, 120, .03), vec4(0, 0, 1, 1.5));

void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Paint = ToLight(VertexColor().rgb);
    Finish = Finishes[min(DetailBytes.x & 255u, 5u)];
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
in vec3 Normal;
in vec3 Paint;
in vec4 Finish;
layout(location = 0) out vec4 Result;
void main() {
    vec3 normal = Normal / max(length(Normal), 1e-3), toEye = normalize(Eye.xyz - Place.xyz);
    Lit lit = LitByLamps(Place.xyz, normal, toEye, vec3(.20, .10, .07) * Finish.x, Finish.z);
    float open = Place.w, edge = 1. - max(dot(normal, toEye), 0.);
    vec3 color = Paint * (lit.Diffuse * mix(open, 1., .5) + Ambient(normal) * open + Finish.w + Glowing.rgb) + lit.Shine * Finish.y;
    color += Glowing.rgb * (edge * edge * .5);
    color = min(color, 4.);
    Result = vec4(Fogged(color, Place.xyz) + LightInAir(Place.xyz), 1);
}
