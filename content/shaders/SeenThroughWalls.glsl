// The light of a checkpoint behind a house: a thin line of dashes that go round. He and what is near him hide it.
#queue Transparent +21
#state blend premultiplied cull none depth ignore
#include "Ribbon.glsl"

#vertex
out vec3 At;                                    // metres along; -1..1 across; metres ahead
out vec4 Light;
void main() {
    Light = vec4(ToLight(RibbonColor.rgb), RibbonColor.a);
    gl_Position = ToClip * vec4(PlaceAndAcross.xyz, 1);
    At = vec3(AlongLengthWidth.x, PlaceAndAcross.w, gl_Position.w);
}

#fragment
in vec3 At;
in vec4 Light;
layout(location = 0) out vec4 Result;
void main() {
    const float Near = 10.;
    float seen = DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x);
    if (seen < Near || seen > At.z - .5) discard;
    float along = (At.x - Time * 2.) / 3.2;
    float shown = Stripes(along, .6, max(fwidth(along), 1e-4)) * smoothstep(1., .6, abs(At.y)) * Light.a;
    Result = vec4(Light.rgb * 1.4, 1) * shown;
}
