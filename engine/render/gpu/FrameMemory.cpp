/*
 * Hands out room in GPU buffers for data that is written anew in each frame, going round three
 * buffers. Take moves forward through the current one, Close ends the writing before draws read
 * it, and NextFrame goes on to the next. Mapping here doesn't wait for the GPU, so AwaitReaders
 * has to hold the CPU back before a buffer comes round again.
 */
#include "engine/render/gpu/FrameMemory.h"

#include <EGL/egl.h>
#include <GLES2/gl2ext.h>
#include <algorithm>
#include <array>
#include <utility>
#include <vector>

namespace engine::detail {

namespace {

constexpr size_t FirstSize = size_t(4) << 20;

struct Buffer {
    GLuint Name = 0;
    size_t Capacity = 0;
    std::byte* Memory = nullptr;  ///< Stays open for writing where the driver can do that.
};
std::array<Buffer, 3> Buffers;
size_t Current = 0;
size_t Used = 0, MappedFrom = 0;
std::byte* Mapped = nullptr;
std::vector<GLuint> Outgrown;  // still being written
int64_t Number = 0;
GLsync LastShown = nullptr;

// Always makes a new buffer, since storage from glBufferStorageEXT can't be resized.
void Renew(Buffer& buffer, size_t capacity) {
    if (buffer.Name) Gl::Drop(Gl::Kind::Buffer, buffer.Name);
    glGenBuffers(1, &buffer.Name);
    glBindBuffer(GL_COPY_WRITE_BUFFER, buffer.Name);
    buffer.Capacity = capacity;
    // Opening and closing a buffer waits for the thread on which the driver works.
    static const auto store = Gl::HasExtension("GL_EXT_buffer_storage")
                                  ? reinterpret_cast<PFNGLBUFFERSTORAGEEXTPROC>(eglGetProcAddress("glBufferStorageEXT"))
                                  : nullptr;
    if (!store) return glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(capacity), nullptr, GL_STREAM_DRAW);
    constexpr GLbitfield open = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT_EXT | GL_MAP_COHERENT_BIT_EXT;
    store(GL_COPY_WRITE_BUFFER, GLsizeiptr(capacity), nullptr, open);
    buffer.Memory = static_cast<std::byte*>(glMapBufferRange(GL_COPY_WRITE_BUFFER, 0, GLsizeiptr(capacity), open));
}

}  // namespace

FrameMemory::Room FrameMemory::Take(size_t bytes, size_t alignment) {
    Buffer* buffer = &Buffers[Current];
    // Rounds up to the alignment, which must not be 0: with 256, 100 becomes 256, and 256 stays.
    size_t at = (Used + alignment - 1) / alignment * alignment;
    // Capacity starts at 0, so the first request also comes through here.
    if (at + bytes > buffer->Capacity) {  // draws recorded so far keep the old buffer
        // Rooms given out earlier may still be written to, so the old buffer stays mapped until
        // Close.
        if (std::exchange(Mapped, nullptr)) Outgrown.push_back(buffer->Name);
        // With 4 MiB full, a request for 3 makes 8, and one for 10 makes 20.
        Renew(*buffer, std::max({FirstSize, buffer->Capacity * 2, bytes * 2}));
        at = 0;
    }
    if (buffer->Memory) {
        Used = at + bytes;
        return {buffer->Memory + at, buffer->Name, at};
    }
    if (!Mapped) {
        glBindBuffer(GL_COPY_WRITE_BUFFER, buffer->Name);
        // Maps all that is left, so later calls share the mapping. What lies before it is not
        // invalidated.
        MappedFrom = at;
        Mapped = static_cast<std::byte*>(
            glMapBufferRange(GL_COPY_WRITE_BUFFER, GLintptr(at), GLsizeiptr(buffer->Capacity - at),
                             GL_MAP_WRITE_BIT | GL_MAP_UNSYNCHRONIZED_BIT | GL_MAP_INVALIDATE_RANGE_BIT));
    }
    Used = at + bytes;
    // Mapped begins at MappedFrom, not at the buffer's start: mapped from 1024, a room at 1280
    // lies 256 bytes in.
    return {Mapped + (at - MappedFrom), buffer->Name, at};
}

size_t FrameMemory::BlockAlignment() {
    static const size_t alignment = [] {
        GLint value = 256;
        glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &value);
        return size_t(std::max(value, 16));
    }();
    return alignment;
}

int64_t FrameMemory::Frame() { return Number; }

void FrameMemory::Close() {
    for (const GLuint name : Outgrown) {
        glBindBuffer(GL_COPY_WRITE_BUFFER, name);
        glUnmapBuffer(GL_COPY_WRITE_BUFFER);
    }
    Outgrown.clear();
    // Nothing is mapped this way where buffers stay open, so there is nothing to close.
    if (!Mapped) return;
    glBindBuffer(GL_COPY_WRITE_BUFFER, Buffers[Current].Name);
    glUnmapBuffer(GL_COPY_WRITE_BUFFER);
    Mapped = nullptr;
}

void FrameMemory::NextFrame() {
    // Must come before Current changes, as Close unmaps the buffer that Current names.
    Close();
    Current = (Current + 1) % Buffers.size();
    Used = 0;
    ++Number;
}

void FrameMemory::AwaitReaders() {
    const GLsync shown = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    if (LastShown) {
        // Waits for the fence of the previous call, not for the new one, so the GPU may lag by the
        // work between two calls.
        glClientWaitSync(LastShown, GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
        glDeleteSync(LastShown);
    }
    LastShown = shown;
}

void FrameMemory::End() {
    Close();
    if (LastShown) glDeleteSync(std::exchange(LastShown, nullptr));
    for (Buffer& buffer : Buffers) {
        Gl::Drop(Gl::Kind::Buffer, buffer.Name);
        // With its capacity back at 0, the next Take makes a new buffer.
        buffer = {};
    }
}

}  // namespace engine::detail
