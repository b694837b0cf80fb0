// Finds out how long each step of an edge is, lays a straight line through it, and mixes each pixel by the part of it
// that this line cuts off.
#property texture Source = black
#property texture Edges = black
#property texture Shares = black
#keywords FAST
#include "Held.glsl"

ivec2 Inside(sampler2D picture, ivec2 pixel) { return clamp(pixel, ivec2(0), textureSize(picture, 0) - 1); }

// x: an edge on the pixel's left side; y: on its lower side.
#pass Edges
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
#ifdef CARD
const float Least = .03;                        // clouds before the sky have steps, too
#else
const float Least = .05;
#endif
float At(ivec2 pixel) { return Brightness(Held(texelFetch(Source, Inside(Source, pixel), 0).rgb)); }
void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    float own = At(p);
    vec2 steps = abs(own - vec2(At(p - ivec2(1, 0)), At(p - ivec2(0, 1))));
    Result = vec4(0);
    if (max(steps.x, steps.y) < Least) return;
    // An edge beside a much stronger one is its own soft rim.
    vec2 others = abs(own - vec2(At(p + ivec2(1, 0)), At(p + ivec2(0, 1))));
    float strongest = max(max(steps.x, steps.y), max(others.x, others.y));
    Result.xy = step(max(Least, strongest * .5), steps);
}

// How much of the pixel takes the colour from below, and of that one from here; then the same for the left.
#pass Shares
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
#ifdef FAST
const int Reach = 6;
#else
const int Reach = 16;
#endif
vec2 EdgesAt(ivec2 pixel) { return texelFetch(Edges, Inside(Edges, pixel), 0).xy; }

/// Goes along an edge to where another one crosses it. Gives the pixels on the way, and where the line turns there: 1
/// into the pixel, -1 away from it, 0 nowhere. `side` is 1 for edges on the lower side, 0 for those on the left.
vec2 FollowEdge(ivec2 p, ivec2 way, int side) {
    int across = 1 - side;
    ivec2 inward = side == 1 ? ivec2(0, 1) : ivec2(1, 0), border = max(way, ivec2(0));
    for (int i = 1; i <= Reach; ++i) {
        ivec2 end = p + border;
        float near = EdgesAt(end)[across], far = EdgesAt(end - inward)[across];
        if (near + far > .5) {
            // One that goes on for another pixel is a corner, and stays one.
            near *= 1. - EdgesAt(end + inward)[across];
            far *= 1. - EdgesAt(end - 2 * inward)[across];
            return vec2(float(i), near - far);
        }
        p += way;
        if (EdgesAt(p)[side] < .5) return vec2(float(i), 0);
    }
    return vec2(float(Reach), 0);
}

vec2 SharesOf(ivec2 p, ivec2 along, int side) {
    vec2 before = FollowEdge(p, -along, side), after = FollowEdge(p, along, side);
    float length = before.x + after.x - 1.;
    vec2 shares = vec2(0);
    for (int i = 0; i < 2; ++i) {
        float x = (before.x - .75 + .5 * float(i)) / length;
        float height = .5 * (before.y * max(1. - 2. * x, 0.) + after.y * max(2. * x - 1., 0.));
        shares += .5 * max(vec2(height, -height), 0.);
    }
    return shares;
}

void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec2 edges = texelFetch(Edges, p, 0).xy;
    Result = vec4(0);
    if (edges.y > .5) Result.xy = SharesOf(p, ivec2(1, 0), 1);
    if (edges.x > .5) Result.zw = SharesOf(p, ivec2(0, 1), 0);
}

#pass Mix
#include "Screen.glsl"
layout(location = 0) out vec4 Result;
void main() {
    ivec2 p = ivec2(gl_FragCoord.xy);
    vec4 own = texelFetch(Shares, p, 0);
    // From below, above, left, right.
    vec4 shares = vec4(own.x, texelFetch(Shares, Inside(Shares, p + ivec2(0, 1)), 0).y, own.z,
                       texelFetch(Shares, Inside(Shares, p + ivec2(1, 0)), 0).w);
    Result = texelFetch(Source, p, 0);
    if (dot(shares, vec4(1)) < .01) return;
    shares /= max(dot(shares, vec4(1)), 1.);
    vec3 c = Held(Result.rgb) * (1. - dot(shares, vec4(1)));
    c += Held(texelFetch(Source, Inside(Source, p - ivec2(0, 1)), 0).rgb) * shares.x;
    c += Held(texelFetch(Source, Inside(Source, p + ivec2(0, 1)), 0).rgb) * shares.y;
    c += Held(texelFetch(Source, Inside(Source, p - ivec2(1, 0)), 0).rgb) * shares.z;
    c += Held(texelFetch(Source, Inside(Source, p + ivec2(1, 0)), 0).rgb) * shares.w;
    Result.rgb = Released(c);
}
