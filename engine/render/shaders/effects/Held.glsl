// Smoothing between a lamp and a wall has to happen in what the eye will see, or the edge stays as sharp as it was.
// Colours are that already.
#keywords COLORS
#ifdef COLORS
vec3 Held(vec3 color) { return color; }
vec3 Released(vec3 color) { return color; }
float Brightness(vec3 color) { return dot(color, vec3(.3, .59, .11)); }
#else
vec3 Held(vec3 light) { return light / (1. + max(light.r, max(light.g, light.b))); }
vec3 Released(vec3 held) { return held / max(1. - max(held.r, max(held.g, held.b)), 1e-3); }
float Brightness(vec3 held) { return sqrt(dot(held, vec3(.3, .59, .11))); }
#endif
