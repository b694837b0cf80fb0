// How streets and squares are painted. Lanes run along the borders of the chunks.

const vec2 SquareMiddle = vec2(75, -75);
const vec3 Asphalt = vec3(.46, .46, .49), Parking = vec3(.52, .51, .53), Track = vec3(.25, .60, .60), Yellow = vec3(.96, .76, .26);

/// Lanes from the middle outward; `u.x` across, `u.y` along. `toCrossing` is the distance from the next avenue's middle.
vec3 Road(vec2 u, vec2 blur, float toCrossing, float side) {
    float x = abs(u.x), wide = max(blur.x, blur.y), isOpen = clamp((toCrossing - 15.) / wide + .5, 0., 1.);
    // Mended patches, and where wheels have run.
    float mended = step(.80, Hash(floor(vec2(u.x * .25 + 9., u.y * .11)))) * clamp(1.5 - wide * .5, 0., 1.) * isOpen;
    vec3 c = Asphalt * (1. - .07 * mended + .07 * Band(abs(x - 2.35), .55, 1.15, blur.x + .5) * isOpen);
    c = mix(c, Track, Band(x, 4.3, 5.5, blur.x) * isOpen * .85);
    c = mix(c, Parking, Band(x, 5.6, 8., blur.x) * isOpen);
    float lines = Band(x, 5.5, 5.64, blur.x) + Band(x, 5.6, 8., blur.x) * (1. - Stripes(u.y / 8., .98, blur.y / 8.));
    c = mix(c, vec3(.92), lines * isOpen);
    c = mix(c, Yellow, Band(x, .08, .24, blur.x) * isOpen);
    // The kerb's shade, with a drain here and there; lids in the lanes.
    float drain = Stripes(u.y / 25., .03, blur.y / 25.);
    float grille = drain * Stripes(x / .11, .55, blur.x / .11);
    c *= 1. - Band(x, 7.87 - .35 * drain, 8., blur.x) * (.3 + .4 * grille);
    c *= 1. - .16 * clamp((.34 - length(vec2(x - 2.35, mod(u.y, 37.) - 18.))) / wide + .5, 0., 1.);
    float zebra = Band(toCrossing, 10.2, 13.8, wide) * Stripes(u.x / 1.2, .55, blur.x / 1.2) * clamp((7.4 - x) / blur.x + .5, 0., 1.);
    float stop = Band(toCrossing, 14.6, 15.1, wide) * clamp((4.2 - x) / blur.x + .5, 0., 1.) * step(0., u.x * sign(u.y) * side);
    return mix(c, vec3(.93), max(zebra, stop));
}

/// `inner` is what lies between the pavements; `kind` 0 paving, 0.2 a yard without trees, 0.5 lawn, 1 the square.
vec3 StreetPaint(vec2 p, vec3 inner, float kind) {
    vec2 blur = max(Covered(p), vec2(.01));
    float wide = max(blur.x, blur.y);

    // Avenues run along the borders of the chunks.
    vec2 q = mod(p + 75., 150.) - 75., away = abs(q);
    away = mix(away, vec2(75), step(1208., abs(p.yx)));                        // none leads out to the shore
    bool alongZ = away.x < away.y;
    float toStreet = min(away.x, away.y), toCrossing = max(away.x, away.y);
    vec2 u = alongZ ? q : q.yx, uBlur = alongZ ? blur : blur.yx;

    // Slabs, each a little lighter or darker than the next; lawns are mown in stripes.
    float onPavement = clamp((12. - toStreet) / wide + .5, 0., 1.), isLawn = step(.3, kind) * step(kind, .7) * step(12., toStreet);
    vec2 slabs = toStreet > 12. ? vec2(.5 - .33 * isLawn) : alongZ ? vec2(1, .5) : vec2(.5, 1), at = p * slabs, atBlur = blur * slabs;
    float across = Stripes(at.x, .96 - .46 * isLawn, atBlur.x), joints = across * Stripes(at.y, .96, atBlur.y);
    float chance = Hash(floor(at)), tone = (chance - .5) * clamp(1.5 - wide * .7, 0., 1.);
    vec3 color = mix(inner, vec3(.78, .75, .70), onPavement);
    color *= mix(.88 + .12 * joints + .13 * tone, .94 + .10 * across, isLawn);
    // The trees drop a leaf here and there.
    vec2 off = (at - floor(at) - .15 - .7 * fract(chance * vec2(17., 43.))) / slabs;
    float leaf = clamp((.075 - abs(off.x + off.y) * .8 - abs(off.x - off.y) * .35) / wide + .5, 0., 1.) * clamp(2. - wide * 40., 0., 1.);
    color = mix(color, chance > .8 ? vec3(.86, .62, .30) : vec3(.52, .58, .30), leaf * onPavement * step(.55, chance));
    color = mix(color, vec3(.70, .60, .53), step(.7, kind) * Stripes(length(p - SquareMiddle) / 9., .30, wide / 9.) * .75);

    color *= 1. - .12 * Band(toStreet, 8.4, 8.8, wide);
    // Trees stand in squares of earth: every 36 m along each chunk.
    float along = mod(alongZ ? p.y : p.x, 150.);
    vec2 pit = abs(vec2(mod(along - 3., 36.) - 18., toStreet - 9.3));
    float inPit = max(pit.x, pit.y), isStreet = step(14., along) * step(along, 136.) * onPavement * (1. - Band(kind, .1, .3, .01));
    color = mix(color, vec3(.90, .87, .82), clamp((1.05 - inPit) / wide + .5, 0., 1.) * isStreet);
    color = mix(color, vec3(.42, .34, .25), clamp((.85 - inPit) / wide + .5, 0., 1.) * isStreet);
    color = mix(color, vec3(.95, .93, .89), Band(toStreet, 8., 8.4, wide) * .9);
    vec3 road = Road(u, uBlur, toCrossing, alongZ ? 1. : -1.);
    // Rubber, where wheels turn from one avenue into the other.
    road *= 1. - .10 * Band(abs(length(12. - away) - 9.65), .5, 1.2, wide + .4) * clamp((13. - toCrossing) / wide + .5, 0., 1.);
    return mix(color, road, clamp((8. - toStreet) / wide + .5, 0., 1.));
}
