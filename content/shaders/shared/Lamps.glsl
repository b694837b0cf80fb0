// The lamps of a film set, see content/staging/Lamps.h.
#property vec4 LampPlaces[8] = 0                // range in w; 0: off
#property vec4 LampWays[8] = 0                  // where it shines; cosine of half its cone
#property vec4 LampColors[8] = 0                // light, and how soft it is
#property vec4 Blockers[14] = 0                 // balls that throw shadows: middle, radius
#property float LampsInAir = 0                  // the first ones are seen in the haze
#property float Haze = 0.003

#ifdef FRAGMENT
struct Lit { vec3 Diffuse, Shine; };

float PastBlockers(vec3 place, vec3 way, float distance, float soft) {
    float light = 1.;
    for (int i = 0; i < 14; ++i) {
        vec3 to = Blockers[i].xyz - place;
        float along = dot(to, way), radius = Blockers[i].w;
        if (radius <= 0. || along < radius * .35 || along > distance) continue;
        float edge = radius * .3 + along * (.04 + .22 * soft);
        light *= smoothstep(radius - edge, radius + edge, length(to - way * along));
    }
    return light;
}

/// What lamps light up in the air before a place: cones and halos.
vec3 LightInAir(vec3 place) {
    const float Steps = 7.;
    vec3 way = place - Eye.xyz, sum = vec3(0);
    way *= min(1., 14. / length(way)) / Steps;
    float jitter = Hash(gl_FragCoord.xy + fract(Time) * 61.);
    for (int i = 0; i < int(LampsInAir); ++i) {
        if (LampPlaces[i].w <= 0.) continue;
        float light = 0.;
        for (float k = 0.; k < Steps; k += 1.) {
            vec3 to = LampPlaces[i].xyz - Eye.xyz - way * (k + jitter);
            float square = dot(to, to), edge = LampWays[i].w, near = max(1. - square / (LampPlaces[i].w * LampPlaces[i].w), 0.);
            float cone = edge < -1. ? 1. : smoothstep(edge, mix(edge, 1., .6), -dot(to, LampWays[i].xyz) * inversesqrt(square));
            light += cone * near * near / (.35 + square);
        }
        sum += LampColors[i].rgb * light;
    }
    return sum * (Haze * length(way));
}

/// `skin`: light that comes through; `sharp`: how small highlights are.
Lit LitByLamps(vec3 place, vec3 normal, vec3 toEye, vec3 skin, float sharp) {
    Lit lit = Lit(vec3(0), vec3(0));
    for (int i = 0; i < 8; ++i) {
        vec3 way = LampPlaces[i].xyz - place;
        float square = dot(way, way), range = LampPlaces[i].w, near = 1. - square / max(range * range, 1e-4);
        if (near <= 0.) continue;
        float distance = sqrt(square), soft = LampColors[i].w, edge = LampWays[i].w;
        way /= distance;
        float cone = edge < -1. ? 1. : smoothstep(edge, mix(edge, 1., .6), -dot(way, LampWays[i].xyz));
        if (cone <= 0.) continue;
        vec3 wrap = skin + soft;
        vec3 facing = max((dot(normal, way) + wrap) / (1. + wrap), 0.);
        vec3 light = LampColors[i].rgb * (cone * near * near / (.25 + square) * PastBlockers(place + normal * .02, way, distance, soft));
        lit.Diffuse += light * facing * facing;
        lit.Shine += light * (pow(clamp(dot(normal, toEye + way) / max(length(toEye + way), .01), 1e-4, 1.), sharp) * step(0., dot(normal, way) + .1));
    }
    return lit;
}
#endif
