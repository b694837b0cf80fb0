// The middle of a puff of smoke, through which nobody sees: it only hides what is behind.
#queue Background
#state cull none
#include "Particle.glsl"

#vertex
flat out vec3 Paint;
void main() {
    Paint = ToLight(ParticleColor.rgb);
    gl_Position = ToClip * vec4(CornerPlace(Corner()), 1);
}

#fragment
flat in vec3 Paint;
layout(location = 0) out vec4 Result;
void main() { Result = vec4(Paint, 1); }
