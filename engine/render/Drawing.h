#pragma once
// Drawing right now, outside the cameras' pictures: image effects, the interface, textures made while the game runs.
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTarget.h"

#include <functional>

namespace engine {

class BufferTexture;

/// Vertices that are made anew in each frame: the interface, trails, debug lines. Writing never waits for draws under way.
class VertexStream {
public:
    enum class Kind : uint8_t { Float, Float2, Float3, Float4, UInt, UInt2, UInt3, UInt4, Bytes4, SignedBytes4 };    ///< Bytes read as 0..1 and -1..1.
    struct Field {
        int Location = 0;               ///< As in the shader's `layout(location = …) in`.
        engine::VertexStream::Kind Kind = Kind::Float4;
        int Offset = 0;
    };
    /// What one row of the stream stands for: a vertex, or an instance of four vertices that the shader tells apart by
    /// `gl_VertexID`.
    enum class Row : uint8_t { Vertex, Quad };

    VertexStream(std::vector<Field> fields, size_t stride, Row row = Row::Vertex);
    VertexStream(const VertexStream&) = delete;
    ~VertexStream();

    /// Room for `count` rows, to be filled in order and never read. Good until the next call of an operation here.
    std::byte* Write(size_t count);
    /// Copies them. Returns the number of the first, for `Drawing::Stream`.
    template <class T> int Write(std::span<const T> rows) {
        std::copy_n(reinterpret_cast<const std::byte*>(rows.data()), rows.size_bytes(), Write(rows.size()));
        return First();
    }
    int First() const { return _first; }    ///< Of the rows last written.

private:
    friend class Drawing;
    std::vector<Field> _fields;
    size_t _stride;
    Row _row;
    int _first = 0;
    unsigned _buffer = 0, _layout = 0;
    size_t _capacity = 0, _used = 0;
    int _frame = -1;
};

enum class Shape : uint8_t { Triangles, Strip, Lines };

class Drawing {
public:
    /// Where the following calls draw; none: the window. Everything here keeps to it until it is set again.
    static void SetTarget(const std::shared_ptr<RenderTarget>& target);
    static void Clear(Color color, bool depthToo = true);
    /// Pixels of the target, from the lower left. Until the next SetTarget.
    static void SetArea(int left, int lower, int width, int height);

    /// A mesh with one pass of a material. `view` leads to the target: a camera's projection times its view, or what one
    /// likes. Culling, blending and depth are the pass's own.
    static void Mesh(const engine::Mesh& mesh, int submesh, const Material& material, int pass, const Mat4& place,
                     const Mat4& view, const PropertyBlock* block = nullptr);
    /// Rows of a stream. Pixels of the target are the shader's `TargetSize`.
    static void Stream(const VertexStream& stream, int first, int count, const Material& material, int pass = 0,
                       Shape shape = Shape::Triangles, const PropertyBlock* block = nullptr);

    /// Fills the whole target through one pass of a material, which reads the source as `Source`.
    static void Fill(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target,
                     const Material& material, int pass = 0);
    /// The same picture at another size or in another format.
    static void Copy(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target);

    /// A row of bytes for shaders, under a name.
    static void SetBuffer(PropertyId property, const BufferTexture& buffer);

    /// The pixels in the target's own format, rows from the bottom up. `then` is called at the beginning of a later
    /// frame, as soon as the picture is drawn; nothing waits for it.
    static void Read(const std::shared_ptr<const RenderTarget>& target, std::function<void(std::span<const std::byte>)> then);
    /// The same at once. It waits until everything that is queued has been drawn: for tests and pictures of a scene.
    static std::vector<std::byte> ReadNow(const RenderTarget& target);

    /// Compiles each material for the targets that it will be drawn into. For loading screens: the first draw of a
    /// material takes up to a tenth of a second.
    static void WarmUp(const Material& material);
    static void WarmUp(const Material& material, int pass);
};

}  // namespace engine
