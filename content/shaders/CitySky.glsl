// Sky, sun or moon, streaks of high cloud, stars.
#include "City.glsl"
#property float HighClouds = 0.38
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    vec3 direction = normalize(PlaceOf(Share, .5) - Eye.xyz);
    float towards = dot(direction, SunDirection.xyz);
    vec3 color = SkyColor(direction);

    // Streaks, lit by how much thinner they are towards the sun.
    vec2 at = direction.xz / (max(direction.y, .012) + .12) * vec2(.10, .34) + Time * .0006;
    float density = texture(CloudNoise, at).x, towardsSun = texture(CloudNoise, at + SunDirection.xz / (SunDirection.y + .25) * .012).x;
    float cover = smoothstep(.50, .72, density) * smoothstep(0., .10, direction.y) * HighClouds;
    float lit = clamp(.62 + (density - towardsSun) * 3.2, 0., 1.);
    vec3 cloud = mix(AmbientSky.rgb * .55 + FogColorStart.rgb * .42, SunColor.rgb * .42 + FogColorStart.rgb * .40, lit);

    color += SunColor.rgb * (smoothstep(.9993, .9997, towards) * 12. * (1. - Night));
    vec2 grid = direction.xz / (1. + direction.y) * 160., star = fract(grid) - .5;
    float chance = Hash(floor(grid));
    color += vec3(.8, .85, 1.) * (step(.965, chance) * smoothstep(.16, 0., length(star)) * (1. - cover) * smoothstep(.02, .3, direction.y) * .8 * chance * step(.5, Night));
    color += (vec3(1.1, 1.15, 1.25) * smoothstep(.99945, .99965, towards) + vec3(.1, .16, .28) * pow(max(towards, 0.), 160.)) * Night;

    color = mix(color, mix(cloud, FogColor(direction, 1.), smoothstep(.30, .02, direction.y) * .8), cover * .92);
    Result = vec4(color, 1);
}
