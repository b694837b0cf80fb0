// Surface.glsl for what one sees through: the colour's alpha is its opacity.
#queue Transparent
#state blend alpha depth test
#include "Surface.glsl"
