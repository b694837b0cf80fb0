// Keeps the ground away from where it is open: writes depth and no colour. See content/effects/GroundCrack.cpp.
#include "shared/GroundCrack.glsl"
#queue Opaque -50
#state blend premultiplied depth write

#vertex
void main() { gl_Position = ToClip * vec4(Grown(Position) + vec3(0, .01, 0), 1); }

#fragment
layout(location = 0) out vec4 Result;
void main() { Result = vec4(0); }
