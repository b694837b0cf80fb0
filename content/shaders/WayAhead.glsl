// Dashes of light that line the way to the next checkpoint, like those of a runway.
#queue Transparent +20
#state blend premultiplied cull none depth test
#include "Ribbon.glsl"

#vertex
out vec3 At;                                    // metres to their goal; -1..1 across; metres away
out vec4 Light;
void main() {
    At = vec3(AlongLengthWidth.x, PlaceAndAcross.w, distance(PlaceAndAcross.xyz, Eye.xyz));
    Light = vec4(ToLight(RibbonColor.rgb), RibbonColor.a);
    gl_Position = ToClip * vec4(PlaceAndAcross.xyz, 1);
}

#fragment
in vec3 At;
in vec4 Light;
layout(location = 0) out vec4 Result;
void main() {
    const float Period = 9.;
    float along = At.x / Period, core = smoothstep(1., .3, abs(At.y));
    float shown = Stripes(along, .45, max(fwidth(along), 1e-4)) * core * Light.a * smoothstep(4., 14., At.z);
    Result = vec4(mix(Light.rgb, vec3(1.5, 1.35, 1.1), core * .5) * 1.5, 1) * shown;
}
