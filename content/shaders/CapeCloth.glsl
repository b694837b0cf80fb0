// A hero's cape: folds with a light and a dark side, light that comes through, a hem. From behind it is drawn nearer
// than it is, so that the body which wears it never shows through.
#property vec4 CapeBack = 0                     // where the wearer's back looks; by how many metres
#keywords FILMED                                // see People.glsl
#include "City.glsl"
#include "shared/Lamps.glsl"
#property float Shown = 1                       // less where the camera comes too near

#vertex
out vec4 Place;                                 // in the world; openness
out vec3 Normal;
out vec3 Paint;
out vec2 Cloth;                                 // 0..1 across, 0 hem..1 neckline
void main() {
    vec4 normal = NormalAndOpenness();
    Place = vec4(ToWorld(Position), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Paint = ToLight(VertexColor().rgb);
    Cloth = Uv;
    gl_Position = ToClip * vec4(Place.xyz, 1);
#ifndef SHADOW_MAP
    vec3 toEye = Eye.xyz - Place.xyz;
    float far = length(toEye), behind = dot(toEye, CapeBack.xyz) / far;
    float nearer = CapeBack.w * (.5 * smoothstep(0., .35, behind) + .5 * smoothstep(.45, .85, behind)) * min(1., 6. * (1. - Uv.y));
    vec4 before = ToClip * vec4(Place.xyz + toEye * min(nearer / far, .5), 1);
    gl_Position.z = before.z / before.w * gl_Position.w;
#endif
}

#fragment
in vec4 Place;
in vec3 Normal;
in vec3 Paint;
in vec2 Cloth;
layout(location = 0) out vec4 Result;
void main() {
    if (Grain() >= Shown) discard;
    vec3 normal = normalize(Normal), toEye = normalize(Eye.xyz - Place.xyz);
    float facing = max(dot(normal, toEye), 0.), open = Place.w;
    normal = normalize(normal + toEye * max(.45 - dot(normal, toEye), 0.));    // a fold's edge is no black line
    float reaches = SunAt(Place.xyz, normal);
    vec2 ground = GroundAt(Place.xz).xy;

    // In the shade light comes from everywhere and folds would vanish: they get a light side as from a high window.
    vec3 window = normalize(toEye * .35 + normalize(vec3(toEye.z, 0, -toEye.x)) * .8 + vec3(0, .45, 0));
    float side = .5 + .5 * dot(normal, window), toSun = dot(normal, SunDirection.xyz);
    side = mix(.34, 1.4, side * side * (3. - 2. * side));

    vec3 sun = SunColor.rgb * (reaches * (max(toSun * .9 + .1, 0.) * mix(.55, 1., open) + .16 * max(-toSun, 0.)));
    vec3 light = sun + SunColor.rgb * ((.05 + .09 * facing) * open * side) +
                 Ambient(normal) * (open * side * (.5 + .5 * ground.x)) + LampsAt(ground.y, Place.y) * open;

#ifdef FILMED
    light += LitByLamps(Place.xyz, normal, toEye, vec3(.15), 6.).Diffuse * open;
#endif

    // A seam runs along the hem, a finger from the edge.
    vec2 edge = min(Cloth, 1. - Cloth) * vec2(1.1, 1.3), blur = fwidth(Cloth) * 1.2 + 1e-4;
    float fromHem = min(edge.x, Cloth.y * 1.3), width = max(blur.x, blur.y);
    float seam = Band(fromHem, .028, .034, width), rim = 1. - smoothstep(.006, .006 + 2. * width, fromHem);
    vec3 paint = Paint * (1. - .45 * seam + .25 * rim);
    paint = mix(paint * paint * vec3(.9, .6, 1.1), paint, .35 + .65 * open);    // hollows are deeper in colour, not grey

    float grazing = 1. - facing;
    grazing *= grazing;
    float mirrored = pow(max(dot(normal, normalize(toEye + SunDirection.xyz)), 0.), 18.);
    vec3 color = paint * light + Paint * (SunColor.rgb * (.10 * mirrored * reaches) + AmbientSky.rgb * (.25 * grazing * open));
    color += Paint * (Night * (.1 * side + .2 * smoothstep(0., .9, grazing)) * open);   // at night one finds him by its colour
    Result = vec4(Fogged(color, Place.xyz), 1);
}
