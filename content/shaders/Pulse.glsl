// A screen on which a heart is written.
#property vec4 Beats[3] = 0                     // when it beat
#property float Now = 0
#property color Ink = 0.2 1 0.7
#include "Mesh.glsl"

#vertex
out vec2 At;
void main() {
    At = Uv;
    gl_Position = ToClip * vec4(ToWorld(Position), 1);
}

#fragment
in vec2 At;
layout(location = 0) out vec4 Result;

float Heart(float t) {                          // seconds since it beat
    return .10 * exp(-pow((t + .14) * 26., 2.)) - .14 * exp(-pow((t + .035) * 70., 2.)) + exp(-pow(t * 62., 2.)) -
           .32 * exp(-pow((t - .04) * 60., 2.)) + .2 * exp(-pow((t - .24) * 13., 2.));
}
float Height(float age) {
    float height = 0.;
    for (int i = 0; i < 12; ++i) {
        float beat = Beats[i / 4][i % 4];
        if (beat > 0. && Now > beat - .2) height += Heart(Now - age - beat);
    }
    return .34 + .5 * height;
}

void main() {
    float age = fract(Now / 3.2 - At.x) * 3.2, pixel = fwidth(At.y);
    float here = Height(age), next = Height(max(age - 3.2 * fwidth(At.x), 0.));
    float low = min(here, next) - .006, high = max(here, next) + .006;
    float line = smoothstep(low - pixel, low, At.y) * smoothstep(high + pixel, high, At.y);
    float glow = exp(-abs(At.y - here) * 26.) * .12;
    vec2 grid = abs(fract(At * vec2(16, 9)) - .5);
    float lines = smoothstep(.5 - 9. * pixel, .5, max(grid.x, grid.y)) * .035;
    float fade = pow(1. - age / 3.2, .7);
    Result = vec4(Ink.rgb * ((line * 3. + glow) * fade + lines + .012) + vec3(1) * (exp(-age * 26.) * line * 2.), 1);
}
