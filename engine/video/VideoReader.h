#pragma once
// FFmpeg's libraries stand behind this; nobody else sees them.
#include "engine/core/Maths.h"

#include <cstddef>
#include <filesystem>
#include <memory>
#include <vector>

namespace engine::detail {

/// Gives the pictures of a film one after the other, file by file. Opens each at its first.
class VideoReader {
public:
    VideoReader(std::vector<std::filesystem::path> files, Int2 size, bool loops);
    ~VideoReader();

    /// The next picture. After the last one the first follows, or none.
    void Read();

    // The latest one.
    std::vector<std::byte> Pixels;  ///< Four bytes each, rows from the bottom up. Empty: the film is over, or broken.
    double Until = 0;               ///< Seconds after the first, at which the next one follows. They never begin anew.

private:
    struct Film;
    bool Open();
    bool OpenFile();
    bool Decode();
    bool GoOn();
    void Rewind();
    void Convert();

    std::vector<std::filesystem::path> _files;
    size_t _current = 0;
    Int2 _size;
    bool _loops, _isBroken = false;
    std::unique_ptr<Film> _film;
};

}  // namespace engine::detail
