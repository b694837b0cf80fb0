// A wave that has been told to wait. The sun shines through it where it is thin.
#include "City.glsl"
#queue Opaque +13
#state cull none
#property texture Waves = grey
#property float Lamp = 0                        // at night: how much light somebody sends through it

#vertex
out vec3 Place, Normal;
out float High;                                 // 0..1
out vec2 On;                                    // along its crest, -1..1; from behind over the crest to its foot, 0..1
void main() {
    On = Uv;
    High = clamp(Position.y / 26., 0., 1.);
    Place = ToWorld(Position);
    Normal = NormalToWorld(NormalAndOpenness().xyz);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Place, Normal;
in float High;
in vec2 On;
layout(location = 0) out vec4 Result;

void main() {
    vec3 way = Place - Eye.xyz;
    float distance = length(way);
    way /= distance;
    if (Hides(way, distance) > Grain()) discard;   // he fights behind it, or in it
    vec2 drawn = texture(Waves, vec2(On.x * 5.2, On.y * .55)).xy + texture(Waves, vec2(On.x * 13.7, On.y * 1.6)).yx - 1.;   // pulled up its face
    vec3 along = normalize(cross(Normal, vec3(0, 1, 0)) + 1e-4), normal = normalize(Normal + along * drawn.x * .55 + vec3(0, drawn.y * .18, 0));
    normal *= -sign(dot(normal, way));
    float up = High, lip = smoothstep(.30, .50, On.y) * smoothstep(.86, .56, On.y);
    float thin = up * up * (.35 + .65 * lip);
    float towards = max(dot(way, SunDirection.xyz), 0.), through = .5 + 3.6 * towards * towards;

    vec3 body = mix(vec3(.004, .07, .11), vec3(.05, .66, .56), thin);
    vec3 light = (AmbientSky.rgb + AmbientEquator.rgb) * .8 + SunColor.rgb * (.10 + through * thin * vec3(.5, .95, 2.3));
    vec3 color = body * light * (1. + .35 * drawn.y) + SunColor.rgb * (.07 * through * thin * thin * lip);

    color += Lamp * (.15 + thin) * vec3(.10, .60, .56);

    float grazing = 1. - max(dot(-way, normal), 0.), mirrors = .04 + .75 * grazing * grazing * grazing * grazing;
    vec3 ray = reflect(way, normal);
    color = mix(color, SkyColor(normalize(vec3(ray.x, abs(ray.y) + .02, ray.z))), mirrors);
    float spot = max(dot(ray, SunDirection.xyz), 0.);
    color += SunColor.rgb * (pow(spot, 90.) * 1.3 + pow(spot, 9.) * .05);

    float torn = texture(Waves, vec2(On.x * 9., On.y * 3.1)).x + texture(Waves, vec2(On.x * 27., On.y * 7.)).y - 1.;
    float edge = smoothstep(.075, .0, abs(On.y - .52) - .035), foam = smoothstep(.42, .62, edge + torn * .9) + smoothstep(.10, .0, up) * smoothstep(-.1, .3, torn) * .7;
    vec3 white = (SunColor.rgb * (.12 + .13 * through) + AmbientSky.rgb * 1.2 + Lamp * vec3(.34, .42, .44)) * (.8 + .5 * torn);
    color = mix(color, white, clamp(foam, 0., 1.) * .9);
    Result = vec4(Fogged(color, way, distance), 1);
}
