// People: skin that lets light in, cloth, shiny suits, eyes. Three of their colours may be chosen anew for each person.
#property color ColorTL = 0                    // transparent: as the figure was made
#property color ColorTR = 0
#property color ColorBL = 0
#property float LaserInfluence = 0              // the hero's eyes glow,
#property float InteriorLighting = 0            // he is in a room,
#property float RimLight = 0                    // and at night a little light shows his face and his outline
#property float BackBlood = 0                   // dragged along the ground,
#property float Burn = 0                        // black with soot,
#property float Ice = 0                         // frozen; each from 0 to 1
#property float BlinkFresnelOpacity = 0         // a shield of nullite: 0.5 weak, 5 strong
#keywords FILMED                                // in a sequence, by lamps that nobody sees
#property float Filmed = 0                      // 1 in a sequence: so near, that outline would cut him out
#include "City.glsl"
#include "shared/Lamps.glsl"
#property float Shown = 1                       // less where the camera comes too near

#vertex
out vec4 Place;                                 // in the world; openness
out vec3 Normal;
out vec3 Paint;
out vec2 Stain;                                 // how much of his back it is; patches
out vec4 Finish;                                // light gets in, shines, how sharply, glows

/// By `Finish` in content/figures/FigureModel.h: cloth, skin, suit, leather, eye, glow.
const vec4 Finishes[6] = vec4[](vec4(0, 0, 1, 0), vec4(1, .03, 12, 0), vec4(0, .12, 26, 0),
                                vec4(0, .25, 50, 0), vec4(0, .5, 220, .05), vec4(0, 0, 1, 1.5));

void main() {
    vec4 normal = NormalAndOpenness();
    uint finish = DetailBytes.x & 255u, dye = DetailBytes.x >> 8u & 255u;
    float shade = float(DetailBytes.x >> 16u & 255u) / 255.;
    vec4 dyed = dye == 1u ? ColorTL : dye == 2u ? ColorTR : dye == 3u ? ColorBL : vec4(0);
    Place = vec4(ToWorld(Position), normal.w);
    Normal = NormalToWorld(normal.xyz);
    Paint = mix(ToLight(VertexColor().rgb), dyed.rgb * (shade * shade), dyed.a);
    Finish = Finishes[min(finish, 5u)];
    Stain = vec2(DetailBytes.x >> 24u, DetailBytes.y & 255u) / 255.;
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
in vec3 Normal;
in vec3 Paint;
in vec2 Stain;
in vec4 Finish;
layout(location = 0) out vec4 Result;

/// A soft band inside the outline. At the very edge faces look away by turns: light there would be a dotted line.
float Outline(float edge) { return smoothstep(.22, .62, edge) * .45; }

/// How much of it covers this patch, while it spreads from 0 to 1.
float Covers(float amount) { return smoothstep(0., .25, amount * 1.25 - Stain.y); }

void main() {
    if (Grain() >= min(Shown, LeftAt(distance(Place.xyz, Eye.xyz)))) discard;
    vec3 normal = normalize(Normal), toEye = normalize(Eye.xyz - Place.xyz);
    float reaches = SunAt(Place.xyz, normal), facing = max(dot(normal, toEye), 0.);
    float inside = smoothstep(-.02, -.15, dot(normal, toEye));  // of a coat; at an outline faces look away, too
    vec2 ground = GroundAt(Place.xz).xy;

    vec3 soft = vec3(.30, .12, .07) * Finish.x;                 // red comes through where the sun just fails to reach
    vec3 sun = max((dot(normal, SunDirection.xyz) + soft) / (1. + soft), 0.) * mix(vec3(reaches), vec3(1), soft * .5);
    // A little light comes from the camera: people read in the shade too.
    vec3 light = SunColor.rgb * (sun + .06 + .08 * facing) +
                 Ambient(normal) * (Place.w * (.5 + .5 * ground.x)) + LampsAt(ground.y, Place.y) +
                 vec3(.11, .10, .10) * (RimLight * Night * facing);
    light = mix(light, vec3(.50, .42, .33) * (.35 + .65 * facing) * Place.w, InteriorLighting * .8);
#ifdef FILMED
    Lit lamps = LitByLamps(Place.xyz, normal, toEye, soft, max(Finish.z, 6.));
    light += lamps.Diffuse * mix(Place.w, 1., .5);
#endif
    float frozen = Covers(Ice), burnt = Covers(Burn), bleeds = Covers(BackBlood * smoothstep(.05, .5, Stain.x));
    vec3 paint = mix(mix(mix(Paint, vec3(.10, .004, .008), bleeds * .9), vec3(.012, .011, .010), burnt * .95), vec3(.42, .63, .82), frozen * .8);
    vec2 gloss = mix(Finish.yz, vec2(.3, 50), max(frozen, .2 * bleeds));
    gloss.x *= 1. - inside, paint *= 1. - .45 * inside;
    vec3 color = paint * (light + Finish.w * (1. - frozen));
    color += vec3(1.6, .3, .03) * (4. * burnt * (1. - burnt));      // it glows where it goes on burning
    // Only of a face: its eyes burn, and the skin around them is lit.
    color += vec3(5., .55, .18) * (LaserInfluence * (Finish.z > 200. ? 1. : .05 * facing * Finish.x));

    float edge = 1. - facing;
    color += vec3(.30, .42, .75) * (RimLight * (1. - .9 * Filmed) * (.08 + .55 * Night) * Outline(edge) * (.3 + .7 * Place.w));
    edge *= edge;
    float mirrored = pow(max(dot(normal, normalize(toEye + SunDirection.xyz)), 0.), gloss.y);
    color += vec3(.75, .18, 2.4) * (sqrt(BlinkFresnelOpacity) * (.09 + 1.2 * edge * edge) * (.75 + .25 * sin(Time * 5. + Place.y * 4.)));
    color += gloss.x * (SunColor.rgb * (mirrored * reaches) + AmbientSky.rgb * (3. * edge * edge * Place.w));
#ifdef FILMED
    color += lamps.Shine * max(Finish.y, .03);
    Result = vec4(Fogged(color, Place.xyz) + LightInAir(Place.xyz), 1);
#else
    Result = vec4(Fogged(color, Place.xyz), 1);
#endif
}
