// Nullite weakens him: its crystals grow in from the edges of the picture. First.a: how far. In a fight beside it they
// keep to the edge; who is trapped looks out between them.
#include "shared/Interface.glsl"
#fragment
vec4 Shade() {
    const float Cell = 150.;
    vec2 p = P / Cell;
    float nearest = 9., second = 9., tone = 0.;
    for (int i = 0; i < 9; ++i) {
        vec2 cell = floor(p) + vec2(i % 3 - 1, i / 3 - 1);
        vec2 seed = fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5);
        float d = length(cell + seed - p);
        if (d < nearest) { second = nearest; nearest = d; tone = seed.x; } else second = min(second, d);
    }
    vec2 edge = abs(P) / Size * 2.;
    float reach = max(edge.x, edge.y) + .25 * edge.x * edge.y + .3 * (tone - .5);
    float inward = .42 * First.a * First.a;
    float grown = smoothstep(1.06 - inward, 1.2 - inward, reach);
    float rim = 1. - smoothstep(.0, .06, second - nearest);
    vec3 color = mix(vec3(.2, .09, .42), vec3(.54, .28, 1.), tone * .7 + rim * .5);
    return vec4(color, grown * (.5 + .3 * tone + .3 * rim));
}
