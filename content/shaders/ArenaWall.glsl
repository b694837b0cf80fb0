// The walls of the arena, on a box of length 1. Its edges are lines of light, seen from everywhere; a net shows where the
// hero comes close, and all round him when he is outside.
#property color Tint = 1 .48 .24 1
#property vec4 Size = 1                         // metres; seconds since it opened
#property vec4 HeroPosition = 0                 // and how urgently he has to come back, 0..1
#queue Transparent
#state blend premultiplied cull none depth test
#include "Mesh.glsl"
#include "shared/Hexagons.glsl"

#vertex
out vec3 Local, Place;
void main() {
    Local = Position * Size.xyz;
    Place = ToWorld(Position);
    gl_Position = ToClip * vec4(Place, 1);
}

#fragment
in vec3 Local, Place;
layout(location = 0) out vec4 Result;

void main() {
    const float Hexagon = 12., Reach = 60., Rises = 110.;  // metres; m/s at which it is drawn
    vec3 room = .5 * Size.xyz - abs(Local);                 // to the walls; on one of them it is 0
    vec2 across = room.x < .02 ? Local.zy : room.y < .02 ? Local.xz : Local.xy;
    float edge = room.x < .02 ? min(room.y, room.z) : room.y < .02 ? min(room.x, room.z) : min(room.x, room.y);
    float pixel = max(fwidth(across.x) + fwidth(across.y), .01);

    float top = Local.y + .5 * Size.y, drawn = Size.w * Rises - top;      // it grows out of its floor
    if (drawn < 0.) discard;
    float fresh = exp(-drawn * .05);

    float width = max(.3, .7 * pixel);
    float line = smoothstep(width + pixel, width, edge) + .3 * exp(-edge * .25);
    float away = distance(Place, HeroPosition.xyz), near = clamp(1. - away / Reach, 0., 1.);
    float wanted = max(near * near, max(HeroPosition.w * (.45 + .25 * sin(Time * 9.)), fresh * .8));
    float net = smoothstep(.10 + 1.2 * pixel / Hexagon, .02, Seam(across / Hexagon));
    float light = clamp(line * .85 + wanted * (.12 + .88 * net), 0., 1.);
    Result = vec4(mix(Tint.rgb, vec3(1.4, 1.1, .9), line * .4) * 1.5, 1) * light;
}
