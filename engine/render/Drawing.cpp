/*
 * Draws meshes, rows of vertices and whole-target passes at once, and reads pictures back.
 * SetTarget and SetArea leave their choice in variables shared by this file, and every draw goes
 * through Use, which binds the target, program, state and values and says whether there is
 * anything to draw with. Data for a draw is written to frame memory first and the buffers are
 * bound after Use. Read only starts a transfer; DrawingState::HandOutReadings delivers it once the
 * graphics card is done.
 */
#include "engine/render/Drawing.h"

#include "engine/core/Log.h"
#include "engine/render/Rendering.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/DrawingState.h"

#include <algorithm>
#include <deque>

namespace engine {

using namespace detail;

namespace {

// How one kind of field is laid out for the shader. The table is indexed by the number of
// Field::Kind, so its order must follow that enum. Whole numbers arrive as integers; with Share,
// they are scaled, so an unsigned byte of 255 arrives as 1.
struct FieldRow {
    int Count;
    GLenum Type;
    bool Whole;
    GLboolean Share;
};
// clang-format off
constexpr FieldRow FieldRows[] = {
    {1, GL_FLOAT, false, GL_FALSE},       {2, GL_FLOAT, false, GL_FALSE},       {3, GL_FLOAT, false, GL_FALSE},
    {4, GL_FLOAT, false, GL_FALSE},       {1, GL_UNSIGNED_INT, true, GL_FALSE}, {2, GL_UNSIGNED_INT, true, GL_FALSE},
    {3, GL_UNSIGNED_INT, true, GL_FALSE}, {4, GL_UNSIGNED_INT, true, GL_FALSE}, {4, GL_UNSIGNED_BYTE, false, GL_TRUE},
    {4, GL_BYTE, false, GL_TRUE},
};
// clang-format on
constexpr GLenum Shapes[] = {GL_TRIANGLES, GL_TRIANGLE_STRIP, GL_LINES};

std::shared_ptr<RenderTarget> Target;  // none: the window
bool HasDepth = true;                  // and it is used
bool IsFirst = true;                   // nothing has been set up for this target yet

/// Where pictures are on their way back from the graphics card.
struct Reading {
    GLuint Buffer;
    GLsync Done;
    size_t Size;
    std::function<void(std::span<const std::byte>)> Then;
};
// In the order in which they were started, which is also the order in which they are handed out.
std::deque<Reading> Readings;

Int2 TargetSize() { return Target ? Int2(Target->Size()) : Rendering::WindowSize(); }

void BindTarget() {
    Gl::BindTarget(Target ? GpuTexture::Framebuffer(*Target, HasDepth) : 0);
    const Int2 size = TargetSize();
    // The first use of a target opens it completely. SetArea clears the flag, so that an area
    // chosen before the first draw isn't replaced here.
    if (std::exchange(IsFirst, false)) Gl::SetViewport(0, 0, size.x, size.y);
}

enum class Covers : uint8_t { Shape, Target };

/// Binds program, values and the frame's block; false: there is nothing to draw with.
bool Use(const Material& material, int pass, const ShaderValues* block, const FrameBlock& frame, Covers covers) {
    if (!material.Shader()) return false;
    MaterialCache& cache = material.Cache();
    const int turn = DrawingState::NextTurn();
    const Program& program = cache.ProgramOf(material, pass, ShaderCode::Stage::Picture, turn);
    // Without a usable program the draw is left out, and no target or state has been touched yet.
    if (!program.Name) return false;
    const BoundValues values = block ? cache.ValuesOf(material, *block, turn) : cache.ValuesOf(material, turn);
    const FrameMemory::Room room =
        FrameMemory::Write(std::span<const FrameBlock>(&frame, 1), FrameMemory::BlockAlignment());
    // Comes after the last write for this draw and before the card reads any of it. That is why
    // Mesh fills its places and numbers before it calls Use.
    FrameMemory::Close();
    BindTarget();
    Gl::Use(program.Name);
    // A copy, since the program may be used again with other materials and targets. A pass over
    // the whole target has no depth to compare and no back side to hide.
    PassState state = program.State;
    if (covers == Covers::Target || !HasDepth) state.Depth = DepthUse::Ignore;
    if (covers == Covers::Target || material.TwoSided) state.Cull = Cull::None;
    Gl::Set(state);
    Gl::BindBlock(Unit::FrameBlock, room.Buffer, room.Offset, sizeof(FrameBlock));
    BindValues(values);
    return true;
}

FrameBlock BlockForTarget() {
    // Also a copy, so the size of this target doesn't leak into the shared block. For 1920 by 1080
    // it holds 1920, 1080, 1/1920 and 1/1080, which spares shaders the division.
    FrameBlock block = DrawingState::Block;
    const Vec2 size(TargetSize());
    block.TargetSize = Vec4(size, 1.f / size);
    return block;
}

}  // namespace

// ---- streams ----

VertexStream::VertexStream(std::vector<Field> fields, size_t stride, Row row)
    : _fields(std::move(fields)), _stride(stride), _row(row) {}
VertexStream::~VertexStream() { Gl::Drop(Gl::Kind::VertexArray, _layout); }

// Hands out room for the caller to fill before Draw; nothing is initialised here.
VertexStream::Run VertexStream::Take(size_t rows) {
    const FrameMemory::Room room = FrameMemory::Take(rows * _stride);
    return {room.Memory, room.Buffer, room.Offset, int(rows)};
}

// Made at the first draw and kept. It describes only the format; the buffer is bound anew in Draw,
// so one layout serves runs that lie anywhere.
unsigned VertexStream::Layout() const {
    if (_layout) return _layout;
    glGenVertexArrays(1, &_layout);
    Gl::BindLayout(_layout);
    for (const Field& field : _fields) {
        const FieldRow& row = FieldRows[size_t(field.Kind)];
        const GLuint location = GLuint(field.Location);
        // Integers need the call with I: the other one would turn them into floats.
        if (row.Whole)
            glVertexAttribIFormat(location, row.Count, row.Type, GLuint(field.Offset));
        else
            glVertexAttribFormat(location, row.Count, row.Type, row.Share, GLuint(field.Offset));
        glVertexAttribBinding(location, 0);
        glEnableVertexAttribArray(location);
    }
    // With a divisor of 1 the data moves on once for each instance, so all four corners of a quad
    // see the same row.
    glVertexBindingDivisor(0, _row == Row::Quad ? 1 : 0);
    return _layout;
}

void VertexStream::Draw(const Run& run, Shape shape) const {
    Gl::BindLayout(Layout());
    glBindVertexBuffer(0, run.Buffer, GLintptr(run.Offset), GLsizei(_stride));
    // Three rows become three instances of a four-corner strip, and `shape` is ignored. The shader
    // has to tell the corners apart by their vertex number.
    if (_row == Row::Quad)
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, run.Count);
    else
        glDrawArrays(Shapes[size_t(shape)], 0, run.Count);
}

// ---- drawing ----

void Drawing::SetTarget(const std::shared_ptr<RenderTarget>& target, Depth depth) {
    Target = target;
    // Depth is used only if it is wanted and there: a texture without it switches it off, while
    // the window counts as having it.
    HasDepth = depth == Depth::Used && (!target || target->HasDepth());
    IsFirst = true;
}

// Has to follow SetTarget, which returns to the full target.
void Drawing::SetArea(int left, int lower, int width, int height) {
    IsFirst = false;
    Gl::SetViewport(left, lower, width, height);
}

void Drawing::Clear(Color color, bool depthToo) {
    BindTarget();
    // glClear respects the write masks, so a mask left by an earlier draw would keep colour or
    // depth from being cleared. The area of SetArea doesn't limit it.
    Gl::AllowWrites();
    glClearColor(color.r, color.g, color.b, color.a);
    // Zero is the far end here, as depth runs from 1 near to 0 far; clearing to 1 would hide
    // everything behind the near plane.
    glClearDepthf(0);
    glClear(GL_COLOR_BUFFER_BIT | (depthToo ? GL_DEPTH_BUFFER_BIT : 0));
}

void Drawing::Mesh(const engine::Mesh& mesh, int submesh, const Material& material, int pass, const Mat4& place,
                   const Mat4& view, const PropertyBlock* block) {
    // The cast turns a negative submesh into a huge number, so one comparison catches both ends.
    if (size_t(submesh) >= mesh.SubmeshCount() || !material.Shader()) return;
    const GpuMesh::Drawable drawable = GpuMesh::Of(mesh);
    const PlaceRows rows(place);
    const FrameMemory::Room places = FrameMemory::Write(std::span<const PlaceRows>(&rows, 1));
    const ShaderCode& code = material.Shader()->Code();
    const size_t numberCount = size_t(code.Source().InstanceNumbers);
    FrameMemory::Room numbers;
    // A shader without numbers for each instance takes no memory here and gets no buffer below.
    if (numberCount) {
        numbers = FrameMemory::Take(numberCount * 4);
        PackNumbers(code, {{}, block, &material}, {&rows, 1}, reinterpret_cast<uint32_t*>(numbers.Memory));
    }
    FrameBlock frame = BlockForTarget();
    // Only ToClip goes through FixClip; FromClip is the inverse of `view` as it was given.
    frame.ToClip = Gl::FixClip(view);
    frame.FromClip = glm::inverse(view);
    if (!Use(material, pass, block, frame, Covers::Shape)) return;

    // The layout comes first, because glBindVertexBuffer stores its binding in whichever layout is
    // bound.
    Gl::BindLayout(drawable.Layout);
    glBindVertexBuffer(VertexBinding::Moving, drawable.MovingBuffer, GLintptr(drawable.MovingOffset),
                       sizeof(MovingVertex));
    glBindVertexBuffer(VertexBinding::Places, places.Buffer, GLintptr(places.Offset), sizeof(PlaceRows));
    if (numberCount)
        glBindVertexBuffer(VertexBinding::Numbers, numbers.Buffer, GLintptr(numbers.Offset), GLsizei(numberCount * 4));
    const MeshData::Submesh part = mesh.Data().Part(size_t(submesh));
    // One instance, but drawn as instanced, since the place is fed through a vertex buffer. The
    // last pointer is an offset in bytes: first corner 300 with 2-byte corners gives 600.
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(part.Count), drawable.CornerType,
                            reinterpret_cast<const void*>(size_t(part.First) * size_t(drawable.CornerSize)), 1);
}

void Drawing::Rows(const VertexStream& stream, const VertexStream::Run& run, const Material& material, int pass,
                   Shape shape, const PropertyBlock* block) {
    // An empty run is turned away before Use, so it binds nothing.
    if (run.Count > 0 && Use(material, pass, block, BlockForTarget(), Covers::Shape)) stream.Draw(run, shape);
}

void Drawing::Fill(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target,
                   const Material& material, int pass) {
    static const PropertyId Source("Source");
    // Reused from call to call, and cleared at the end even if nothing was drawn, so that it
    // doesn't keep the source texture alive.
    static PropertyBlock block;
    block.Set(Source, source);
    // Stays in force after Fill: later draws go to this target until SetTarget is called again.
    SetTarget(target);
    if (Use(material, pass, &block, BlockForTarget(), Covers::Target)) {
        Gl::BindLayout(0);
        // Three vertices without any buffer: the shader makes one triangle from the vertex
        // numbers.
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    block.Clear();
}

void Drawing::Copy(const std::shared_ptr<const Texture>& source, const std::shared_ptr<RenderTarget>& target) {
    // Created at the first copy and kept for the rest of the run.
    static const std::shared_ptr<Material> copy = Material::Create("Copy");
    Fill(source, target, *copy);
}

// ---- reading back ----

namespace {

size_t SizeOf(const RenderTarget& target) {
    return size_t(target.Width()) * size_t(target.Height()) * BytesPerPixel(target.Format());
}

void StartRead(RenderTarget& target, void* to) {
    Gl::BindTarget(GpuTexture::Framebuffer(target));
    const FormatRow& format = FormatOf(target.Format());
    // Rows must follow each other without gaps to fit SizeOf. With the default alignment of 4, a
    // row of 3 bytes would take 4 and the picture would overrun its room.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, target.Width(), target.Height(), format.Layout, format.Type, to);
}

}  // namespace

void Drawing::Read(const std::shared_ptr<const RenderTarget>& target,
                   std::function<void(std::span<const std::byte>)> then) {
    Reading reading{0, nullptr, SizeOf(*target), std::move(then)};
    glGenBuffers(1, &reading.Buffer);
    glBindBuffer(GL_PIXEL_PACK_BUFFER, reading.Buffer);
    glBufferData(GL_PIXEL_PACK_BUFFER, GLsizeiptr(reading.Size), nullptr, GL_STREAM_READ);
    // With a pack buffer bound, the pointer counts as an offset into it, so nullptr means its
    // beginning and the call needn't wait for the pixels.
    StartRead(const_cast<RenderTarget&>(*target), nullptr);
    // Unbound again, or ReadNow's pointer to real memory would be taken for an offset.
    glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
    // Placed behind the read, so it signals only when the pixels have arrived in the buffer.
    reading.Done = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    Readings.push_back(std::move(reading));
}

std::vector<std::byte> Drawing::ReadNow(const RenderTarget& target) {
    std::vector<std::byte> pixels(SizeOf(target));
    // No pack buffer is bound, so the call returns only when the pixels are there; it can hold up
    // the program until the card has caught up.
    StartRead(const_cast<RenderTarget&>(target), pixels.data());
    return pixels;
}

void DrawingState::HandOutReadings() {
    while (!Readings.empty()) {
        GLint state = GL_UNSIGNALED;
        glGetSynciv(Readings.front().Done, GL_SYNC_STATUS, 1, nullptr, &state);
        // Stops at the first one that isn't done, even if later ones are, which keeps the order.
        // The rest wait for the next call.
        if (state != GL_SIGNALED) return;
        const Reading reading = std::move(Readings.front());
        // Taken out before `Then` runs, so that a callback may start another Read and change the
        // queue.
        Readings.pop_front();
        glBindBuffer(GL_PIXEL_PACK_BUFFER, reading.Buffer);
        const auto* pixels = static_cast<const std::byte*>(
            glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, GLsizeiptr(reading.Size), GL_MAP_READ_BIT));
        // Copied so that the buffer can be unmapped and deleted before the callback. The span it
        // gets is valid only during that call.
        const std::vector<std::byte> copy(pixels, pixels + reading.Size);
        glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
        glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
        glDeleteBuffers(1, &reading.Buffer);
        glDeleteSync(reading.Done);
        reading.Then(copy);
    }
}

}  // namespace engine
