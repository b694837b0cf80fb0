// The sun with its shadows, and light from everywhere.
#keywords SHADOWS_OFF SHADOWS_HARD

/// Light from above, the side and below.
vec3 Ambient(vec3 normal) {
    return mix(AmbientEquator.rgb, normal.y > 0. ? AmbientSky.rgb : AmbientGround.rgb, abs(normal.y));
}

/// 1 where the sun reaches, 0 in shadow.
///
/// Places are slid along the sun's rays onto the ground, each map by the rays of its own hour: first the centre of its
/// square, 1 / side and softness, then the slant of the rays and how height becomes depth. Of the four layers the city has
/// two, and the last softness tells which of them shows.
float SunReaches(vec3 place, vec3 normal) {
#ifdef SHADOWS_OFF
    return 1.;
#else
#ifdef FRAGMENT
    place += normal * clamp(.0045 / gl_FragCoord.w, .15, 3.);
#else
    place += normal * clamp(distance(place, Eye.xyz) * .0045, .15, 3.);
#endif
    vec2 near = (place.xz + Shadows[1].xy * place.y - Shadows[0].xy) * Shadows[0].z;
    vec2 middle = (place.xz + Shadows[3].xy * place.y - Shadows[2].xy) * Shadows[2].z;
    vec2 city = (place.xz + Shadows[5].xy * place.y - Shadows[4].xy) * Shadows[4].z;
    vec3 p = vec3(clamp(city, -.5, .5), Shadows[4].w);
    float known = step(max(abs(city.x), abs(city.y)), .5);                              // the sun shines beyond all maps
    if (max(abs(middle.x), abs(middle.y)) < .485) p = vec3(middle, 1.), known = 1.;
    if (max(abs(near.x), abs(near.y)) < .485) p = vec3(near, 0.), known = 1.;
    vec4 at = vec4(p.xy + .5, p.z, (place.y * Shadows[1].z + Shadows[1].w) * known);
#ifdef SHADOWS_HARD
    return texture(ShadowMap, at);
#elif defined CARD
    // Three by three texels, those in the middle weigh most. Four reads between them see all.
    vec2 size = vec2(textureSize(ShadowMap, 0).xy), texel = at.xy * size + .5, corner = floor(texel), s = texel - corner;
    vec2 low = 3. - 2. * s, high = 1. + 2. * s;
    vec2 a = (corner + (2. - s) / low - 1.5) / size, b = (corner + s / high + .5) / size;
    return (low.x * low.y * texture(ShadowMap, vec4(a, at.zw)) +
            high.x * low.y * texture(ShadowMap, vec4(b.x, a.y, at.zw)) +
            low.x * high.y * texture(ShadowMap, vec4(a.x, b.y, at.zw)) +
            high.x * high.y * texture(ShadowMap, vec4(b, at.zw))) / 16.;
#else
    vec4 soft = vec4(Shadows[0].w, Shadows[2].w, 0, 0);                                 // across the sun's rays
    return .5 * (texture(ShadowMap, at + soft) + texture(ShadowMap, at - soft));
#endif
#endif
}
