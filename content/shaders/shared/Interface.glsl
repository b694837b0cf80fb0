// What the shapes of the interface have in common.
#include "shared/Canvas.glsl"
#fragment
const float Slope = 1. / 6.;                    // of every cut, as of the letters
const vec3 CapeColor = vec3(.980, .102, .439);

/// Units outside of a box with rounded corners, whose sides lean.
float LeaningBox(vec2 p, vec2 size, float radius, float lean) {
    p.x -= lean * p.y;
    vec2 q = abs(p) - size * .5 + radius;
    return min(max(q.x, q.y), 0.) + length(max(q, 0.)) - radius;
}

/// The cape's flat folds: `along` it, and `across` from -0.5 to 0.5.
vec3 Folds(float along, float across) {
    vec2 cell = floor(vec2(along + across * .55, along * .8 - across * .8 + .4));
    float shade = fract(sin(cell.x * 12.99 + cell.y * 78.23) * 437.585);
    return mix(vec3(.86, .03, .35), vec3(1., .17, .49), shade);
}
