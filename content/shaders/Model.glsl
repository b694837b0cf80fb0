// Things and places made of solids. What each face is like is its finish: see content/modelling/Ink.h.
#include "City.glsl"
#keywords PLACE MATTE WINGS WRIGGLES BROKEN BOARD SCREEN VEHICLE // MATTE: nothing of it mirrors or shines
#instanced color Paint = 1                      // the colours that each copy has for itself
#instanced color Trim = 1
#property texture Waves = grey
#property vec4 TintColor = 1 1 1 1              // all its colours are multiplied by it
#property float Sway = 0                        // in the wind, metres for each metre of height
#property vec4 Hiding = 0                       // if it is to fade as a whole: how far from its foot it hides things, its height
#property float EndDistance = 0                 // metres at which copies are gone; before it they shrink
#include "shared/Broken.glsl"
// Billboards take holes: where, and how the board is turned there. Some show running pictures.
#property vec4 CrackParams[3] = 0
#property float CrackCount = 0
#property float CrackRadius = 1
#property texture Picture = grey
#property float BannerIndex = 0
#property vec4 Screen = 0                       // where it is seen: lower left corner, width and height in metres
#property vec4 SignalLights = 0                 // of the two sets of traffic lights: 0 red, 1 yellow, 2 green

#property vec4 HeatSphere = 0                   // of a vehicle: where a beam hit it, and how hot it is there
#property float Freeze = 0                      // 1: covered with ice
#property float Cold = 0                        // 1: what glows in it has gone out
#property float Flies = 0                       // with WINGS: it beats them, else they lie on its back
#property float RandomValue = 0                 // 0..1: not all beat at once

#vertex
out vec4 Place;                                 // in the world; openness
flat out uvec3 Look;                            // normal, colour and how much of it is there, finish
#ifdef SCREEN
out vec3 OnBoard;
#endif
void main() {
    vec4 normal = NormalAndOpenness();
#ifdef SCREEN
    OnBoard = vec3(abs(normal.z) > .5 ? Position.x : -abs(Position.z), Position.y, DetailBytes.x & 255u);
#endif
    uint finish = DetailBytes.x & 255u;
    vec3 color = unpackUnorm4x8(ColorBytes).rgb * TintColor.rgb;
    if (finish == 2u) color *= unpackUnorm4x8(Paint).rgb;
    if (finish == 3u) color *= unpackUnorm4x8(Trim).rgb;
    if (Cold > 0. && (finish == 9u || finish == 10u)) {
        color = mix(color, vec3(.16, .14, .14), Cold);
        if (Cold > .8) finish = 0u;
    }
    if (Cold > .8 && (finish == 5u || finish == 6u)) finish = 0u;
    float away = distance(Origin(), Eye.xyz);
    float left = EndDistance > 0. ? clamp(7. * (1. - away / EndDistance), 0., 1.) : LeftAt(away);
#ifdef BROKEN
    vec3 at = Position, middle = MoveWithCell(at, normal.xyz);
    bool isLamp = finish == 5u || finish == 6u || finish == 9u;
    if (isLamp && distance(at, Position) > .4) finish = 0u;                 // torn off, it has no current
    float end = FadeDistance < 1000000. ? max(FadeDistance, .01) : 100.;    // pieces end sooner than whole things
    at = mix(middle, at, clamp(7. * (1. - away / end), 0., 1.));
#else
    vec3 at = Position * left;
#endif
#ifdef WINGS
    float wing = max(abs(at.x) - .07, 0.), beat = sin(Time * (11. + 3. * RandomValue) + RandomValue * 40.);
    at = mix(vec3(at.x - sign(at.x) * wing * .92, at.y + wing * .1, at.z - wing * .35),
             vec3(at.x - sign(at.x) * wing * .2 * abs(beat), at.y + wing * beat * .8, at.z), Flies);
#endif
#ifdef WRIGGLES                                 // waves run along its back, faster while it crawls
    float wave = Time * 8. + at.z * 2.6 + dot(Origin(), vec3(1.1, .6, .9));
    at += vec3(.16 * sin(wave * .5), .11 * sin(wave), 0.);
#endif
    at.xz += sin(Time * vec2(1.3, 1.7) + Origin().xz * .3) * (Sway * at.y);
    if (Sway > 0.) at.xz += BlownAt(Origin()) * at.y;
    if (finish == 20u) at += vec3(.16, 0, .05) * sin(Time * 3.1 + dot(at, vec3(1.1)));
    if (finish == 24u) {                        // far from the eye it would break into dashes; its shadow stays thin
        float ahead = (ToClip * vec4(ToWorld(at), 1)).w;
        at += normal.xyz * max(0., ahead * .8 * TargetSize.w - .2);
        finish = 17u;
    }
    if (finish == 21u) {                        // which set it belongs to: see game/city/Signals.h
        ivec2 crossing = ivec2(round(Origin().xz / 150.));
        bool alongZ = abs(NormalToWorld(vec3(0, 0, 1)).z) > .5;
        float lit = ((crossing.x + crossing.y) & 1) == int(alongZ) ? SignalLights.y : SignalLights.x;
        bool isLit = lit == (color.g < .4 ? 0. : color.r > .6 ? 1. : 2.);
        color *= isLit ? 1. : .28;
        finish = isLit ? 9u : 0u;
    }
    Place = vec4(ToWorld(at), normal.w);
    float isThere = Hiding.y > 0. ? 1. - StandsBefore(Origin(), Hiding.xy) : 1.;
    Look = uvec3(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), packUnorm4x8(vec4(color, isThere)), finish);
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
in vec4 Place;
flat in uvec3 Look;
layout(location = 0) out vec4 Result;
#include "shared/Finishes.glsl"

#ifdef SCREEN
in vec3 OnBoard;
#endif
#ifdef BOARD
/// Around each hole the board is broken into thirteen splinters: each shifts what is painted on it, by metres, and lies
/// a little askew, so that it is brighter or darker.
vec3 Splintered(vec3 place) {
    vec3 broken = vec3(0, 0, 1);
    for (int i = 0; i < int(CrackCount); ++i) {
        vec4 hole = CrackParams[i];
        vec2 out_ = vec2(sin(hole.w), cos(hole.w));
        vec3 off = place - hole.xyz;
        vec2 at = vec2(off.x * out_.y - off.z * out_.x, off.y);
        float away = length(at) / CrackRadius;
        if (abs(dot(off.xz, out_)) > 1.5 || away > 3.2) continue;
        float turn = atan(at.y, at.x) * 2.0690143 + hole.x, edge = .5 - abs(fract(turn) - .5);
        vec2 chance = vec2(Hash(vec2(floor(turn), hole.y)), Hash(vec2(hole.z, floor(turn))));
        if (away < .72 + .35 * chance.x * edge * 2.) discard;
        float fades = clamp(1.5 - .5 * away, 0., 1.), ring = step(1.7 + .4 * chance.y, away);
        broken.xy += (fract(chance + ring * .37) - .5) * (.42 * fades);
        broken.z *= 1. + (fract(chance.x + ring * .61) - .5) * 1.1 * fades;
        broken.z *= mix(1., smoothstep(.0, .05, edge * away), fades);
    }
    return broken;
}
#endif

void main() {
    Surface s;
    s.Normal = unpackSnorm4x8(Look.x).xyz;
    s.Albedo = ToLight(unpackUnorm4x8(Look.y).rgb);
#ifdef BOARD
    vec3 broken = Splintered(Place.xyz);
#ifdef SCREEN
    vec2 at = (OnBoard.xy + broken.xy - Screen.xy) / Screen.zw;
    if (abs(OnBoard.z - 9.) < .5 && at == clamp(at, 0., 1.))
        s.Albedo = ToLight(texture(Picture, vec2(at.x, (clamp(at.y, .01, .99) + mod(BannerIndex, 3.)) / 3.)).rgb);
#endif
    s.Albedo *= broken.z;
#endif
#ifdef VEHICLE
    s.Albedo = mix(s.Albedo, vec3(.55, .74, .90), Freeze * (.75 + .2 * s.Normal.y));
#endif
    s.Albedo = Snowed(s.Albedo, Place.xyz, s.Normal.y, Place.w);
    s.Place = Place.xyz;
    s.Way = Place.xyz - Eye.xyz;
    s.Distance = length(s.Way);
    s.Way /= s.Distance;
#ifdef PLACE
    float facesHim = smoothstep(.74, .9, -dot(s.Normal, s.Way));   // a wall along which he looks stays whole
    float opens = max(StandsBefore(s.Way, s.Distance), FillsView(s.Way, s.Distance) * facesHim);
#else
    float opens = max(FillsView(s.Way, s.Distance), HidesHim(s.Way, s.Distance));   // not `IsOpen`: foes would be cut
#endif
    if (max(opens, 1. - unpackUnorm4x8(Look.y).a) > Grain()) discard;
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
    float soaked = Look.z == 16u ? .35 * corner : corner;                       // grass drinks most of it
    Result = vec4(Fogged(Rained(Shown(s, Look.z), s.Place, s.Way, s.Normal.y, soaked), s.Way, s.Distance), 1);
#ifdef VEHICLE
    vec3 fromHit = Place.xyz - HeatSphere.xyz;
    Result.rgb += vec3(4., .8, .12) * (clamp(HeatSphere.w, 0., 1.5) * exp(-2.5 * dot(fromHit, fromHit)));
#endif
}
