// Things and places made of solids. What each face is like is its finish: see content/modelling/Ink.h.
#include "City.glsl"
#keywords PLACE MATTE WINGS                    // MATTE: nothing of it mirrors or shines
#instanced color Paint = 1                      // the colours that each copy has for itself
#instanced color Trim = 1
#property texture Waves = grey
#property float Sway = 0                        // in the wind, metres for each metre of height
#property float EndDistance = 0                 // metres at which copies are gone; before it they shrink
#property vec4 SignalLights = 0                 // of the two sets of traffic lights: 0 red, 1 yellow, 2 green

#property float Flies = 0                       // with WINGS: it beats them, else they lie on its back
#property float RandomValue = 0                 // 0..1: not all beat at once

#vertex
out vec4 Place;                                 // in the world; openness
flat out uvec3 Look;                            // normal, colour, finish
void main() {
    vec4 normal = NormalAndOpenness();
    uint finish = DetailBytes.x & 255u;
    vec3 color = unpackUnorm4x8(ColorBytes).rgb;
    if (finish == 2u) color *= unpackUnorm4x8(Paint).rgb;
    if (finish == 3u) color *= unpackUnorm4x8(Trim).rgb;
    float left = EndDistance > 0. ? clamp(7. * (1. - distance(Origin(), Eye.xyz) / EndDistance), 0., 1.) : 1.;
    vec3 at = Position * left;
#ifdef WINGS
    float wing = max(abs(at.x) - .07, 0.), beat = sin(Time * (11. + 3. * RandomValue) + RandomValue * 40.);
    at = mix(vec3(at.x - sign(at.x) * wing * .92, at.y + wing * .1, at.z - wing * .35),
             vec3(at.x - sign(at.x) * wing * .2 * abs(beat), at.y + wing * beat * .8, at.z), Flies);
#endif
    at.xz += sin(Time * vec2(1.3, 1.7) + Origin().xz * .3) * (Sway * at.y);
    if (finish == 20u) at += vec3(.16, 0, .05) * sin(Time * 3.1 + dot(at, vec3(1.1)));
    if (finish == 21u) {                        // which set it belongs to: see game/city/Signals.h
        ivec2 crossing = ivec2(round(Origin().xz / 150.));
        bool alongZ = abs(NormalToWorld(vec3(0, 0, 1)).z) > .5;
        float lit = ((crossing.x + crossing.y) & 1) == int(alongZ) ? SignalLights.y : SignalLights.x;
        bool isLit = lit == (color.g < .4 ? 0. : color.r > .6 ? 1. : 2.);
        color *= isLit ? 1. : .28;
        finish = isLit ? 9u : 0u;
    }
    Place = vec4(ToWorld(at), normal.w);
    Look = uvec3(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), packUnorm4x8(vec4(color, 1)), finish);
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in uvec3 Look;
layout(location = 0) out vec4 Result;
#include "shared/Finishes.glsl"

void main() {
    Surface s;
    s.Normal = unpackSnorm4x8(Look.x).xyz;
    s.Albedo = ToLight(unpackUnorm4x8(Look.y).rgb);
    s.Albedo = Snowed(s.Albedo, Place.xyz, s.Normal.y, Place.w);
    s.Place = Place.xyz;
    s.Way = Place.xyz - Eye.xyz;
    s.Distance = length(s.Way);
    s.Way /= s.Distance;
    if (Hides(s.Way, s.Distance) > Grain()) discard;
    s.Sun = SunAt(s.Place, s.Normal);
    s.Ground = GroundAt(s.Place.xz).xy;
    s.Open = Openness(s.Ground.x, s.Place.y);
#ifdef PLACE
    s.Open = max(s.Open, .45);                  // they stand free, also between houses
#endif
    float corner = Place.w;
    s.Corner = mix(corner * corner * (3. - 2. * corner), corner, .5);
    s.Light = SunColor.rgb * (max(dot(s.Normal, SunDirection.xyz), 0.) * s.Sun) + ShadeLight(s.Normal, s.Open) * s.Corner +
              LampsAt(s.Ground.y, s.Place.y) * corner;
    Result = vec4(Fogged(Rained(Shown(s, Look.z), s.Way, s.Normal.y, corner), s.Way, s.Distance), 1);
}
