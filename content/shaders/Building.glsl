// Walls with windows by formula. What a face is made of comes from `Facing` in content/modelling/Masonry.h.
#include "City.glsl"
#keywords WINDOW_FRAMES SHOPS BOXES HOLES BROKEN INTERIOR_MAPPING // the last one: each window has a room
#instanced color Wall = 1
#instanced color Accent = 1
#instanced float Seed = 0.5
#property float NightAlpha = 10                 // how much windows glow
// From afar a few boxes are left of each design, all drawn with one mesh: see content/city/BuildingForms.cpp.
#instanced float Index = 0                      // of the design
#property vec4 Boxes[192] = 0                   // of each: low and high corner as shares of the whole, colour of its roof
#property vec4 Facades[64] = 0                  // of each design: colour, details, more details, size of a window's field
#property vec4 HoleCenters[10] = 0              // where the wall is open; its size, 0: closed
#property float HoleCount = 0
#property float Strain = 0                      // 1: it falls. Cracks run out of the holes
#property vec4 Indoors = 0                      // the lamps around broken pieces, and how much they count
#include "shared/Broken.glsl"
#include "shared/ShopFront.glsl"

#vertex
// The vertex stage runs on one core: it moves points, and hands on packed what the pixels unpack.
out vec4 Place;                                 // in the world; openness
out vec2 Bay;                                   // counts windows along and up
flat out uvec4 Look;                            // normal, colour, details
flat out uvec3 Own;                             // wall, accent, seed
#ifdef BROKEN
out vec3 Whole;                                 // where it was while the house stood
#endif
void main() {
    vec4 normal = NormalAndOpenness();
#ifdef BOXES
    int design = int(Index), box = (design * 4 + int(Uv.x)) * 3;
    vec3 low = Boxes[box].xyz, high = Boxes[box + 1].xyz;
    vec2 field = Facades[design * 4 + 3].xy;
    float width = length(vec3(PlaceX.x, PlaceY.x, PlaceZ.x)) * (high.x - low.x),
          depth = length(vec3(PlaceX.z, PlaceY.z, PlaceZ.z)) * (high.z - low.z);
    Place = vec4(ToWorld(mix(low, high, Position)), normal.w);
    Bay = vec2(abs(normal.x) > .5 ? Position.z * round(depth / field.x) : Position.x * round(width / field.x), Place.y / field.y);
#else
    vec3 position = Position;
#ifdef BROKEN
    Whole = ToWorld(position);
    vec3 middle = ToWorld(MoveWithCell(position, normal.xyz));
    Place = vec4(ClearOfEye(ToWorld(position), middle), normal.w);
#else
    Place = vec4(ToWorld(position), normal.w);
#endif
    Bay = Uv;
#endif
    Look = uvec4(packSnorm4x8(vec4(NormalToWorld(normal.xyz), 0)), ColorBytes, DetailBytes);
#ifdef BOXES
    bool isRoof = normal.y > .5 || Boxes[box].w > .5;      // spires are roof all round
    Look.y = packUnorm4x8(isRoof ? Boxes[box + 2] : Facades[design * 4]);
    Look.zw = isRoof ? uvec2(0) : uvec2(packUnorm4x8(Facades[design * 4 + 1]), packUnorm4x8(Facades[design * 4 + 2] * vec4(1, 0, 1, 1)));
#endif
    Own = uvec3(Wall, Accent, floatBitsToUint(Seed));
    gl_Position = ToClip * vec4(Place.xyz, 1);
}

#fragment
#if defined HOLES || defined BROKEN
// Panes that have burst, up to the jagged rest in their frames. `share`: how many of them.
float Smashed(vec2 bay, vec2 window, float share, float seed) {
    vec2 own = floor(bay), at = (fract(bay) - .5) / max(.5 * window, vec2(.01));
    float ray = floor(atan(at.y, at.x) * 3.5 + 12.), rest = .72 + .4 * Hash(vec2(ray, own.x + own.y * 7.));
    return step(Hash(own * 1.7 + seed * 13.), share) * step(max(abs(at.x), abs(at.y)), rest);
}
#endif

#ifdef HOLES
// Jagged rays around each hole that fork on their way, as far as the wall is strained. 1: a gap. `near`: 1 at a hole, 0
// where the cracks end.
float CracksAt(vec3 place, vec3 normal, out float near) {
    const float rays = 7.;
    float crack = near = 0.;
    vec2 metres = vec2(fwidth(dot(place.xz, vec2(-normal.z, normal.x))), fwidth(place.y)) * .8;     // of a pixel
    for (int i = 0; i < int(HoleCount); ++i) {
        vec3 off = place - HoleCenters[i].xyz;
        vec2 on = vec2(dot(off.xz, vec2(-normal.z, normal.x)), off.y);
        float far = length(on), reach = 5. + 46. * Strain;
        if (HoleCenters[i].w < .5 || far > reach || abs(dot(off, normal)) > 2.) continue;
        near = max(near, 1. - far / reach);
        float turn = atan(on.y, on.x) * rays * .15915 + float(i) * .37, chance = Hash(vec2(floor(turn + rays), float(i)));
        float ends = reach * (.4 + .6 * chance), forks = ends * (.3 + .2 * chance);
        float bend = (abs(fract(far * .19 + chance * 7.) - .5) - .25) * 3.4 + (abs(fract(far * .73 + chance * 3.) - .5) - .25) * 1.1;
        float aside = (fract(turn) - .5) * far * 6.2832 / rays - bend * min(far * .2, 1.);
        float fork = far > forks ? aside - (far - forks) * (chance > .5 ? .6 : -.6) : 9.;
        float width = (.16 + .42 * Strain) * (1. - far / ends), pixel = max(.02, dot(abs(on.yx), metres) / far);
        float seen = max(width, .5 * pixel);                                   // thinner than a pixel it grows paler, not shorter
        crack = max(crack, clamp(max(seen - abs(aside), .7 * seen - abs(fork)) / pixel + .5, 0., 1.) * clamp(width / seen, 0., 1.));
    }
    return crack;
}
#endif
in vec4 Place;
in vec2 Bay;
flat in uvec4 Look;
flat in uvec3 Own;
#ifdef BROKEN
in vec3 Whole;
#endif
layout(location = 0) out vec4 Result;

#ifdef INTERIOR_MAPPING
/// The room behind a pane, 5 m deep: a ray through the glass ends at its back, a side, the floor or the ceiling.
vec3 RoomBehind(vec3 way, vec3 normal, vec2 pane, float seed) {
    vec2 right = vec2(-normal.z, normal.x);
    float along = dot(Place.xz, right), height = Place.y;
    vec2 slope = vec2(dFdx(along), dFdy(along)), rise = vec2(dFdx(height), dFdy(height));
    vec2 baysPerMetre = vec2(dot(vec2(dFdx(Bay.x), dFdy(Bay.x)), slope) / max(dot(slope, slope), 1e-9),
                             dot(vec2(dFdx(Bay.y), dFdy(Bay.y)), rise) / max(dot(rise, rise), 1e-9));
    vec3 into = vec3(vec2(dot(way.xz, right), way.y) * baysPerMetre, max(-dot(way, normal), .02) / 5.);
    vec3 from = vec3(fract(Bay), 0), steps = abs(vec3(step(0., into.xy), 1) - from) / max(abs(into), vec3(1e-4));
    vec3 at = from + into * min(steps.x, min(steps.y, steps.z));
    float isBack = step(steps.z, min(steps.x, steps.y)), isLevel = step(steps.y, min(steps.x, steps.z));
    float chance = Hash(pane + seed * 53.), other = Hash(pane.yx + seed * 71.);
    vec3 room = mix(vec3(.66, .54, .40), chance > .75 ? vec3(.30, .44, .46) : vec3(.70, .66, .58), step(.4, chance)) * (.55 + .45 * isBack);
    room = mix(room, at.y > .5 ? vec3(.90, .86, .78) : vec3(.26, .14, .08), isLevel);
    float picture = step(abs(at.x - .8 + .6 * other), .10) * step(abs(at.y - .62), .09);
    room = mix(room, other > .5 ? vec3(.50, .26, .18) : vec3(.20, .34, .38), isBack * picture);
    return room * (1. - .3 * at.z);
}
#endif

void main() {
    vec3 normal = unpackSnorm4x8(Look.x).xyz;
    float isNoWall = 0.;
#ifdef BROKEN
    for (int i = 0; i < int(HoleCount); ++i) {
        vec3 off = Whole - HoleCenters[i].xyz;
        if (dot(off, off) < 2.72 * HoleCenters[i].w * HoleCenters[i].w) discard;
    }
#endif
#ifdef HOLES
    for (int i = 0; i < int(HoleCount); ++i) {
        vec3 off = Place.xyz - HoleCenters[i].xyz;
        isNoWall = max(isNoWall, step(dot(off, off), 30.) * step(.5, HoleCenters[i].w));   // what stayed around it
        if (dot(off, off) < 2.72 * HoleCenters[i].w * HoleCenters[i].w) discard;
    }
    // Arcades and shops reach into the rooms between the two ends. Windows beside them stay, seen from the street.
    for (int i = 0; i < int(HoleCount); i += 2) {
        vec3 way = HoleCenters[i + 1].xyz - HoleCenters[i].xyz, off = Place.xyz - HoleCenters[i].xyz;
        float along = dot(off, way) / dot(way, way), metre = inversesqrt(dot(way, way));
        off -= way * along;
        bool isInside = along > (HoleCenters[i].w > .5 ? .4 : 1.) * metre && along < 1. - .4 * metre &&
                        max(max(abs(off.x), abs(off.y)), abs(off.z)) < 3.95 && dot(off, normal) < 2.;
        float before = max(-along, along - 1.) / metre;                        // metres outside of its front
        bool isOpen = HoleCenters[along < 0. ? i : i + 1].w > .5;
        bool isBefore = before > (dot(off, off) < 10. ? .05 : .35) && before < 3.;
        if (isOpen && isBefore && max(max(abs(off.x), abs(off.y)), abs(off.z)) < 4.) discard;  // awnings, lamps, ledges
        bool isFront = min(along, 1. - along) < metre;                         // shop windows stay around the edge of the hole
        vec2 eye = Eye.xz - HoleCenters[i].xz;                                 // from beside the rooms, lintels hide them
        bool isLintel = normal.y < -.5 && dot(off.xz, off.xz) > 10.5 && abs(eye.x * way.z - eye.y * way.x) * metre > 4.;
        if (isInside && !isLintel && (!isFront || dot(off, off) < 12.)) discard;
    }
#endif
    vec4 own = unpackUnorm4x8(Look.y), window = unpackUnorm4x8(Look.z), more = unpackUnorm4x8(Look.w);
    vec3 accent = unpackUnorm4x8(Own.y).rgb;
    vec3 wall = own.rgb * (own.a < .25 ? vec3(1) : own.a < .75 ? unpackUnorm4x8(Own.x).rgb : accent);
    wall = ToLight(wall);
    float seed = uintBitsToFloat(Own.z), band = window.z, lit = window.w, tint = more.x, glow = more.y;

    vec3 way = Place.xyz - Eye.xyz;
    float distance = length(way);
    way /= distance;
#ifdef WINDOW_FRAMES
    isNoWall = max(isNoWall, max(step(.2, abs(normal.y)), step(.01, glow)));   // awnings and signs
    if (max(Hides(way, distance) * isNoWall, IsOpen(way, distance)) > Grain()) discard;
#endif

    // The share of glass in this pixel.
    vec2 blur = max(Covered(Bay), vec2(1e-3));
    float across = Stripes(Bay.x, window.x, blur.x), up = Stripes(Bay.y, window.y, blur.y), glass = across * up;

    // Far windows are lit in groups, or the night city turns brown.
    float group = 1. + step(350., distance) + 2. * step(900., distance);
    vec2 pane = floor(Bay / group);
    float chance = Hash(pane + seed * 97.), crisp = clamp(1.7 - 1.5 * max(blur.x, blur.y) / group, 0., 1.);

    // The wall: accents between the windows, or dark panels above and below them; near ones have light frames.
    vec3 panel = window.y > 0. ? wall * .28 : vec3(.84, .82, .76);            // white stripes on cloth
    vec3 albedo = band > .5 ? mix(wall, panel, across * (1. - up)) : mix(wall, ToLight(accent), band * up * (1. - across) * 1.4);
#ifdef WINDOW_FRAMES
    vec2 apart = abs(fract(Bay) - .5), outside = apart - .5 * window.xy;
    float frame = (.16 - max(outside.x * 2.6, outside.y * 4.)) / max(blur.x * 2.6, .02) + .5;
    frame = (1. - glass) * clamp(frame, 0., 1.) * step(.01, window.x) * step(window.x, .9);
    albedo = mix(albedo, min(albedo * 1.5 + .10, vec3(.92)), frame);

    // Walls are put together from slabs, no two of them quite alike.
    vec2 joint = clamp((apart - .49) / blur + .5, 0., 1.);
    albedo *= 1. - crisp * (.25 * max(joint.x, joint.y) + .16 * (chance - .5));
#endif

    albedo *= 1. - .5 * step(Place.y, .55) * step(normal.y, .5);               // a course of dark stone at the foot

#ifdef SHOPS
    float isShop = step(.75, own.a) * step(own.a, .9);
    vec3 inward = vec3(dot(way.xz, vec2(-normal.z, normal.x)), way.y, -dot(way, normal));
    ShopFront shop = ShopAt(Bay, blur, inward, ToLight(accent), seed, glow > 0.);
    albedo = mix(albedo, shop.Paint, isShop);
#endif

    float smashed = 0., powered = 1.;
#ifdef HOLES
    if (Strain > 0. && abs(normal.y) < .5) {
        float near, gap = CracksAt(Place.xyz, normal, near);
        albedo *= 1. - .88 * gap;
        glass *= 1. - gap;
        smashed = Smashed(Bay, window.xy, near * (.4 + .7 * Strain), seed);
        powered = step(.85 * Strain, Hash(pane + seed * 17.));                 // lamps go out everywhere; the last ones flicker
        powered *= 1. - .8 * step(.7, Strain) * step(.6, Hash(pane + floor(Time * 8.)));
    }
#endif
#ifdef BROKEN
    smashed = Smashed(Bay, window.xy, .6, seed);                                    // as it looked before it fell
    powered = 0.;
#endif

    albedo = Snowed(albedo, Place.xyz, normal.y, Place.w);
    vec2 ground = GroundAt(Place.xz + normal.xz * 2.).xy;
    float open = Openness(ground.x, Place.y), sun = SunAt(Place.xyz, normal) * smoothstep(.25, .7, Place.w);    // none in corners
    float corner = Place.w * clamp(.62 + .16 * Place.y, 0., 1.);               // darker where it meets the ground
    vec3 light = SunColor.rgb * (max(dot(normal, SunDirection.xyz), 0.) * sun) + ShadeLight(normal, open) * corner + LampsAt(ground.y, Place.y);
    open *= Place.w;
#ifdef BROKEN
    light = mix(light, Indoors.rgb * (.62 + .3 * normal.y), Indoors.w);
#endif
    vec3 color = albedo * light;

    // Glass: a dark pane that mirrors the sky, its top in the shade of the wall; blinds here and there, lamps at night.
    vec3 mirrored = reflect(way, normal);
    float grazing = 1. + dot(way, normal), mirrors = .16 + .16 * tint + .7 * grazing * grazing * grazing;
    // Low rays meet the houses opposite; the narrower the street and the lower the window, the more of them.
    float overRoofs = smoothstep(0., .12, mirrored.y - .9 * (1. - open));
    vec3 sky = mix(AmbientEquator.rgb + SunColor.rgb * vec3(.10, .13, .17), SkyColor(mirrored), .35 + .65 * overRoofs);
    sky += SunColor.rgb * (sun * 4. * smoothstep(.995, .9995, dot(mirrored, SunDirection.xyz)));
    float blind = mix(.12, smoothstep(.70, .95, chance) * .5, crisp);
    float recess = 1. - .45 * crisp * smoothstep(.5 + .5 * window.y - .16, .5 + .5 * window.y - .05, fract(Bay.y));
    vec3 inside = mix(vec3(.055, .075, .10), vec3(.05, .17, .22), tint) * light * 1.6;
    vec3 lamp = WindowLight.rgb;
#ifdef INTERIOR_MAPPING
    vec3 home = RoomBehind(way, normal, pane, seed);
    vec4 chances = fract(chance * vec4(7., 13., 23., 41.));                    // curtains, more or less drawn
    float aside = abs(fract(Bay.x) - .5) / (.5 * window.x + .01), folds = .9 + .1 * sin(Bay.x * 90.);
    vec3 cloth = mix(vec3(.88, .82, .70), chances.z > .5 ? vec3(.62, .30, .22) : vec3(.30, .48, .46), step(.6, chances.w));
    home = mix(home, cloth * folds, step(.95 - .75 * chances.x, aside) * step(.4, chances.y) * step(window.x, .7));
    inside = mix(inside, home * light * .7, crisp);
    lamp *= mix(vec3(1), home * 1.25, crisp);
    mirrors *= 1. - .2 * crisp;
#endif
    vec3 shown = (mix(inside, sky * open, mirrors) + albedo * light * blind * .45) * recess;
    float share = min(LitWindows * lit * (1. + step(.9, lit)), 1.), isLit = mix(share, step(1. - share, Hash(pane.yx + seed * 31.)), crisp);
    shown += lamp * (.1 * NightAlpha * powered) * isLit * (.55 + .9 * chance * crisp);
    shown = mix(shown, vec3(.012, .010, .009), smashed);

#ifdef SHOPS
    wall = mix(wall, shop.Paint, isShop);
    shown = mix(shown, mix(shop.Room * (.8 + .5 * LitWindows), sky * open, mirrors * .5), isShop);
    glass = mix(glass, shop.Glass, isShop);
#endif
    color = mix(color, shown, glass) + wall * glow * LitWindows * 4.;
    color = Rained(color, Place.xyz, way, normal.y, Place.w);
    Result = vec4(Fogged(HazeBelow(color, Place.y), way, distance), 1);
}
