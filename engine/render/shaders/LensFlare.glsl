// What the sun leaves in the lens: see engine/render/LensFlare.h. Each piece is a square in the picture.
#queue Overlay -10
#state blend add depth ignore cull none
#property vec4 FlareLight = 0
#property vec4 FlareWay = 0 1 0                 // to the light
#include "Mesh.glsl"

#vertex
out vec2 Side;
flat out vec4 Color;                            // kind of piece: 0 shine, 1 star, 2 ring
// Place on the way from the light (0) through the middle (1), half the size as a share of the picture's height, kind.
const vec3 Pieces[7] = vec3[](vec3(0, .42, 0), vec3(0, .30, 1), vec3(.62, .035, 2), vec3(.84, .018, 2), vec3(1.3, .06, 2), vec3(1.62, .03, 2), vec3(1.95, .11, 2));
const vec3 Tints[7] = vec3[](vec3(.22, .17, .10), vec3(.5, .42, .28), vec3(.05, .10, .06), vec3(.12, .08, .04), vec3(.03, .06, .10), vec3(.09, .05, .03), vec3(.025, .035, .06));

/// How much of the light nothing hides.
float Seen(vec2 at) {
    vec2 size = vec2(textureSize(SceneDepth, 0));
    float seen = 0.;
    for (int i = 0; i < 12; ++i) {
        float turn = float(i) * 2.4, reach = sqrt(float(i) / 12.) * .018;
        vec2 p = at + vec2(cos(turn) * size.y / size.x, sin(turn)) * reach;
        bool isInside = all(greaterThan(p, vec2(0))) && all(lessThan(p, vec2(1)));
        seen += isInside && texelFetch(SceneDepth, ivec2(p * size), 0).x < 1e-5 ? 1. / 12. : 0.;
    }
    return seen;
}

void main() {
    vec4 light = ToClip * vec4(Eye.xyz + FlareWay.xyz * 1000., 1);
    vec2 at = light.xy / light.w;
    float seen = light.w > 0. ? Seen(at * .5 + .5) : 0.;
    vec3 piece = Pieces[gl_InstanceID % 7];
    Side = Position.xy;
    Color = vec4(FlareLight.rgb * Tints[gl_InstanceID % 7] * seen, piece.z);
    vec2 place = at * (1. - piece.x) + Position.xy * piece.y * 2. * vec2(TargetSize.y / TargetSize.x, 1);
    gl_Position = seen > 0. ? vec4(place, 0, 1) : vec4(2, 2, 0, 1);
}

#fragment
in vec2 Side;
flat in vec4 Color;
layout(location = 0) out vec4 Result;
void main() {
    float r = length(Side), fade = max(1. - r, 0.), strength = fade * fade * fade;
    if (Color.w > 1.5) {
        strength = smoothstep(1., .93, r) * (.35 + .65 * r * r);
    } else if (Color.w > .5) {
        vec2 a = abs(Side), b = abs(vec2(Side.x + Side.y, Side.x - Side.y)) * .7071;
        strength = fade * fade * (.010 / (a.x + .012) + .010 / (a.y + .012) + .006 / (b.x + .012) + .006 / (b.y + .012)) * .5;
    }
    Result = vec4(Color.rgb * strength, 0);
}
