// The one magenta thing. Its shoulders are on the right, its hem flutters on the left. Extra: the wind, 1 at rest, 3
// in flight.
#include "shared/Interface.glsl"
#fragment
vec4 Shade() {
    vec2 q = vec2(P.x - Slope * P.y, P.y);
    float fromShoulders = Size.x * .5 - q.x, loose = smoothstep(.25, 1., fromShoulders / Size.x) * Extra;
    float hem = fromShoulders - Size.x + loose * (5. + 5. * sin(q.y * min(.11, 8. / Size.y) - CanvasTime * 6.));
    float side = abs(q.y + loose * 2.5 * sin(fromShoulders * .03 - CanvasTime * 7.)) - Size.y * .5;
    vec3 folds = Folds(fromShoulders / (Size.y * 2.6) - CanvasTime * .30 * Extra, q.y / Size.y);
    return vec4(mix(CapeColor, folds, .75), Cover(max(max(-fromShoulders, hem), side)) * First.a);
}
