// One element of a lamp's flare: see game/view/flares/TavroFlare.h.
#include "Mesh.glsl"
#keywords BLINKS
#queue Overlay -10
#state blend add depth ignore cull none
#property float Brightness = 1
#property vec4 LampLight = 1                    // out by day
#property vec4 BlinkColor = 1                   // of all that blink, in time

#property vec4 Lamp = 0                         // share of the picture; metres ahead

#vertex
out vec2 Side;
flat out int Number;
flat out float Seen;
void main() {
    // Leaves and people have no collider that hides it.
    vec2 size = vec2(textureSize(SceneDepth, 0));
    Seen = 0.;
    for (int i = 0; i < 4; ++i) {
        vec2 at = Lamp.xy * size + vec2(i & 1, i >> 1) * 2. - 1.;
        Seen += .25 * step(Lamp.z - .6, DistanceOf(max(texelFetch(SceneDepth, ivec2(clamp(at, vec2(0), size - 1.)), 0).x, 1e-6)));
    }
    Side = Uv * 2. - 1.;
    Number = gl_InstanceID;
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
}

#fragment
in vec2 Side;
flat in int Number;
flat in float Seen;
layout(location = 0) out vec4 Result;
void main() {
    float r = length(Side), fade = max(1. - r, 0.);
    vec2 a = abs(Side);
    float star = fade * fade * (.02 / (a.x + .02) + .02 / (a.y + .02)) + fade * fade * fade * .5;
    float ring = smoothstep(1., .9, r) * (.3 + .7 * r * r) * .04;
#ifdef BLINKS
    vec3 tint = BlinkColor.rgb * (BlinkColor.r > .5 ? 1. : .3);                // red is what one sees
#else
    vec3 tint = Number == 0 ? vec3(1., .85, .6) : mix(vec3(.4, .9, .7), vec3(1., .6, .35), fract(float(Number) * .37));
#endif
    Result = vec4(tint * ((Number == 0 ? star : ring) * Brightness * min(LampLight.r, 1.) * Seen), 0);
}
