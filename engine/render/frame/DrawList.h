#pragma once
#include "engine/render/Drawing.h"
#include "engine/render/Renderer.h"
#include "engine/render/Rendering.h"
#include "engine/render/gpu/GpuInstances.h"
#include "engine/render/gpu/MaterialCache.h"

namespace engine::detail {

/// From where and into which space something is drawn: a camera's picture or a part of the shadow map.
struct View {
    Mat4 ToClip{1};
    Vec3 Eye{0};
    ViewVolume Volume;
    uint32_t Layers = ~0u;
    ShaderCode::Stage Stage = ShaderCode::Stage::Picture;
    GpuMesh::Detail Detail = GpuMesh::Detail::Full;
    int Turn = 0;  ///< One number for a camera with its shadows.
};

/// A thing to be drawn, before anything of it is on the graphics card.
struct DrawItem {
    const Mesh* Mesh = nullptr;
    int Submesh = 0;
    const Material* Material = nullptr;
    const ShaderValues* Block = nullptr;  ///< May be none.
    // One of these says where.
    const Mat4* Place = nullptr;
    GpuInstances* Batch = nullptr;  ///< Those that the view holds; it has looked already.
    std::span<const Mat4> Places;

    GpuInstances::Source Skinned;          ///< In place of the mesh's own moving vertices.
    const VertexStream* Stream = nullptr;  ///< In place of a mesh: particles and ribbons, shaped for this view.
    VertexStream::Run Rows;
    float Distance = 0;    ///< From the eye, for the order.
    bool InOrder = false;  ///< Transparent, but drawn as it comes.
    MaterialCache::Sun Sun = MaterialCache::Sun::Shadowed;
};

/// Puts the draws of a view in order, joins equal ones and writes what they need into the frame's memory. Drawing them
/// is then a plain loop.
class DrawList {
public:
    void Begin(const View& view);
    void Add(const DrawItem& item);
    /// Fills whatever nothing else covers.
    void AddSky(const Material& sky) { _sky = &sky; }
    /// After this the frame's memory may be closed.
    void Prepare();

    /// From a queue to before another. The order of depth is that of the target.
    void Issue(int fromQueue, int toQueue, Gl::DepthOrder order) const;
    bool Has(int fromQueue, int toQueue) const;
    bool ReadsDepth(int fromQueue, int toQueue) const;
    bool IsEmpty() const { return _draws.empty(); }

    static inline Rendering::Counts Drawn;

private:
    struct Sorted {
        uint64_t Order;
        uint32_t Item;
        bool operator<(const Sorted& other) const {
            return Order < other.Order || (Order == other.Order && Item < other.Item);
        }
    };
    /// Things that are drawn as one.
    struct Group {
        uint64_t Ring;
        float Distance;
        size_t First, Count;
    };
    struct Draw {
        int Queue;
        const Program* Program;
        PassState State;
        GpuMesh::Drawable Mesh;  ///< Without a layout: a triangle over the whole target.
        GpuInstances::Source Places, Numbers;
        int NumbersStride;
        BoundValues Values;
        uint32_t FirstCorner, CornerCount;
        int Instances;
        const VertexStream* Stream;
        VertexStream::Run Rows;
    };
    uint64_t OrderOf(const DrawItem& item) const;
    bool CanJoin(const DrawItem& a, const DrawItem& b) const;
    void Write(std::span<const Sorted> joined);
    void WritePlaces(Draw& draw, std::span<const Sorted> joined);
    void WriteSky();

    View _view;
    std::vector<DrawItem> _items;
    std::vector<Sorted> _sorted;
    std::vector<Group> _groups;
    std::vector<Draw> _draws;
    std::vector<PlaceRows> _rows;
    const Material* _sky = nullptr;
};

}  // namespace engine::detail
