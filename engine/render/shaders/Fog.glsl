// Fog thickens with the way through it and thins out with height. Its colours are those of `Environment`, unless a material
// has its own. The sky calls `FogColor` too, so that far things melt into it. `FogAir` tells how much thinner it gets with
// each metre of height, its density at the camera, that of the layer below, and the metres without any.
#keywords FOG_OFF
#property vec4 FogColorStart = 0.4 0.6 0.84
#property vec4 FogColorEnd = 0.4 0.6 0.84
#property vec4 FogDirectionalColor = 0
#property vec4 FogDirection = 0 1 0
#property float FogColorDuo = 0
#property float FogDirectionalIntensity = 1
#property float FogDirectionalFalloff = 8

/// Close to pow(towards, falloff), at a third of its cost.
float Towards(float towards, float falloff) {
    float t = max(towards, 0.), n = .25 * falloff;
    t = t / (n - n * t + t);
    t *= t;
    return t * t;
}

/// What fog looks like in a direction.
vec3 FogColor(vec3 direction, float thickness) {
    return mix(FogColorStart.rgb, FogColorEnd.rgb, FogColorDuo * thickness) +
           FogDirectionalColor.rgb * (FogDirectionalIntensity * Towards(dot(direction, FogDirection.xyz), FogDirectionalFalloff));
}

float FogThickness(vec3 direction, float way) {
#ifdef FOG_OFF
    return 0.;
#else
    float rise = clamp(FogAir.x * direction.y * way, -20., 20.);
    float mean = abs(rise) < .01 ? 1. : (1. - exp(-rise)) / rise;              // of the density along the way
    return 1. - exp(-max(way - FogAir.w, 0.) * (FogAir.y * mean + FogAir.z));
#endif
}

/// A colour as it looks through the fog between it and the camera.
vec3 Fogged(vec3 color, vec3 direction, float way) {
#ifdef FOG_OFF
    return color;
#else
    float thickness = FogThickness(direction, way);
    return mix(color, FogColor(direction, thickness), thickness);
#endif
}
vec3 Fogged(vec3 color, vec3 place) {
    vec3 way = place - Eye.xyz;
    float distance = length(way);
    return Fogged(color, way / distance, distance);
}
