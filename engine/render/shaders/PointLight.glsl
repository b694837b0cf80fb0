// Lights up what has already been drawn around a point: each light costs the pixels that it reaches, and nothing more.
#state blend brighten cull none depth ignore

#vertex
layout(location = 0) in vec4 Lamp;              // place and range
layout(location = 1) in vec4 LampColor;
out vec3 Way;                                   // from the eye
flat out vec4 Middle;                           // as seen from the eye; 1 / range²
flat out vec3 Light;
void main() {
    // A square that hides the ball of light; from within, the whole target.
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2. - 1.;
    vec3 way = Lamp.xyz - Eye.xyz;
    float distance = length(way);
    if (distance > Lamp.w * 1.1) {
        way /= distance;
        vec3 right = normalize(cross(abs(way.y) > .99 ? vec3(0, 0, 1) : vec3(0, 1, 0), way)), up = cross(way, right);
        float radius = Lamp.w / sqrt(1. - Lamp.w * Lamp.w / (distance * distance));
        Way = Lamp.xyz + (right * corner.x + up * corner.y) * radius;
        gl_Position = ToClip * vec4(Way, 1);
        Way -= Eye.xyz;
        gl_Position.z = 0.;
    } else {
        gl_Position = vec4(corner, 0, 1);
        Way = (PlaceOf(corner * .5 + .5, .5) - Eye.xyz) / DistanceOf(.5);
    }
    Middle = vec4(Lamp.xyz - Eye.xyz, 1. / (Lamp.w * Lamp.w));
    Light = LampColor.rgb;
}

#fragment
in vec3 Way;
flat in vec4 Middle;
flat in vec3 Light;
layout(location = 0) out vec4 Result;
void main() {
    vec3 place = Way * (gl_FragCoord.w * DistanceOf(texelFetch(SceneDepth, ivec2(gl_FragCoord.xy), 0).x));
    vec3 normal = cross(dFdx(place), dFdy(place)), way = Middle.xyz - place;
    float square = dot(way, way), near = square * Middle.w, fade = max(1. - near, 0.);
    if (fade == 0.) discard;                    // the square around the ball reaches much that the light doesn't
    float facing = abs(dot(normal, way)) * inversesqrt(max(dot(normal, normal) * square, 1e-12));
    Result = vec4(Light * (fade * fade * (.25 + .75 * facing) / (.06 + near)), 0);
}
