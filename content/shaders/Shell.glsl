// Violet stone as thin as glass, that once lay over somebody: a hole in it has his shape. See content/story/cast/Shell.h.
#include "City.glsl"
#queue Transparent
#state blend premultiplied cull none depth test
#property vec4 HisWay = 0 0 1 0                 // where he looked
#keywords SHAFT                                 // not the glass but the light that comes through the hole: many layers of it
#property float Shaft = 0                       // how strong that is
#property float Filled = 0                      // 1: somebody is in it, and no light comes through
#property float Aflame = 0                       // from its edge to his hole, where fire has got to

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

#include "shared/HisShape.glsl"

/// The nearest facet, and how far its edge is.
vec2 Facet(vec2 p) {
    vec2 cell = floor(p);
    float first = 81., second = 81.;                                // squared
    vec2 nearest = cell;
    for (int i = 0; i < 9; ++i) {
        vec2 other = cell + vec2(i % 3, i / 3) - 1., way = other + vec2(Hash(other), Hash(other + 31.)) - p;
        float away = dot(way, way);
        if (away < first) {
            second = first;
            first = away;
            nearest = other;
        } else
            second = min(second, away);
    }
    return vec2(Hash(nearest + 7.), sqrt(second) - sqrt(first));
}

void main() {
    float hole = Hole(On);
#ifdef SHAFT
    float light = smoothstep(.01 + .05 * Away, -.01 - .02 * Away, hole) * (1. - Away) * (1. - Away) * (1. - Filled);
    Result = vec4(SunColor.rgb * vec3(1., .80, .92) * (light * (Away < .01 ? 1.2 : Shaft)), 0);       // brightest in the hole itself
#else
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
    if (Aflame > 0.) {
        float front = hole - mix(5.6, -.3, Aflame) + .9 * (fine.x - .5) + .12 * sin(Time * 9. + fine.x * 30.);
        if (front > .5) discard;
        color += vec3(5., 1.5, .22) * exp(-4. * abs(front)) + vec3(1.4, .35, .05) * exp(-.9 * abs(front));
    }
    float solid = clamp(.52 + .4 * grazing + .4 * rim + .3 * broken + .2 * seam, 0., .96);
    Result = vec4(color, solid);
#endif
}
