// Clouds painted on a shallow bowl that hangs over the camera: streaks on fine days, a closed ceiling when it rains.
#include "City.glsl"
#queue Sky +10
#state blend alpha depth test cull none
#keywords FLAT
#property vec4 CloudLight = 1
#property vec4 CloudDark = 0.5
#property float CloudSunlight = 1
#property float CloudLightning = 0
#property vec4 CloudCoverage = 0.5 0.5          // above and at the horizon; 2: all of it
#property vec4 CloudOffset = 0
#property vec4 CloudSun = 0.5 0.5

#vertex
out vec3 Place;
out vec2 At;
void main() {
    Place = ToWorld(Position);
    At = Uv;
    gl_Position = ToClip * vec4(Place, 1);
#ifndef FLAT
    gl_Position.z = FAR_END * gl_Position.w;    // behind hills and skyline
#endif
}

#fragment
in vec3 Place;
in vec2 At;
layout(location = 0) out vec4 Result;
void main() {
    vec3 way = normalize(Place - Eye.xyz);
    float outward = clamp(length(At - .5) * 2., 0., 1.), coverage = mix(CloudCoverage.x, CloudCoverage.y, outward);
    vec2 stretched = (At - .5) * vec2(2.1, 4.6) + CloudOffset.xy + vec2(Time * .0011, 0), toSun = CloudSun.xy - At;
    float density = texture(CloudNoise, stretched).x;
    float beside = texture(CloudNoise, stretched + toSun * (.02 / (.15 + length(toSun)))).x;

    float closed = clamp(coverage - 1., 0., 1.), open = .64 - .14 * min(coverage, 1.) - .5 * closed;
    float cover = smoothstep(open, open + .22, density) * min(coverage, 1.) * mix(.55, 1., closed);
    float lit = clamp(mix(.62, .42, closed) + (density - beside) * 3.2 + (density - .5) * closed * -1.3, 0., 1.);
    vec3 color = mix(CloudDark.rgb, CloudLight.rgb, lit);
    color = mix(color, FogColorStart.rgb * (.55 + .5 * lit), closed * .7);
    color += vec3(.55, .62, .85) * (CloudLightning * (.35 + 1.6 * max(density - .42, 0.) * 3.));
    // Far ones melt into the air.
    float far = smoothstep(.55, 1., outward);
    color = mix(color, FogColor(way, 1.), far * .9);
#ifdef FLAT
    cover *= mix(smoothstep(.10, .30, outward), 1., closed);                    // one looks down on the city through a hole
    cover *= 1. - smoothstep(.75, 1., outward);                                 // and from far up no edge shows
    cover *= mix(smoothstep(.02, .09, abs(way.y)), 1., closed);                 // nor lines, for who flies level with it
#endif
#ifndef FLAT
    cover *= Air;
#endif
    Result = vec4(color, cover * (1. - far * far * (1. - closed)) * Burnt(way));
}
