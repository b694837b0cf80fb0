// Things in pieces. How they move stands in a texture: two texels for each cell, a row for each moment. See
// content/destruction/Fracture.h.
#property numbers Motion = clear
#property float Frame = 0
#property float Bulk = 0                        // metres from the middle of a large piece to its outside

#ifdef VERTEX
vec3 Turned(vec4 by, vec3 v) { return v + 2. * cross(by.xyz, cross(by.xyz, v) + by.w * v); }

/// Moves a point of the mesh and its normal with their cell. Returns the cell's middle.
vec3 MoveWithCell(inout vec3 place, inout vec3 normal) {
    int cell = int(DetailBytes.y >> 16) * 2, now = int(Frame), next = min(now + 1, textureSize(Motion, 0).y - 1);
    vec3 rest = vec3(texelFetch(Motion, ivec2(cell, 0), 0).xyz);
    vec4 a = vec4(texelFetch(Motion, ivec2(cell, now), 0)), b = vec4(texelFetch(Motion, ivec2(cell, next), 0));
    vec4 p = vec4(texelFetch(Motion, ivec2(cell + 1, now), 0)), q = vec4(texelFetch(Motion, ivec2(cell + 1, next), 0));
    float share = Frame - float(now);
    vec4 turn = normalize(mix(p, dot(p, q) < 0. ? -q : q, share)), at = mix(a, b, share);
    place = at.xyz / 128. + Turned(turn, place - rest / 128.) * (at.w / 32767.);
    normal = Turned(turn, normal);
    return at.xyz / 128.;
}
/// What comes close to the eye shrinks: nothing ever fills the picture.
vec3 ClearOfEye(vec3 place, vec3 middle) { return mix(middle, place, clamp((distance(middle, Eye.xyz) - Bulk - 1.4) * .3, 0., 1.)); }
#endif
