// The lamps of a film set, see content/staging/Lamps.h.
#property vec4 LampPlaces[8] = 0                // 1 / range² in w
#property vec4 LampWays[8] = 0                  // where it shines, and w: together they tell how far a way lies in its cone
#property vec4 LampColors[8] = 0                // light, and how soft it is
#property float Lamps = 0
#property float LampsInAir = 0                  // the first ones are seen in the haze
#property vec4 Blockers[30] = 0                 // balls that throw shadows: middle, radius. Before the four of each person
                                                // stands one around him, with less than nothing as its radius
#property float BlockerCount = 0
#property float Haze = 0.003

#ifdef FRAGMENT
struct Lit { vec3 Diffuse, Shine; };

// The software renderer reads an array faster where the index is a number in the text. So this loop is written out: a lamp
// that isn't there costs less than asking how many there are.
#define EACH_LAMP(DO) DO(0) DO(1) DO(2) DO(3) DO(4) DO(5) DO(6) DO(7)

// Lamps cost more than all else in a film. So the pixels of a square of four share the work: each asks other lamps, or
// looks at other places in the air, and all get the sum. Edges stay sharp, since a square belongs to one triangle.
ivec2 Corner() { return ivec2(gl_FragCoord.xy) & 1; }
int Turn() { return Corner().x + 2 * Corner().y; }
vec4 SumOfFour(vec4 own) {
    vec2 towards = 1. - 2. * vec2(Corner());
    vec4 row = 2. * own + dFdx(own) * towards.x;
    return 2. * row + dFdy(row) * towards.y;
}
vec3 SumOfFour(vec3 own) { return SumOfFour(vec4(own, 0)).rgb; }

float PastBlockers(vec3 place, vec3 way, float distance, float soft) {
    float light = 1., spreads = .04 + .22 * soft;
    int i = 0;
    do {
        vec4 ball = Blockers[i];
        vec3 to = ball.xyz - place;
        float along = dot(to, way), radius = abs(ball.w), edge = radius * .3 + along * spreads;
        float past = clamp((sqrt(max(dot(to, to) - along * along, 0.)) - radius) / edge * .5 + .5, 0., 1.);
        if (ball.w < 0.) {
            if (past == 1. || along < -radius || along > distance + radius) i += 4;     // past all of him
        } else if (along > radius * .35 && along < distance)
            light *= past * past * (3. - 2. * past);
    } while (++i < int(BlockerCount));
    return light;
}

vec3 WayTo(vec4 lamp, vec3 place) {
    vec3 way = lamp.xyz - place;
    return way * inversesqrt(max(dot(way, way), 1e-6));
}

/// How much of a lamp's light goes this way, from the middle of its cone to its edge.
float InCone(vec4 lampWay, vec3 toLamp) {
    float cone = clamp(lampWay.w - dot(toLamp, lampWay.xyz), 0., 1.);
    return cone * cone * (3. - 2. * cone);
}

/// How much of a lamp's light arrives at a place.
float Arrives(vec4 lamp, vec4 lampWay, float soft, vec3 place, vec3 normal) {
    vec3 way = lamp.xyz - place;
    float square = max(dot(way, way), 1e-6), near = max(1. - square * lamp.w, 0.), distance = sqrt(square);
    way /= distance;
    float light = InCone(lampWay, way) * near * near / (.25 + square);
    if (light > 0.) light *= PastBlockers(place + normal * .02, way, distance, soft);
    return light;
}

/// What a lamp does where so much of its light arrives. `skin`: light that comes through; `sharp`: how small highlights are.
void AddLamp(inout Lit lit, vec4 color, vec3 way, float arrives, vec3 normal, vec3 toEye, vec3 skin, float sharp) {
    vec3 wrap = skin + color.w, facing = max((dot(normal, way) + wrap) / (1. + wrap), 0.);
    lit.Diffuse += color.rgb * arrives * facing * facing;
    float mirrors = dot(normal, toEye + way) / max(length(toEye + way), .01);
    lit.Shine += color.rgb * arrives * (pow(clamp(mirrors, 1e-4, 1.), sharp) * step(-.1, dot(normal, way)));
}

/// What lamps light up in the air before a place: cones and halos.
vec3 LightInAir(vec3 place) {
    const int OwnSteps = 3;
    const float Steps = 4. * float(OwnSteps);
    vec3 way = place - Eye.xyz, sum = vec3(0);
    way *= min(1., 14. / length(way)) / Steps;
    vec2 square = floor(gl_FragCoord.xy * .5);                     // even steps for all four: they hardly need to be random
    vec3 first = Eye.xyz + way * (float(Turn()) + Hash(square + fract(Time) * 61.));
    for (int i = 0; i < int(LampsInAir); ++i) {
        vec4 lamp = LampPlaces[i], lampWay = LampWays[i];
        for (int k = 0; k < OwnSteps; ++k) {
            vec3 to = lamp.xyz - first - way * float(4 * k);
            float away = dot(to, to), near = max(1. - away * lamp.w, 0.);
            sum += LampColors[i].rgb * (InCone(lampWay, to * inversesqrt(away)) * near * near / (.35 + away));
        }
    }
    return SumOfFour(sum) * (Haze * length(way));
}

/// For round things. Each pixel of a square finds out how much arrives from two lamps, and lights itself by all of them.
Lit LitByLamps(vec3 place, vec3 normal, vec3 toEye, vec3 skin, float sharp) {
    vec4 own = vec4(equal(ivec4(Turn()), ivec4(0, 1, 2, 3))), first = vec4(0), second = vec4(0);
    int i = Turn();
    do {
        vec4 light = own * Arrives(LampPlaces[i], LampWays[i], LampColors[i].w, place, normal);
        if (i < 4) first = light;
        else second = light;
        i += 4;
    } while (i < int(Lamps));
    first = SumOfFour(first);
    second = SumOfFour(second);
    float arrives[8] = float[](first.x, first.y, first.z, first.w, second.x, second.y, second.z, second.w);
    Lit lit = Lit(vec3(0), vec3(0));
#define ADD(i) AddLamp(lit, LampColors[i], WayTo(LampPlaces[i], place), arrives[i], normal, toEye, skin, sharp);
    EACH_LAMP(ADD)
    return lit;
}

/// For even things, whose normal is the same in all four pixels.
Lit EvenlyLitByLamps(vec3 place, vec3 normal, vec3 toEye, float sharp) {
    Lit lit = Lit(vec3(0), vec3(0));
    int i = Turn();
    do {
        vec4 lamp = LampPlaces[i], color = LampColors[i];
        float arrives = Arrives(lamp, LampWays[i], color.w, place, normal);
        AddLamp(lit, color, WayTo(lamp, place), arrives, normal, toEye, vec3(0), sharp);
        i += 4;
    } while (i < int(Lamps));
    return Lit(SumOfFour(lit.Diffuse), SumOfFour(lit.Shine));
}
#endif
