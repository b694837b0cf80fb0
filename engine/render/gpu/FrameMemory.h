#pragma once
#include "engine/render/gpu/Gl.h"

#include <cstddef>
#include <cstring>
#include <span>

namespace engine::detail {

/// Memory of the graphics card for what is made anew in each frame: places, skinned vertices, values of materials. Each
/// frame writes where the two before it don't read.
class FrameMemory {
public:
    struct Room {
        std::byte* Memory = nullptr;  ///< To be filled before `Close`, and never read.
        GLuint Buffer = 0;
        size_t Offset = 0;
    };
    static Room Take(size_t bytes, size_t alignment = 16);
    template <class T>
    static Room Write(std::span<const T> data, size_t alignment = 16) {
        const Room room = Take(data.size_bytes(), alignment);
        std::memcpy(room.Memory, data.data(), data.size_bytes());
        return room;
    }
    static size_t BlockAlignment();  ///< For uniform blocks.

    static int64_t Frame();  ///< What was written may be used again while this number stays.
    static void Close();     ///< Before draws that read it.
    static void NextFrame();
    /// After a frame was shown: until the one before it is drawn. A driver may let the game run further ahead than
    /// that.
    static void AwaitReaders();
    static void End();
};

}  // namespace engine::detail
