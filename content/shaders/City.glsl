// What everything in the city has in common: the light of its sky, its lamps and its narrow streets. Ground, sea, hills and
// clouds are drawn after the houses, in this order: what these hide need not be painted.
#include "Mesh.glsl"
#include "Light.glsl"
#include "Fog.glsl"
#keywords CLOUD_SHADOWS_OFF SNOW
#property float RainDarkening = 0               // clouds have closed before the sun
#property float SnowIntensity = 1
#property float Air = 1                         // 0 in space
#property texture GroundMap = grey              // see content/city/GroundMap.h
#property texture CloudNoise = black
#property vec4 Zenith = 0.035 0.19 0.62
#property vec4 LampLight = 0
#property vec4 WindowLight = 0
#property float LitWindows = 0                  // share of them
#property float Night = 0
#property vec4 DepthFog = -200 50 200 250       // ground; where haze begins and ends above it; the camera's height for all of it
#property float DepthFogInverted = 0
#property float FadeDistance = 1000000          // metres from which on a thing is gone; a little before it grows less
#property vec4 GlobalBlowPosRadius = 0          // the hero's breath

/// 1, and less where a thing is about to be gone.
float LeftAt(float away) { return clamp((FadeDistance - away) / (.12 * FadeDistance + .5), 0., 1.); }

#ifdef VERTEX
/// Metres that his breath bends what stands there, for each metre of its height.
vec2 BlownAt(vec3 place) {
    vec2 way = place.xz - GlobalBlowPosRadius.xz;
    float away = length(way), near = max(1. - away / max(GlobalBlowPosRadius.w, .01), 0.);
    return way / max(away, .1) * (near * (.28 + .1 * sin(Time * 21. + away)));
}
#endif

#ifdef FRAGMENT
vec2 OnGroundMap(vec2 place) { return (place - vec2(420, -100)) / 4480.; }              // -0.5..0.5
vec4 GroundAt(vec2 place) { return texture(GroundMap, OnGroundMap(place) + .5); }

/// How much light from the sky comes down between the houses; on high roofs all of it.
float Openness(float skySeen, float height) {
    return mix(skySeen * (.3 + .7 * skySeen), 1., clamp(height * .014, 0., 1.));
}
/// Light in the shade: from the sky, and warm from the sunny walls and pavements around.
vec3 ShadeLight(vec3 normal, float open) {
    return Ambient(normal) * (open * .42 + .58) + SunColor.rgb * (vec3(.20, .155, .13) * (SunDirection.y + .1) * (1. - .45 * normal.y));
}
/// Light of the street lamps; it stays below.
vec3 LampsAt(float lamps, float height) { return LampLight.rgb * (lamps * lamps * exp(-.16 * height)); }

/// Patches on the world: the shadows of clouds, and once these have closed, the hollows where rain stands. Who asks for both
/// looks into the texture once.
float Patches(vec2 place) {
    return textureLod(CloudNoise, place * (RainDarkening > .6 ? .03 : .0005) + vec2(.42, .15), 0.).x;
}
float CloudShadow(vec2 place) {
#ifdef CLOUD_SHADOWS_OFF
    return 1.;
#else
    return mix(1. - .55 * smoothstep(.55, .63, Patches(place)), .2, RainDarkening * 1.33);
#endif
}
float SunAt(vec3 place, vec3 normal) { return SunReaches(place, normal) * CloudShadow(place.xz); }

/// Grass: by how much its green is lighter or darker there, and how much of a daisy one sees.
vec2 GrassAt(vec2 p, float distance) {
    float patches = sin(p.x * .13 + p.y * .05 + 1.9 * sin(p.y * .083));
    vec2 cell = floor(p * 1.9), off = p * 1.9 - cell - .5;
    float chance = Hash(cell), near = clamp(1.5 - distance * .04, 0., 1.);
    off -= .5 * vec2(fract(chance * 17.), fract(chance * 41.)) - .25;
    float away = length(off), tuft = smoothstep(.30, .10, away) * step(.4, chance), blades = 4. * abs(fract(off.x * 7.6 + off.y * 2.7) - .5) - 1.;
    float daisy = step(.88, chance) * step(.2, patches) * smoothstep(.08, .05, away);
    return vec2(1. + .08 * patches + tuft * near * (.05 + .17 * near * blades), daisy * near);
}

/// What lies under the open sky, white by now.
vec3 Snowed(vec3 albedo, vec3 place, float facingUp, float open) {
#ifdef SNOW
    float patches = texture(CloudNoise, place.xz * .021).x;
    return mix(albedo, vec3(.80, .84, .90), smoothstep(.35, .75, facingUp) * smoothstep(.9, .5, patches + (1. - SnowIntensity) - .2 * open));
#else
    return albedo;
#endif
}

/// In rain, what looks up to the open sky: darker, and the more of a mirror the flatter one looks at it. In its hollows
/// stand puddles.
vec3 Rained(vec3 color, vec3 place, vec3 way, float facingUp, float open) {
    float wet = min(RainDarkening * 1.33, 1.) * smoothstep(.8, .97, facingUp) * open, grazing = 1. + min(way.y, 0.);
    float mirrors = .03 + .36 * grazing * grazing * grazing, puddle = 0.;
#ifndef CLOUD_SHADOWS_OFF
    puddle = smoothstep(.555, .58, Patches(place.xz)) * smoothstep(.6, .75, RainDarkening);
#endif
    mirrors = mix(mirrors, .10 + .62 * grazing * grazing, puddle);
    return mix(color * (1. - .42 * wet), FogColorStart.rgb * 1.2, wet * mirrors);
}

/// Haze in the depths of the streets, for who looks down on them.
vec3 HazeBelow(vec3 color, float height) {
    float deep = clamp((DepthFog.z - (height - DepthFog.x)) / (DepthFog.z - DepthFog.y), 0., 1.);
    deep = abs(deep - DepthFogInverted) * clamp(Eye.y / DepthFog.w, 0., 1.);
    return mix(color, FogColorStart.rgb * .8, deep * .16);
}

/// What the sun leaves of a cloud that stands before it.
float Burnt(vec3 direction) { return 1. - .8 * smoothstep(.9972, .9996, dot(direction, FogDirection.xyz)) * step(.01, FogDirectionalIntensity); }

/// The clear sky, as seen and as mirrored. At the horizon it is the colour of the fog.
vec3 SkyColor(vec3 direction) {
    float low = 1. - clamp(direction.y, 0., 1.);
    low *= low;
    low = low * low * .75 + low * .25;
    vec3 towardsSun = FogDirectionalColor.rgb * (FogDirectionalIntensity * Towards(dot(direction, FogDirection.xyz), FogDirectionalFalloff));
    return mix(Zenith.rgb, FogColorStart.rgb, low) + towardsSun * (.35 + .65 * low);
}
#endif
