// Up to five drops that melt into each other. Places and sizes are shares of the height, from the middle.
#include "shared/Interface.glsl"
#property vec4 Blobs[5] = 0                     // of each: place, radius, how soft its edge is
#property float BlobCount = 1
#property float Melt = .1                       // how early two of them join
#fragment
vec4 Shade() {
    vec2 p = P / Size.y;
    float outside = 1e3, soft = 0.;
    for (int i = 0; i < int(BlobCount); ++i) {
        float d = length(p - Blobs[i].xy) - Blobs[i].z, melt = max(Melt, 1e-3);
        float both = clamp(.5 + .5 * (outside - d) / melt, 0., 1.);
        outside = mix(outside, d, both) - melt * both * (1. - both);
        soft = mix(soft, Blobs[i].w, both);
    }
    float cover = soft > 0. ? 1. - smoothstep(0., soft, outside) : Cover(outside * Size.y);
    return vec4(First.rgb, First.a * cover);
}
