// Health, energy, timers, sliders. Fill: how full it is. Extra: how far its trail reaches, which shows what was lost
// or where it is going. Second: the trail, Third: the empty rest. A: how much the filling is cloth, lean.
#include "shared/Interface.glsl"
#fragment
vec4 Shade() {
    float x = P.x - A.y * P.y + Size.x * .5;
    vec3 filling = mix(First.rgb, Folds((Size.x * Fill - x) / 60. - CanvasTime * .25, P.y / Size.y), A.x);
    float full = Fill <= 0. ? 0. : Cover(x - Size.x * Fill), trail = Extra <= 0. ? 0. : Cover(x - Size.x * Extra);
    vec4 color = mix(mix(Third, Second, trail), vec4(filling, 1), full);
    return vec4(color.rgb, color.a * Cover(LeaningBox(P, Size, 0., A.y)) * First.a);
}
