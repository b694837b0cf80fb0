// Two layers of clouds that drift apart; a third tells which is seen. As `game::CloudsController` works out their shadow.
#include "Mesh.glsl"
#queue Sky +20
#state blend alpha depth test cull none
#property texture Clouds = black
#property float CloudsTop = 0.4
#property float CloudsHorizon = 0.5
#property float CloudThickness = 3
#property vec4 CloudLight = 1
#property vec4 CloudDark = 0.5
#property vec4 CloudFog = 1
#property float CloudFogIntensity = 0
#property float CloudFadeOut = 0.25
#property vec4 CloudOffset = 0
#property vec4 CloudTiling = 1 1
#property float CloudSpeed = 0
#property vec4 SunPoint = 0.5 0.5

#vertex
out vec2 At;
void main() {
    At = Uv;
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
    gl_Position.z = FAR_END * gl_Position.w;
}

#fragment
in vec2 At;
layout(location = 0) out vec4 Result;

float Density(vec2 uv, float cover) {
    vec2 p = (uv + CloudOffset.xy) / CloudTiling.xy;
    float way = CloudSpeed * Time;
    float first = texture(Clouds, vec2(p.x - .05 * way, p.y)).r, second = texture(Clouds, vec2(p.x + .05 * way, p.y)).g;
    float choice = texture(Clouds, .4 * p + vec2(0, .0835 * way)).b;
    return clamp(CloudThickness * (mix(second, first, choice) - (1. - cover)), 0., 1.);
}

void main() {
    float outward = min(1., 2. * length(At - .5)), cover = mix(CloudsTop, CloudsHorizon, outward);
    float thick = Density(At, cover), shade = Density(At + normalize(SunPoint.xy - At + 1e-4) * .012, cover);
    vec3 color = mix(CloudLight.rgb, CloudDark.rgb, clamp(.3 + shade * .9 - thick * .3, 0., 1.));
    color = mix(color, CloudFog.rgb, clamp(CloudFogIntensity * outward * 10., 0., 1.));
    Result = vec4(color, thick * smoothstep(1., 1. - CloudFadeOut, outward));
}
