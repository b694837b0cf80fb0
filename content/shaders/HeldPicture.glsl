// The game's last picture behind a menu. Fill: how far it has gone soft and lost its colours.
#include "shared/Canvas.glsl"
#property texture Picture = white
#property texture Soft = white
#property texture Softest = white
#fragment
const vec3 Dusk = vec3(.60, .64, .80);
vec4 Shade() {
    vec2 at = (P / Size) / (1. + .05 * Fill) + .5;          // and comes a little nearer
    vec3 soft = texture(Soft, at).rgb;
    vec3 color = mix(mix(texture(Picture, at).rgb, soft, clamp(Fill * 2., 0., 1.)), texture(Softest, at).rgb,
                     clamp(Fill * 2. - 1., 0., 1.));
    color = mix(color, vec3(dot(color, vec3(.299, .587, .114))), .45 * Fill);
    return vec4(color * mix(vec3(1), Dusk, Fill), First.a);
}
