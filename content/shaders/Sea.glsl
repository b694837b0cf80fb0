// Turquoise at the shore, deep blue outside. It mirrors the sky and, by a formula, the skyline.
#include "City.glsl"
#queue Opaque +14
#keywords PLAIN
#property texture Waves = grey                  // slopes, -1..1 as 0..1

#vertex
out vec3 Place;
void main() {
    Place = ToWorld(Position);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place;
layout(location = 0) out vec4 Result;
const vec3 Deep = vec3(.010, .11, .24), Middle = vec3(.012, .30, .40), Shallow = vec3(.16, .66, .60);
const float CityRadius = 1200.;

/// What a mirrored ray meets of the city: a ring of low houses around a high middle. Alpha: how much of it.
vec4 MirroredCity(vec2 from, vec3 ray) {
    float level = length(ray.xz), nearest = -dot(from, ray.xz) / (level * level);
    float past = abs(from.x * ray.z - from.y * ray.x) / level;                         // how far it passes the middle
    float entry = max(nearest - sqrt(max(CityRadius * CityRadius - past * past, 0.)) / level, 0.);
    float height = mix(20., 118., smoothstep(900., 260., past));
    float column = Hash(vec2(floor((from.x * ray.z - from.y * ray.x) / level / 14.), 3.));
    float hits = max(smoothstep(height * 1.25, height * .75, ray.y * nearest - 18. * column), smoothstep(44., 4., ray.y * entry));
    vec3 town = (AmbientEquator.rgb * .55 + SunColor.rgb * .16) * .6 + WindowLight.rgb * LitWindows * (.25 + 1.6 * column * column * column);
    return vec4(mix(town, FogColorStart.rgb, FogThickness(vec3(0, 0, 1), entry)), hits * smoothstep(1230., 1190., past) * step(0., nearest));
}

void main() {
    vec3 way = Place - Eye.xyz;
    float distance = length(way);
    way /= distance;
    vec2 p = Place.xz;
    vec2 slope = texture(Waves, p * .09 + Time * vec2(.032, .019)).xy + texture(Waves, p * .0113 - Time * vec2(.006, .004)).yx - 1.;
    float near = 1. / (1. + distance * .0016);
    vec3 normal = normalize(vec3(slope.x * .34 * near, 1, slope.y * .34 * near));

    vec2 onMap = abs(OnGroundMap(p));
    float shore = mix(GroundAt(p).z, 1., smoothstep(.46, .49, max(onMap.x, onMap.y))), depth = clamp((shore - .25) / .75, 0., 1.);
    vec3 color = mix(mix(Shallow, Middle, smoothstep(0., .22, depth)), Deep, smoothstep(.10, .9, depth));
    color *= SunColor.rgb * (.30 * CloudShadow(p) * max(SunDirection.y, .12)) + AmbientSky.rgb * .75;

    float grazing = 1. - max(dot(-way, normal), 0.);
    grazing *= grazing;
    float mirrors = .03 + .80 * grazing * grazing * grazing * near + .42 * grazing * grazing * (1. - near);
    vec3 mirrored = reflect(way, normal);
    mirrored = normalize(vec3(mirrored.x, abs(mirrored.y) + .03, mirrored.z));
    vec3 above = SkyColor(mirrored);
#ifndef PLAIN
    vec4 city = MirroredCity(p, mirrored);
    above = mix(above, city.rgb, city.a * .85);
#endif
    color = mix(color, above, mirrors);

    float glitter = max(dot(mirrored, SunDirection.xyz), 0.), wide = glitter * glitter;
    wide *= wide;
    wide *= wide;
    glitter = wide * wide;
    glitter *= glitter;
    glitter *= glitter;
    glitter *= glitter;
    color += SunColor.rgb * (glitter * glitter * 3. + wide * .03);

    float surf = abs(depth * 22. - .35 - .25 * sin(Time * .6 + p.x * .02 + p.y * .017)) * 1.3;
    float foam = smoothstep(.55, .75, slope.x + slope.y + .9 - surf);
    color = mix(color, (SunColor.rgb * max(SunDirection.y, .1) + AmbientSky.rgb) * .85, foam * .8 * step(distance, 1500.));
    Result = vec4(Fogged(color, way, distance), 1);
}
