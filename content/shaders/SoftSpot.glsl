// The soft dark spot under somebody's feet: it ties him to the ground in any light.
#include "shared/Disc.glsl"
#queue Transparent -60
#property float Dark = .5

#fragment
void main() {
    float inside = clamp(1. - dot(At, At), 0., 1.);
    Result = vec4(0, 0, 0, Dark * inside * inside);
}
