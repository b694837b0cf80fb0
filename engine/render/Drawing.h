#pragma once
// Drawing right now, outside the cameras' pictures: image effects, the interface, textures made while the game runs.
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTarget.h"

#include <cstring>
#include <functional>

namespace engine {

namespace detail {
class DrawList;
}

enum class Shape : uint8_t { Triangles, Strip, Lines };

/// Vertices that are made anew in each frame: the interface, trails, debug lines. Writing never waits for draws under
/// way.
class VertexStream {
public:
    /// Bytes read as 0..1, signed ones as -1..1.
    enum class Kind : uint8_t { Float, Float2, Float3, Float4, UInt, UInt2, UInt3, UInt4, Bytes4, SignedBytes4 };
    struct Field {
        int Location = 0;  ///< As in the shader's `layout(location = …) in`.
        VertexStream::Kind Kind = VertexStream::Kind::Float4;
        size_t Offset = 0;
    };
    /// What a row of the stream stands for: a vertex, or four of them that the shader tells apart by `gl_VertexID`.
    enum class Row : uint8_t { Vertex, Quad };

    VertexStream(std::vector<Field> fields, size_t stride, Row row = Row::Vertex);
    VertexStream(const VertexStream&) = delete;
    ~VertexStream();

    /// Rows in the memory of the graphics card. They are good for draws of this frame.
    struct Run {
        std::byte* Memory = nullptr;  ///< To be filled in order, before the next draw, and never read.
        unsigned Buffer = 0;
        size_t Offset = 0;
        int Count = 0;
    };
    Run Take(size_t rows);
    template <class T>
    Run Write(std::span<const T> rows) {
        const Run run = Take(rows.size());
        std::memcpy(run.Memory, rows.data(), rows.size_bytes());
        return run;
    }

private:
    friend class Drawing;
    friend class detail::DrawList;
    void Draw(const Run& run, Shape shape) const;
    unsigned Layout() const;

    std::vector<Field> _fields;
    size_t _stride;
    Row _row;
    mutable unsigned _layout = 0;
};

class Drawing {
public:
    /// Where the following calls draw; none: the window. Everything here keeps to it until it is set again. Without its
    /// depth nothing is tested against it, and shaders may read it meanwhile.
    enum class Depth : uint8_t { Used, Free };
    static void SetTarget(const std::shared_ptr<RenderTarget>& target, Depth depth = Depth::Used);
    static void Clear(Color color, bool depthToo = true);
    /// Pixels of the target, from the lower left. Until the next SetTarget.
    static void SetArea(int left, int lower, int width, int height);

    /// A mesh with one pass of a material. `view` leads to the target: a camera's projection times its view, or what
    /// one likes. Culling, blending and depth are the pass's own.
    static void Mesh(const engine::Mesh& mesh, int submesh, const Material& material, int pass, const Mat4& place,
                     const Mat4& view, const PropertyBlock* block = nullptr);
    /// Shaders find the target's pixels as `TargetSize` and the way from the world to it as `ToClip`: that of the
    /// camera whose picture is being drawn.
    static void Rows(const VertexStream& stream, const VertexStream::Run& run, const Material& material, int pass = 0,
                     Shape shape = Shape::Triangles, const PropertyBlock* block = nullptr);

    /// Fills the whole target through one pass of a material, which reads the source as `Source`.
    static void Fill(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target,
                     const Material& material, int pass = 0);
    /// The same picture at another size or in another format.
    static void Copy(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target);

    /// The pixels in the target's own format, rows from the bottom up. `then` is called at the beginning of a later
    /// frame, as soon as the picture is drawn; nothing waits for it.
    static void Read(const std::shared_ptr<const RenderTarget>& target,
                     std::function<void(std::span<const std::byte>)> then);
    /// The same at once. It waits until everything that is queued has been drawn: for tests and pictures of a scene.
    static std::vector<std::byte> ReadNow(const RenderTarget& target);

    /// Draws a triangle with it into targets like those of the cameras, shadows included. For loading screens: the
    /// first draw of a material takes up to a tenth of a second.
    static void WarmUp(const std::shared_ptr<const Material>& material);
    static void WarmUp(const Material& material, int pass);  ///< One pass.
};

}  // namespace engine
