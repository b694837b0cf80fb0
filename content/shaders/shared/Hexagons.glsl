/// Distance to the nearest seam between hexagons of width 1.
float Seam(vec2 p) {
    const vec2 grid = vec2(1, 1.7320508);
    vec2 a = mod(p, grid) - .5 * grid, b = mod(p + .5 * grid, grid) - .5 * grid;
    vec2 q = abs(dot(a, a) < dot(b, b) ? a : b);
    return .5 - max(q.x, dot(q, vec2(.5, .8660254)));
}
