#pragma once
#include "engine/render/Mesh.h"
#include "engine/render/gpu/FrameMemory.h"

#include <vector>

namespace engine::detail {

/// The part of a vertex that moves: skinned and waving meshes write it anew in each frame.
struct MovingVertex {
    Vec3 Position;
    uint32_t Normal;  ///< Signed bytes; the fourth is the openness.
};
uint32_t PackNormal(Vec3 normal, float openness = 1);
uint32_t PackColor(const Vec4& color);

/// Where vertex arrays find their buffers.
struct VertexBinding {
    static constexpr GLuint Moving = 0, Fixed = 1, Places = 2, Numbers = 3;
};

/// What stands behind a mesh on the graphics card.
class GpuMesh {
public:
    GpuMesh();
    ~GpuMesh() { Forget(); }

    /// Everything that a draw needs. Sends what is new first.
    struct Drawable {
        GLuint Layout = 0;
        GLuint MovingBuffer = 0;
        size_t MovingOffset = 0;
        GLenum CornerType = GL_UNSIGNED_SHORT;
        int CornerSize = 2;
    };
    static Drawable Of(const Mesh& mesh);

    /// Shadows show no more than the texels of their map: a car needs a tenth of its triangles.
    enum class Detail : uint8_t { Full, Shadow, SmallShadow, FarShadow };
    /// The corners of a submesh, once the mesh was sent.
    static MeshData::Submesh Part(const Mesh& mesh, size_t submesh, Detail detail);

    int Serial() const { return _serial; }  ///< For sorting.
    void Forget();
    void Move() {
        _isMoving = true;
        _frame = -1;
    }

private:
    void Send(const MeshData& data);

    int _serial;
    GLuint _layout = 0, _moving = 0, _fixed = 0, _corners = 0;
    GLenum _cornerType = GL_UNSIGNED_SHORT;
    std::vector<MeshData::Submesh> _coarse;  // of all submeshes, for each kind of shadow
    bool _isMoving = false;                  // its vertices come anew each frame
    int64_t _frame = -1;
    FrameMemory::Room _room;
};

/// Rows of the matrix that leads into the world; what an instance has on the graphics card.
struct PlaceRows {
    Vec4 X, Y, Z;

    PlaceRows() = default;
    explicit PlaceRows(const Mat4& m)
        : X(m[0][0], m[1][0], m[2][0], m[3][0]),
          Y(m[0][1], m[1][1], m[2][1], m[3][1]),
          Z(m[0][2], m[1][2], m[2][2], m[3][2]) {}
};

}  // namespace engine::detail
