// Fog thickens with the way through it and thins out with height. A material may have values of its own; the others come
// from `Environment`. The sky calls `FogColor` too, so that far things melt into it.
#keywords FOG_OFF
#property vec4 FogColorStart = 0.4 0.6 0.84
#property vec4 FogColorEnd = 0.4 0.6 0.84
#property vec4 FogDirectionalColor = 0
#property vec4 FogDirection = 0 1 0
#property float FogColorDuo = 0
#property float FogDistanceStart = 0
#property float FogDistanceEnd = 16667
#property float FogDistanceFalloff = 3
#property float FogDirectionalIntensity = 1
#property float FogDirectionalFalloff = 8
#property float FogHeightStart = 0
#property float FogHeightEnd = 900
#property float FogHeightFalloff = 3
#property float FogHeightFadeOffset = 0
#property float FogLayersMode = 0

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
    float perMetre = FogHeightFalloff / (FogHeightEnd - FogHeightStart);
    float rise = clamp(perMetre * direction.y * way, -20., 20.);
    float mean = abs(rise) < .01 ? 1. : (1. - exp(-rise)) / rise;              // of the density along the way
    float here = exp(-perMetre * (Eye.y - FogHeightStart - FogHeightFadeOffset));
    float density = FogDistanceFalloff / (FogDistanceEnd - FogDistanceStart);
    return 1. - exp(-density * max(way - FogDistanceStart, 0.) * (here * mean + FogLayersMode));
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
