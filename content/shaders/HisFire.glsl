// Fire that shines through the hole with his shape: as large as the sky, and as small as an eye.
#include "City.glsl"
#queue Transparent
#state blend premultiplied cull none depth test
#property float Shines = 1
#property float Smoke = 1                       // how much of the sky round it goes dark

#vertex
out vec2 On;                                    // metres from between his feet, as he stood there
void main() {
    On = Uv;
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
}

#fragment
in vec2 On;
layout(location = 0) out vec4 Result;
#include "shared/HisShape.glsl"

float Cloud(vec2 p) {
    vec2 i = floor(p), f = smoothstep(0., 1., fract(p));
    return mix(mix(Hash(i), Hash(i + vec2(1, 0)), f.x), mix(Hash(i + vec2(0, 1)), Hash(i + 1.), f.x), f.y);
}

void main() {
    float rises = Time * 1.1;
    float licks = Cloud(On * vec2(5., 3.) - vec2(0, rises * 2.)) + .5 * Cloud(On * vec2(11., 7.) - vec2(0, rises * 4.)) - .75;
    float hole = Hole(On + vec2(.03 * licks, -.05 * licks)) - .03 * licks;
    float body = smoothstep(.015, -.02, hole), core = smoothstep(-.01, -.11, hole), away = max(hole, 0.);
    float billows = Cloud(On * 1.7 - vec2(0, rises * .25)) * .6 + Cloud(On * 4.1 + vec2(3, -rises * .5)) * .4;
    float edge = 1. - smoothstep(.75, 1.55, length((On - vec2(0, 1.15)) * vec2(1., .86)) + .5 * (billows - .5));
    vec3 smoke = mix(vec3(.05, .015, .07), vec3(.75, .16, .05), exp(-away * 5.) * (.5 + billows));
    vec3 fire = mix(vec3(2.4, .55, .05), vec3(4.2, 2.5, .75), core * (.75 + .4 * licks));
    float dark = edge * Smoke * (.70 + .25 * billows);
    Result = vec4(mix(smoke * dark, fire, body), mix(dark, 1., body)) * Shines;
}
