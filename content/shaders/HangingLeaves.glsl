// Leaves that hang in the air until somebody touches one. Each is a square round its middle.
#include "City.glsl"
#property vec4 Touched = 0                      // where; seconds since then, negative before it
#property float Ground = 0

#vertex
out vec3 Place;
out vec3 Normal;
out vec2 On;
out vec3 Paint;
void main() {
    vec3 at = ToWorld(Position);
    float one = Hash(at.xz * 3.1), other = Hash(at.zx * 1.7 + 5.), third = Hash(at.xy * 2.3);
    float away = distance(at, Touched.xyz), falls = max(Touched.w - away / 22. - min(away, 1.) * (.8 + .9 * one * one), 0.);
    float sinks = (1.3 + 1.5 * other) * (falls - .45 * (1. - exp(-falls / .45))), left = at.y - Ground - sinks;
    float flies = smoothstep(0., .6, falls) * smoothstep(0., .4, left);
    vec3 sways = vec3(sin(falls * (1.3 + one) + one * 40.), 0., cos(falls * (1.1 + other) + other * 40.)) * (.5 * flies);
    at = vec3(at.x, max(at.y - sinks, Ground + .02 + .05 * third), at.z) + sways;

    float turn = one * 6.28 + .9 * falls, rolls = mix(.12 * third, third * 6.28 + falls * (1.5 + 2.5 * other), smoothstep(-.1, .3, left));
    vec3 along = vec3(cos(turn), 0., sin(turn)), up = vec3(0, 1, 0), across = cross(up, along);
    vec3 side = across * cos(rolls) + up * sin(rolls);
    On = Uv * 2. - 1.;
    // From afar there are fewer and larger ones, which cover as much.
    float stays = clamp(25. / distance(at, Eye.xyz), .2, 1.);
    float size = (.085 + .05 * other) * inversesqrt(stays) * step(fract(one * 7. + other * 13.), stays);
    Place = at + (along * On.y + side * On.x * .62) * size;
    Normal = normalize(cross(side, along));
    Paint = mix(mix(vec3(.20, .42, .06), vec3(.48, .60, .10), one), vec3(.85, .52, .10), step(.86, third));
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
in vec3 Normal;
in vec2 On;
in vec3 Paint;
layout(location = 0) out vec4 Result;
void main() {
    float half_ = .95 * (1. - On.y * On.y) * (.75 - .25 * On.y);
    if (abs(On.x) > half_) discard;
    vec3 toEye = normalize(Eye.xyz - Place), normal = normalize(Normal);
    normal *= sign(dot(normal, toEye) + 1e-4);
    float reaches = SunAt(Place, normal), facing = dot(normal, SunDirection.xyz);
    vec3 through = vec3(.9, 1., .25) * max(-facing, 0.);                  // the sun shines through them
    vec3 light = SunColor.rgb * reaches * (max(facing, 0.) + through * 1.3 + .08) + Ambient(normal) * .9;
    Result = vec4(Fogged(Paint * light * (1. - .25 * smoothstep(.08, .0, abs(On.x))), Place), 1);
}
