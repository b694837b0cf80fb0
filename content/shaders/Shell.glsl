// Violet stone as thin as glass, that once lay over somebody: a hole in it has his shape. See content/story/cast/Shell.h.
#include "City.glsl"
#queue Transparent
#state blend premultiplied cull none depth test
#property vec4 HisWay = 0 0 1 0                 // where he looked
#property float Shaft = 0                       // 1: not the glass but the light that comes through the hole
#property float Filled = 0                      // 1: somebody is in it, and no light comes through

#vertex
out vec3 Place;
out vec2 On;                                    // metres from between his feet, as he stood there
out float Away;                                 // of light: 0 at the glass, 1 where it is gone
void main() {
    On = Uv;
    Place = ToWorld(Position);
    Away = VertexColor().r;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec2 On;
in float Away;
layout(location = 0) out vec4 Result;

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

/// The nearest facet, and how far its edge is.
vec2 Facet(vec2 p) {
    vec2 cell = floor(p);
    float first = 9., second = 9., chance = 0.;
    for (int i = 0; i < 9; ++i) {
        vec2 other = cell + vec2(i % 3, i / 3) - 1.;
        float away = distance(other + vec2(Hash(other), Hash(other + 31.)), p);
        if (away < first) {
            second = first;
            first = away;
            chance = Hash(other + 7.);
        } else
            second = min(second, away);
    }
    return vec2(chance, second - first);
}

void main() {
    float hole = Hole(On);
    if (Shaft > 0.) {
        float light = smoothstep(.01 + .05 * Away, -.01 - .02 * Away, hole) * (1. - Away) * (1. - Away) * (1. - Filled);
        Result = vec4(SunColor.rgb * vec3(1., .80, .92) * (light * Shaft), 0);
        return;
    }
    vec2 large = Facet(On * .85 + 3.), fine = Facet(On * 3.1);
    float edge = 5.2 - length((On - vec2(.1, 1.3)) * vec2(1.15, 1.)) - 1.9 * large.x + .3 * fine.x;
    if (hole < 0. || edge < 0.) discard;

    vec3 way = normalize(Place - Eye.xyz);
    float towards = max(dot(way, SunDirection.xyz), 0.), grazing = 1. - abs(dot(way, HisWay.xyz));
    float seam = smoothstep(.05, .0, large.y) * .7 + smoothstep(.06, .0, fine.y) * .25, rim = exp(-hole * 26.), broken = exp(-edge * 9.);
    vec3 violet = mix(vec3(.16, .05, .34), vec3(.34, .13, .62), large.x * .6 + fine.x * .4);
    vec3 through = SunColor.rgb * (.05 + .30 * pow(towards, 12.) + 1.3 * pow(towards, 160.) + 3. * pow(towards, 1800.));
    vec3 color = violet * (through + Ambient(HisWay.xyz) * .5 + .06) * (1. + .8 * seam);
    color += vec3(.75, .35, 1.) * ((rim * .9 + broken * .25 + seam * .08) * (.12 + through));
    float solid = clamp(.52 + .4 * grazing + .4 * rim + .3 * broken + .2 * seam, 0., .96);
    Result = vec4(color, solid);
}
