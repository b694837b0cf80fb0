// What the finishes of content/modelling/Ink.h look like. Those from 12 on belong to places.

struct Surface {
    vec3 Albedo, Normal, Place, Way, Light;     // `Way` from the eye
    vec2 Ground;                                // of the ground map: sky seen, lamps
    float Distance, Sun, Open, Corner;
};

/// Sky and ground pass into one another: a hard horizon would draw a line across every wall at the height of the eye.
vec3 Mirrored(vec3 ray) {
    float down = clamp(-ray.y * 4., 0., 1.);
    return mix(SkyColor(ray), mix(FogColorStart.rgb, AmbientGround.rgb, down) * .55, smoothstep(0., 1., down));
}
float SunSpot(vec3 ray, float from, float to) { return smoothstep(from, to, dot(ray, SunDirection.xyz)); }

#ifdef PLACE
/// Walls with windows, counted from the world's origin: no texture coordinates.
vec3 Windows(Surface s, vec2 bay, vec2 share, bool isCurtain, float grazing, vec3 sky) {
    vec2 along = normalize(vec2(s.Normal.z, -s.Normal.x) + 1e-5);
    vec2 at = vec2(dot(s.Place.xz, along), s.Place.y) / bay, blur = max(Covered(at), vec2(1e-3));
    float glass = Stripes(at.x, share.x, blur.x) * Stripes(at.y, share.y, blur.y);
    float group = 1. + step(350., s.Distance) + 2. * step(900., s.Distance);
    vec2 pane = floor(at / group);
    float chance = Hash(pane + s.Albedo.xy * 91.), crisp = clamp(1.7 - 1.5 * max(blur.x, blur.y) / group, 0., 1.);
    vec3 shown = mix(vec3(.05, .12, .17) * s.Light * 1.6, sky * s.Open * s.Corner, .16 + .7 * grazing * grazing * grazing);
    shown += s.Albedo * s.Light * mix(.1, smoothstep(.7, .95, chance) * .4, crisp);
    shown *= 1. - .45 * crisp * smoothstep(.5 + .5 * share.y - .16, .5 + .5 * share.y - .05, fract(at.y));
    shown += WindowLight.rgb * mix(LitWindows, step(1. - LitWindows, Hash(pane.yx + s.Albedo.yz * 31.)), crisp) * (.55 + .9 * chance * crisp);
    return mix(s.Albedo * s.Light * (isCurtain ? .9 : 1.), shown, glass);
}

vec3 StillWater(Surface s) {
    vec2 slope = texture(Waves, s.Place.xz * .09 + Time * .014).xy + texture(Waves, s.Place.zx * .13 - Time * .011).xy - 1.;
    vec3 normal = normalize(vec3(slope.x * .12, 1, slope.y * .12)), ray = reflect(s.Way, normal);
    ray.y = abs(ray.y);
    float mirrors = 1. - max(dot(-s.Way, normal), 0.);
    mirrors *= mirrors;
    vec3 below = s.Albedo * s.Albedo * (SunColor.rgb * (.22 + .5 * s.Sun) * max(SunDirection.y, .1) + AmbientSky.rgb * .8);
    float veins = smoothstep(.16, .02, abs(slope.x - slope.y)) * clamp(1.4 - s.Distance * .03, 0., 1.);    // of light on its ground
    below *= .9 + .55 * veins * s.Sun + .12 * veins;
    return mix(below, SkyColor(ray) * s.Open, .04 + .75 * mirrors * mirrors) + SunColor.rgb * (SunSpot(ray, .997, 1.) * s.Sun * 1.5);
}
#endif

/// What mirrors nothing. Its own light: the share of the light that falls on it, light by day, more by night.
vec3 ShownMatte(Surface s, uint finish) {
    vec3 shines = finish == 5u ? vec3(.8, .25, 7) : finish == 6u ? vec3(.8, .10, 3.5) : finish == 9u ? vec3(0, 1.5, 2.5) : vec3(1, 0, 0);
#ifdef PLACE
    bool isLawn = finish == 16u, isWood = finish == 22u, isWall = finish == 23u;
    vec2 on = isWall ? s.Place.zy : s.Place.xz, blur = max(Covered(on), vec2(.01));
    vec2 grass = GrassAt(s.Place.xz, s.Distance);
    s.Albedo = mix(s.Albedo, vec3(.82, .80, .72), isLawn ? grass.y : 0.);
    s.Albedo = mix(s.Albedo, vec3(dot(s.Albedo, vec3(.3, .4, .3))), isLawn ? .3 * Night : 0.);    // lamps would turn it yellow
    vec2 size = isWood ? vec2(.32, 4.6) : isWall ? vec2(4.8, 2.4) : vec2(2), at = on / size;    // of a board, a stone, a slab
    at.y += isWood ? Hash(vec2(floor(at.x), 5)) : isWall ? .75 : 0.;
    at.x += isWall ? .5 * floor(at.y) : 0.;
    vec2 share = isWood ? vec2(.91, .994) : vec2(.97);
    float slabs = mix(isWood ? .45 : .82, 1., Stripes(at.x, share.x, blur.x / size.x) * Stripes(at.y, share.y, blur.y / size.y));
    slabs *= 1. + (isWood ? .30 : isWall ? .13 : .09) * (Hash(floor(at)) - .5) * clamp(1.5 - blur.x / size.x, 0., 1.);
    vec2 rain = vec2(on.x * 2.2, .5 * at.y - .5);                               // has run down from every other joint
    float reach = Hash(floor(rain)), run = smoothstep(1. - .9 * reach * reach, 1., fract(rain.y));
    slabs *= isWall ? 1. - .10 * run * (1. - abs(2. * fract(rain.x) - 1.)) : 1.;
    s.Light += vec3(1.25, .92, .56) * (finish == 17u || isWall ? LitWindows * (.25 + .75 * s.Corner) * (.75 + .25 * s.Normal.y) : 0.);
    s.Light *= isLawn ? grass.x : finish == 18u || isWood || isWall ? slabs : 1.;
    shines = finish == 19u ? vec3(.9, .06, 4.5) : shines;
#endif
    return s.Albedo * (s.Light * shines.x + (shines.y + LitWindows * shines.z));
}

vec3 Shown(Surface s, uint finish) {
#ifndef MATTE
    float grazing = 1. + dot(s.Way, s.Normal), sharp = grazing * grazing * grazing * grazing;
    vec3 ray = reflect(s.Way, s.Normal), sky = Mirrored(ray);
    if (finish == 1u || finish == 2u)
        return s.Albedo * s.Light * .97 + sky * (s.Corner * s.Open * (.035 + .35 * sharp)) + SunColor.rgb * (s.Sun * SunSpot(ray, .94, .99) * .22);
    if (finish == 4u)
        return s.Albedo * s.Light + sky * (s.Open * s.Corner * (.2 + .6 * sharp)) + SunColor.rgb * (s.Sun * SunSpot(ray, .985, .998) * 1.5) +
               WindowLight.rgb * (LitWindows * (s.Albedo.r > s.Albedo.b ? .8 : .1));    // warm panes are those of cabins
    if (finish == 7u || finish == 8u) {
        float isOn = finish == 7u ? step(.5, fract(Time * 1.4)) : step(fract(Time * 1.4), .5);
        return s.Albedo * (s.Light * .6 + mix(.1, 2.6 + LitWindows * 4., isOn));
    }
    if (finish == 10u)
        return s.Albedo * (dot(s.Light, vec3(.35)) + .26 + LitWindows * 1.3 + (.3 + sharp) * s.Corner * .4) + .5 * s.Sun * SunSpot(ray, .9, .98);
#ifdef PLACE
    if (finish >= 12u && finish <= 14u && abs(s.Normal.y) < .6) {   // one call: the software renderer goes through every branch
        vec2 bay = finish == 12u ? vec2(2.667, 4) : finish == 13u ? vec2(4) : vec2(2, 4);
        vec2 share = finish == 12u ? vec2(.5, .56) : finish == 13u ? vec2(1, .46) : vec2(.93, .9);
        return Windows(s, bay, share, finish == 14u, grazing, sky);
    }
    if (finish == 15u) return StillWater(s);
#endif
#endif
    return ShownMatte(s, finish);
}
