// How streets and squares are painted. Lanes run along the borders of the chunks.

const vec2 SquareMiddle = vec2(75, -75);
const vec3 Asphalt = vec3(.46, .46, .49), Parking = vec3(.52, .51, .53), Track = vec3(.25, .60, .60), Yellow = vec3(.96, .76, .26);

/// Lanes from the middle outward; `u.x` across, `u.y` along. `toCrossing` is the distance from the next avenue's middle.
vec3 Road(vec2 u, vec2 blur, float toCrossing, float side) {
    float x = abs(u.x), wide = max(blur.x, blur.y), isOpen = clamp((toCrossing - 15.) / wide + .5, 0., 1.);
    vec3 c = mix(Asphalt, Track, Band(x, 4.3, 5.5, blur.x) * isOpen * .85);
    c = mix(c, Parking, Band(x, 5.6, 8., blur.x) * isOpen);
    float lines = Band(x, 5.5, 5.64, blur.x) + Band(x, 5.6, 8., blur.x) * (1. - Stripes(u.y / 8., .98, blur.y / 8.));
    c = mix(c, vec3(.92), lines * isOpen);
    c = mix(c, Yellow, Band(x, .08, .24, blur.x) * isOpen);
    float zebra = Band(toCrossing, 10.2, 13.8, wide) * Stripes(u.x / 1.2, .55, blur.x / 1.2) * clamp((7.4 - x) / blur.x + .5, 0., 1.);
    float stop = Band(toCrossing, 14.6, 15.1, wide) * clamp((4.2 - x) / blur.x + .5, 0., 1.) * step(0., u.x * sign(u.y) * side);
    return mix(c, vec3(.93), max(zebra, stop));
}

/// `inner` is what lies between the pavements; `kind` 0 paving, 0.5 lawn, 1 the square.
vec3 StreetPaint(vec2 p, vec3 inner, float kind) {
    vec2 blur = max(fwidth(p), vec2(.01));
    float wide = max(blur.x, blur.y);

    // Slabs, tufts of grass, or the rings of the square.
    float slabs = Stripes(p.x / 4., .96, blur.x / 4.) * Stripes(p.y / 4., .96, blur.y / 4.);
    float isLawn = step(.3, kind) * step(kind, .7), tuft = Hash(floor(p / 6.)) * clamp(1.4 - wide * .25, 0., 1.);
    vec3 color = inner * mix(mix(.90, 1., slabs), .95 + .10 * tuft, isLawn);
    float radius = length(p - SquareMiddle);
    color = mix(color, vec3(.80, .52, .42), step(.7, kind) * Stripes(radius / 9., .30, wide / 9.) * .75);

    // Avenues run along the borders of the chunks.
    vec2 q = mod(p + 75., 150.) - 75., away = abs(q);
    bool alongZ = away.x < away.y;
    float toStreet = min(away.x, away.y), toCrossing = max(away.x, away.y);
    vec2 u = alongZ ? q : q.yx, uBlur = alongZ ? blur : blur.yx;
    vec3 pavement = vec3(.80, .77, .72) * mix(.93, 1., Stripes(u.y / 2., .95, uBlur.y / 2.));
    color = mix(color, pavement, clamp((12. - toStreet) / wide + .5, 0., 1.));
    color = mix(color, vec3(.93, .91, .87), Band(toStreet, 8., 8.4, wide) * .9);
    color = mix(color, Road(u, uBlur, toCrossing, alongZ ? 1. : -1.), clamp((8. - toStreet) / wide + .5, 0., 1.));
    return color;
}
