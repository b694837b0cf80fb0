// Violet stone that grows over somebody, cracks, and flies apart. All of it sticks to him: it is told in the axes of his
// hips.
#include "City.glsl"
#include "shared/Lamps.glsl"
#property vec4 Middle = 0                       // his hips; metres by which the stone lies above him
#property vec4 Turned = 0 0 0 1                 // how they are turned, as a quaternion
#property vec4 Touch = 0                        // where it began, in his axes; metres that it has grown from there
#property float Cracked = 0                     // metres that cracks have run from there
#property float Flown = 0                       // metres that its pieces have flown
#property float Beat = 0                        // how much light there is inside

vec3 Turn(vec4 by, vec3 v) { return v + 2. * cross(by.xyz, cross(by.xyz, v) + by.w * v); }
vec3 Chances(vec3 cell) {
    cell = fract(cell * vec3(.1031, .1030, .0973));
    cell += dot(cell, cell.yxz + 33.33);
    return fract((cell.xxy + cell.yxx) * cell.zyx);
}

#vertex
out vec3 Place;
out vec3 Normal;
out vec3 Own;
out vec3 Piece;
flat out vec3 Whole;
void main() {
    const float Size = .13;
    vec3 at = ToWorld(Position), normal = NormalToWorld(NormalAndOpenness().xyz);
    vec4 back = Turned * vec4(-1, -1, -1, 1);
    Own = Turn(back, at - Middle.xyz);
    Piece = floor(Own / Size + .3 * sin(Own.yzx * 21.));
    Whole = Piece;
    vec3 chances = Chances(Piece + 40.), out_ = normalize((Piece + .5) * Size * vec3(1, .5, 1) + (chances - .5) * .3);
    Place = at + normal * (Middle.w * (.6 + .8 * chances.x)) + Turn(Turned, out_) * (Flown * (.35 + chances.y));
    Normal = normal;
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec3 Normal;
in vec3 Own;
in vec3 Piece;
flat in vec3 Whole;
layout(location = 0) out vec4 Result;

/// The nearest facet, and how far its edge is. It lies in one of 27 cells: who looks at fewer saves the time.
vec4 Facet(vec3 p, int cells) {
    vec3 cell = floor(p), best = vec3(0);
    float first = 9., second = 9.;
    for (int i = 0; i < cells; ++i) {
        vec3 other = cell + vec3(i % 3, i / 3 % 3, i / 9) - 1.;
        vec3 way = other + Chances(other + 90.) - p;
        float away = dot(way, way);
        if (away < first) {
            second = first;
            first = away;
            best = other;
        } else
            second = min(second, away);
    }
    return vec4(best, sqrt(second) - sqrt(first));
}

void main() {
    if (Flown > 0. && distance(Piece, Whole) > .01) discard;                 // what lies between two pieces
    vec4 facet = Facet(Own * 15., 27);
    vec3 chances = Chances(facet.xyz + 7.), normal = normalize(normalize(Normal) + (chances - .5) * .5);
    float away = distance(Own, Touch.xyz) + .10 * (chances.x - .5), grown = Touch.w - away;
    if (grown < 0.) discard;

    vec3 toEye = normalize(Eye.xyz - Place);
    float reaches = SunAt(Place, normalize(Normal)), facing = max(dot(normal, toEye), 0.);
    vec3 paint = mix(vec3(.17, .125, .26), vec3(.32, .25, .44), chances.y);
    vec3 light = SunColor.rgb * (max(dot(normal, SunDirection.xyz), 0.) * reaches + .05) + Ambient(normal) * .8;
    Lit lamps = LitByLamps(Place, normal, toEye, vec3(0), 40.);
    float shine = pow(max(dot(normal, normalize(toEye + SunDirection.xyz)), 0.), 36.) * reaches;
    vec3 color = paint * (light + lamps.Diffuse) + vec3(.55, .42, .9) * (SunColor.rgb * shine * .5 + lamps.Shine * .3);

    float seam = smoothstep(.10, .0, facet.w), young = exp(-grown * 19.);
    color *= 1. - .45 * seam;
    color += vec3(.42, .14, 1.) * (young * 2.6 + seam * (.12 + young * 3.));
    // Two cracks of three in the stone stay shut.
    int cells = Cracked > 0. ? 27 : 1;
    float runs = Facet(Own * 5. + 3., cells).w + .05 * (Facet(Own * 23., cells).w - .3);
    float open = smoothstep(.05, .012, runs) * smoothstep(0., .06, Cracked - distance(Own, Touch.xyz) - .05 * chances.z);
    color = mix(color, vec3(3.4, 1.1, 2.6) * (.5 + 2.5 * Beat), open);
    color += vec3(.5, .2, .7) * (Beat * .25 * step(.001, Cracked) * exp(-3. * distance(Own, Touch.xyz)));
    Result = vec4(Fogged(color, Place), 1);
}
