// Air, sun, moon and stars; from far up the earth.
#include "City.glsl"
#keywords NIGHT_SKY SPACE SKY_FOG
#property vec4 ToSun = 0 1 0
#property vec4 ToMoon = 0 -1 0
#property float SunSize = 3                     // larger numbers are smaller suns
#property texture SunPicture = white
#property texture MoonPicture = white
#property vec4 MoonDisk = 0
#property vec4 MoonGlow = 0
#property float MoonGlowRange = 120
#property float MoonSize = 0.5
#property mat4 MoonFrame = 0
#property mat4 StarFrame = 0
#property cube Stars = black                    // the milky way, ten times as bright
#property float StarIntensity = 0
#property float EarthSize = 2                   // 2: it fills the lower half
#property vec4 SkyFog = 0 0.3 1 0               // offset, height, falloff, bottom
#property vec4 SkyFogWeight = 0
#include "Screen.glsl"
layout(location = 0) out vec4 Result;

/// A place on a cube around the eye, so that stars are equally large everywhere.
vec2 OnCube(vec3 d) {
    vec3 a = abs(d);
    if (a.x > max(a.y, a.z)) return d.yz / a.x + vec2(11, 3) * sign(d.x);
    if (a.y > a.z) return d.xz / a.y + vec2(5, 17) * sign(d.y);
    return d.xy / a.z + vec2(23, 7) * sign(d.z);
}

vec3 StarLight(vec3 direction) {
    vec3 d = mat3(StarFrame) * direction;
    vec2 grid = OnCube(d) * 92., cell = floor(grid), middle = .5 + .6 * (vec2(Hash(cell + 3.), Hash(cell + 9.)) - .5);
    float chance = Hash(cell), size = .05 + .07 * chance * chance;
    float star = smoothstep(size * 1.8, 0., length(fract(grid) - middle)) * step(.94, chance) * (chance - .93) * 16.;
    vec3 tint = mix(vec3(1., .80, .62), vec3(.68, .82, 1.), Hash(cell + 5.));
    return tint * (star * (.9 + .1 * sin(Time * 3. + chance * 900.))) + texture(Stars, d).rgb * .1;
}

void AddMoon(inout vec3 color, vec3 direction) {
    float towards = dot(direction, ToMoon.xyz);
    color += MoonGlow.rgb * pow(max(towards, 0.), MoonGlowRange);
    if (towards < .985) return;
    vec2 onDisk = (mat3(MoonFrame) * direction).xy / (MoonSize * .16);
    vec4 moon = texture(MoonPicture, onDisk + .5);
    color = mix(color, MoonDisk.rgb * moon.rgb, moon.a * step(length(onDisk), .49) * min(MoonDisk.a, 1.));
}

#ifdef SPACE
/// Three sizes of the same noise, or one would see the picture repeat. Around 0.
const mat2 Turned = mat2(.8, .6, -.6, .8), TurnedAgain = mat2(.31, -.95, .95, .31);
float Noise(vec2 at) { return texture(CloudNoise, at).x - .5; }
vec3 Shapes(vec2 at) { return vec3(Noise(at), Noise(Turned * at * 5.3), Noise(TurnedAgain * at * 19.7)); }

/// Seas, land and clouds of a ball below the camera. The clouds have a sunny side, and throw shadows.
vec3 Earth(vec3 direction, vec3 sky) {
    float above = 1. / clamp(.5 * EarthSize, .05, .999), along = above * direction.y;
    float inside = along * along - above * above + 1.;
    float rim = above * above - along * along - 1.;                             // how far the ray passes it
    vec3 glow = vec3(.16, .42, 1.) * exp(-max(rim, 0.) * 26.) * smoothstep(.25, -.15, direction.y) * (.15 + .85 * clamp(ToSun.y * .5 + .6, 0., 1.));
    if (inside < 0. || along > 0.) return sky + glow * (1. - Air);
    vec3 at = vec3(0, above, 0) + direction * (-along - sqrt(inside));
    vec2 map = at.xz * 1.1 + vec2(.13, .31);
    float day = smoothstep(-.12, .25, dot(at, ToSun.xyz));

    float fine = Noise(Turned * map * 31.), dry = smoothstep(-.14, .16, Noise(map.yx * 2.7) + .6 * fine);
    float land = smoothstep(.04, .08, dot(Shapes(map * .9), vec3(1., .6, .36)) + .18 * fine);
    vec3 ground = mix(vec3(.012, .085, .24), mix(vec3(.08, .19, .06), vec3(.40, .31, .17), dry) * (1. + .8 * fine), land);

    // One comes as close as two kilometres: there each cloud has heaps, and these have smaller ones.
    vec2 high = map * 3.1 + Time * .0004, toSun = ToSun.xz / (length(ToSun.xz) + .2);
    vec3 heaps = Shapes(high), thickness = vec3(1., .95, .5);
    vec3 before = vec3(heaps.x, Noise(Turned * (high + toSun * .005) * 5.3), Noise(TurnedAgain * (high + toSun * .0016) * 19.7));
    float clouds = smoothstep(.07, .18, dot(heaps, thickness) + .3 * Noise(Turned * high * 71.));
    float lit = clamp(.6 + dot(heaps - before, vec3(0, 2.4, 1.6)), 0., 1.), shade = smoothstep(.07, .18, dot(before, thickness));
    ground = mix(ground * (1. - .5 * shade), mix(vec3(.42, .52, .70), vec3(.92, .94, .96), lit), clouds * .92) * (.015 + .9 * day);

    vec2 towns = map * 2400.;
    float lamp = step(.91 + .08 * dry, Hash(floor(towns))) * smoothstep(.5, .2, length(fract(towns) - .5));
    ground += vec3(1., .62, .26) * (lamp * land * (1. - day) * (1. - day) * (1. - clouds) * .7);
    float grazing = 1. - abs(dot(at, direction));
    return mix(ground, vec3(.20, .48, 1.) * (.03 + .9 * day), .08 + .75 * grazing * grazing * grazing);
}
#endif

void main() {
    vec3 direction = normalize(PlaceOf(Share, .5) - Eye.xyz);
    vec3 color = SkyColor(direction);

    float sun = smoothstep(1.4, .6, (1. - dot(direction, ToSun.xyz)) * 667. * SunSize);
    if (sun > 0.) {
        vec2 onDisk = (mat3(StarFrame) * direction).xy * (5.3 * SunSize) + .5;
        color += (SunColor.rgb * 5. * (1. - Night) + FogDirectionalColor.rgb * 7.) * texture(SunPicture, onDisk).rgb * sun;
    }
    float seen = 1.;                                                            // of the air
#ifdef SPACE
    // On the way up haze hides the land. Where that ends it goes on, or one would see the edge; then the earth comes out of it.
    float haze = smoothstep(.20, .33, Air) * smoothstep(.2, 0., direction.y);
    seen = mix(Air * Air, 1., haze);
    color *= seen;
#endif
#ifdef NIGHT_SKY
    color += StarLight(direction) * (StarIntensity * smoothstep(-.02, .25, direction.y + 1. - seen));
    AddMoon(color, direction);
#endif
#ifdef SPACE
    color = mix(Earth(direction, color), color, seen);
#endif
#ifdef SKY_FOG
    float up = clamp((direction.y - SkyFog.x - SkyFog.w) / max(SkyFog.y, .001), 0., 1.);
    color = mix(color, FogColor(direction, 1.), max(pow(1. - up, SkyFog.z), SkyFogWeight.y) * SkyFogWeight.x);
#endif
    Result = vec4(color, 1);
}
