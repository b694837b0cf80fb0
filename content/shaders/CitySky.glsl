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
/// Shapes that have smaller ones at their edges, and those again: one comes as close as two kilometres.
float Shapes(vec2 at, float ragged) {
    vec2 turned = mat2(.8, .6, -.6, .8) * at, again = mat2(.31, -.95, .95, .31) * at;       // or one would see the picture repeat
    return texture(CloudNoise, at).x + ragged * (texture(CloudNoise, turned * 5.3).x + .6 * texture(CloudNoise, again * 19.7).x +
                                                 .3 * texture(CloudNoise, turned * 71.).x - .95);
}

/// Seas, land and clouds of a ball below the camera.
vec3 Earth(vec3 direction, vec3 sky) {
    float above = 1. / clamp(.5 * EarthSize, .05, .999), along = above * direction.y;
    float inside = along * along - above * above + 1.;
    float rim = above * above - along * along - 1.;                             // how far the ray passes it
    vec3 glow = vec3(.16, .42, 1.) * exp(-max(rim, 0.) * 26.) * smoothstep(.25, -.15, direction.y) * (.15 + .85 * clamp(ToSun.y * .5 + .6, 0., 1.));
    if (inside < 0. || along > 0.) return sky + glow * (1. - Air);
    vec3 at = vec3(0, above, 0) + direction * (-along - sqrt(inside));
    vec2 map = at.xz * 1.1 + vec2(.13, .31);
    float land = smoothstep(.52, .55, Shapes(map * .6, .3)), clouds = smoothstep(.54, .70, Shapes(map * 1.9 + Time * .0004, .5));
    float day = smoothstep(-.12, .25, dot(at, ToSun.xyz));
    vec3 ground = mix(vec3(.012, .085, .24), mix(vec3(.09, .20, .07), vec3(.36, .30, .20), smoothstep(.35, .65, Shapes(map.yx * 2.7, .5))), land);
    ground = mix(ground, vec3(.80, .84, .90), clouds * .8) * (.015 + .9 * day);
    ground += vec3(1., .62, .26) * (step(.965, Hash(floor(map * 1900.))) * land * (1. - day) * (1. - clouds) * .5);
    float grazing = 1. - abs(dot(at, direction));
    return mix(ground, vec3(.20, .48, 1.) * (.03 + .9 * day), .12 + .75 * grazing * grazing * grazing);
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
