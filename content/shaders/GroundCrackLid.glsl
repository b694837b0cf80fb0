// Keeps the ground away from where it is open: writes depth and no colour. See content/effects/GroundCrack.cpp.
#include "shared/GroundCrack.glsl"
#queue Opaque -50
#state blend premultiplied depth write

#vertex
out vec3 Place;
void main() {
    Place = Grown(Position) + vec3(0, .01, 0);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
layout(location = 0) out vec4 Result;
void main() {
    if (IsSeenThrough(Place)) discard;
    Result = vec4(0);
}
