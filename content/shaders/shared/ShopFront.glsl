// The ground floor of a house: a shop every eight metres, with a window, a door, and a picture of what it sells, whose
// middle is its sign as well. See content/city/ShopWindows.h.
#property texture ShopWindows = black

#ifdef FRAGMENT
struct ShopFront {
    vec3 Paint, Room;                           // of its front and signs; what one sees through the glass
    float Glass;                                // the share of it
};

/// The room behind the glass: a counter, and a wall with shelves below a row of lamps. Places in metres.
vec3 ShopRoom(vec2 counter, vec2 wall, float number, float chance) {
    vec3 room = chance > .66 ? vec3(.40, .22, .11) : chance > .33 ? vec3(.13, .25, .26) : vec3(.44, .34, .20);
    room *= .75 + .35 * Hash(floor(wall * vec2(1.8, 1.1)) + number) - .3 * step(fract(wall.y * 1.1), .12);
    room = wall.y < .1 ? vec3(.16, .09, .05) : room;
    room += vec3(1.1, .8, .45) * (step(abs(wall.y - 2.95), .07) * step(.35, fract(wall.x * .6)));
    return counter.y < .75 && counter.x < 5.6 ? vec3(.24, .14, .08) : room;
}

/// 1 within so many metres of a place, to both sides and up and down. `sharp`: pixels in a metre.
float Pane(vec2 off, vec2 reach, vec2 sharp) {
    vec2 inside = clamp((reach - abs(off)) * sharp + .5, 0., 1.);
    return inside.x * inside.y;
}

/// `bay` counts shops, and up in shares of four metres; on a sign across the pavement in shares of the sign. `way` is that
/// of the eye's ray: along the wall, up, and into it.
ShopFront ShopAt(vec2 bay, vec2 blur, vec3 way, vec3 accent, float seed, bool isSign) {
    const vec3 cream = vec3(.88, .81, .68);
    float number = floor(bay.x), chance = Hash(vec2(number, seed * 61.)), side = fract(chance * 7.) < .5 ? 1. : -1.;
    vec2 at = vec2(fract(bay.x) * 8., bay.y * 4.), sharp = vec2(.125, .25) / blur;
    at.x = side > 0. ? at.x : 8.9 - at.x;                                      // some have their door on the left
    bool isBelow = at.y < 3.29 && !isSign;                                     // the band with the sign
    float glass = Pane(at - vec2(3.22, 1.8), vec2(2.12, 1.2), sharp) + Pane(at - vec2(6.4, 1.28), vec2(.55, .98), sharp) +
                  Pane(at - vec2(6.4, 2.71), vec2(.55, .29), sharp);            // a window, a door, and what is above it
    vec3 paint = chance < .5 ? accent : chance < .75 ? vec3(.035, .07, .11) : cream * .92;

    vec2 aside = vec2(way.x * side, way.y) / max(way.z, .25), counter = at + aside * .5;
    vec3 room = ShopRoom(counter, at + aside * 3., number, chance);

    // Signs: a round plate, and beside it lines for the letters that nobody reads.
    vec2 onPlate = isSign ? (vec2(fract(bay.x), bay.y) - .5) * vec2(2.2, 2.7) : (at - vec2(4.45, 3.65)) * 3.2;
    float plate = clamp((1.22 - length(onPlate)) * 8., 0., 1.);
    float lines = isSign ? 0. : step(abs(abs(onPlate.y) - .28), .11) * step(abs(abs(onPlate.x) - 4.6), 2.9);
    vec3 sign = mix(mix(paint, chance < .75 ? cream : accent, lines), cream, plate);

    // The picture has 48 × 24 units. It stands on the counter or fills the plate.
    float kind = mod(floor(seed * 12.) + number * 5., 12.), units = isBelow ? 11.3 : isSign ? 10. : 25.;
    vec2 spot = isBelow ? vec2(counter.x - 1.1, 2.87 - counter.y) * units : vec2(24, 16) + onPlate * vec2(8, -8);
    vec2 place = (vec2(mod(kind, 4.), floor(kind / 4.)) + clamp(spot / vec2(48, 24), .004, .996)) / vec2(4, 3);
    vec4 edges = textureLod(ShopWindows, vec2(place.x, 1. - place.y), 0.) - .5;
    vec4 colors = clamp(edges * min(6. * sharp.y / units, 120.) + .5, 0., 1.);
    colors *= isBelow ? step(abs(spot.x - 24.), 24.) * step(abs(spot.y - 12.), 12.) : plate;
    vec3 shown = mix(isBelow ? room : sign, vec3(.015, .24, .27), colors.x);
    shown = mix(shown, vec3(.89, .45, .04), colors.y);
    shown = mix(shown, vec3(.74, .11, .055), colors.z);
    shown = mix(shown, vec3(.93, .84, .70), colors.w);
    return ShopFront(isBelow ? paint * .8 : shown, shown, isBelow ? glass : 0.);
}
#endif
