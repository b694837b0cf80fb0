#pragma once
#include "engine/core/Maths.h"

#include <cstddef>
#include <filesystem>
#include <memory>
#include <span>

namespace engine {

/// Makes a clip of pictures: content films its own previews.
class VideoWriter {
public:
    /// Sides are rounded down to even numbers.
    VideoWriter(const std::filesystem::path& file, Int2 size, int picturesPerSecond);
    VideoWriter(const VideoWriter&) = delete;
    ~VideoWriter();

    /// Four bytes a pixel, rows from the bottom up, as `Drawing::Read` gives them.
    void Add(std::span<const std::byte> pixels);
    /// False when the file could not be written whole.
    bool Finish();

private:
    struct Film;
    std::unique_ptr<Film> _film;
};

}  // namespace engine
