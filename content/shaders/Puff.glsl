// Smoke, dust, fire and foam: a flat picture with the relief of a heap of balls, lit like the clouds. It never fades,
// it frays. The sun's shadow is asked at its corners, the fog once for each puff.
#queue Haze
#state blend premultiplied cull none depth test
#property texture Relief = clear                // slopes in x and y, hollows, density: eight heaps side by side
#include "Particle.glsl"
#include "Light.glsl"
#include "Fog.glsl"

#vertex
out vec2 PictureAt;
out float Away;
flat out vec3 ToSun;                            // as seen from the picture, however it is turned
flat out vec3 ToSky;
out vec3 Sun;
flat out vec4 Paint;                            // and opacity
flat out vec4 Air;                              // fog in front of it, and what shines through
flat out vec3 State;                            // wear, heat, radius
void main() {
    float tile = floor(UpAndNumber.w * 7.99), wear = PlaceAndWear.w;
    // No heap fills its square, and what frays draws back to its middle: the rest is not worth asking.
    const float heaps[8] = float[8](.76, .84, .76, .81, .82, .85, .80, .73);
    vec2 corner = Corner() * heaps[int(tile)] * min(1. - .2 * wear, max(2.05 - 1.9 * wear, .78 - .35 * wear));
    vec3 middle = PlaceAndWear.xyz, ahead = Ahead.xyz;
    float radius = length(UpAndNumber.xyz);
    vec3 right = RightAndHeat.xyz / max(length(RightAndHeat.xyz), 1e-5), up = UpAndNumber.xyz / max(radius, 1e-5);
    PictureAt = (vec2(mod(tile, 4.), floor(tile / 4.)) + corner * .5 + .5) * vec2(.25, .5);
    ToSun = vec3(dot(SunDirection.xyz, right), dot(SunDirection.xyz, up), -dot(SunDirection.xyz, ahead));
    ToSky = vec3(right.y, up.y, -ahead.y);
    // What lies on the cloud's far side is in the shade of the rest.
    float shade = clamp(.66 + .66 * dot(SideOfCloud.xyz, SunDirection.xyz), .1, 1.2);
    Sun = SunColor.rgb * (shade * SunReaches(mix(middle, CornerPlace(corner), .7) + SunDirection.xyz * radius * .6, vec3(0)));
    Paint = vec4(ToLight(ParticleColor.rgb), ParticleColor.a);
    vec3 way = middle - Eye.xyz;
    float distance = length(way), thickness = FogThickness(way / distance, distance);
    Air = vec4(FogColor(way / distance, thickness) * thickness, 1. - thickness);
    State = vec3(PlaceAndWear.w, RightAndHeat.w, radius);
    gl_Position = ToClip * vec4(CornerPlace(corner), 1);
    Away = gl_Position.w;
}

#fragment
in vec2 PictureAt;
in float Away;
flat in vec3 ToSun;
flat in vec3 ToSky;
in vec3 Sun;
flat in vec4 Paint;
flat in vec4 Air;
flat in vec3 State;
layout(location = 0) out vec4 Result;
void main() {
    vec4 relief = texture(Relief, PictureAt);
    float wear = State.x, heat = State.y, radius = State.z;
    float opacity = clamp((relief.w - wear) / (.1 + .3 * wear), 0., 1.) * Paint.a;
    if (opacity <= 0.) discard;
    opacity *= Softly(Away, radius);
    vec3 normal = vec3(relief.xy * 2. - 1., 0.);
    normal.z = sqrt(max(1. - dot(normal.xy, normal.xy), 0.));

    float lit = clamp(dot(normal, ToSun) * .72 + .28, 0., 1.), upward = dot(normal, ToSky);
    vec3 around = mix(AmbientEquator.rgb, upward > 0. ? AmbientSky.rgb : AmbientGround.rgb, abs(upward));
    vec3 c = Paint.rgb * (Sun * lit + around * 1.15) * (.56 + .44 * relief.z);
    heat *= (.55 + .75 * relief.w) * (.55 + .6 * relief.z);              // fire glows where it is thick
    vec3 glow = vec3(9., 4.3 * heat, .75 * heat * heat) * heat * heat * heat;
    c = c * clamp(1. - heat * 1.4, 0., 1.) + glow;
    Result = vec4((c * Air.w + Air.rgb) * opacity, opacity * (1. - .35 * clamp(heat, 0., 1.)));
}
