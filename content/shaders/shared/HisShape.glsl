// The hole that he left: see content/story/cast/Shell.h.

float Limb(vec2 p, vec2 from, vec2 to, float wide, float narrow) {
    vec2 way = to - from;
    float along = clamp(dot(p - from, way) / dot(way, way), 0., 1.);
    return distance(p, from + way * along) - mix(wide, narrow, along);
}
float Soft(float a, float b) {
    float h = clamp(.5 + (b - a) / .06, 0., 1.);
    return mix(b, a, h) - .03 * h * (1. - h);
}

/// Metres to the edge of his hole, and of the smaller one that he held; negative inside.
float Hole(vec2 p) {
    float head = length(p * vec2(1.1, 1.) - vec2(0, 1.70)) - .125;
    float trunk = Soft(Limb(p, vec2(-.17, 1.42), vec2(.17, 1.42), .085, .085), Limb(p, vec2(0, 1.5), vec2(0, .95), .13, .15));
    float falls = clamp((1.48 - p.y) / 1.25, 0., 1.), hem = .20 + .05 * sin(p.x * 11. + 1.) + .04 * sin(p.x * 5.);
    float cape = max((abs(p.x + .03 * falls) - .20 - .42 * pow(falls, .9)) * .9, max(hem - p.y, p.y - 1.47));
    float legs = min(Limb(p, vec2(-.09, .9), vec2(-.10, .0), .09, .06), Limb(p, vec2(.09, .9), vec2(.11, .02), .09, .06));
    float right = min(Limb(p, vec2(.20, 1.44), vec2(.31, 1.76), .07, .06), Limb(p, vec2(.31, 1.76), vec2(.335, 2.08), .06, .055));
    float left = min(Limb(p, vec2(-.20, 1.43), vec2(-.42, 1.16), .07, .06), Limb(p, vec2(-.42, 1.16), vec2(-.74, 1.11), .06, .05));
    float cone = min(max(abs(p.x - .335) - .008 - (p.y - 2.08) * .30, max(2.08 - p.y, p.y - 2.27)), distance(p, vec2(.335, 2.31)) - .075);
    float his = Soft(Soft(min(head, trunk), cape), min(min(legs, right), left));
    float small = length((p - vec2(-.60, 1.31)) * vec2(.74, 1.)) - .105;
    return min(min(his, cone), small);
}
