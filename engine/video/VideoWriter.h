#pragma once
#include "engine/core/Maths.h"
#include "engine/platform/Picture.h"

#include <filesystem>
#include <memory>

namespace engine {

/// Makes a clip of pictures: content films its own previews.
class VideoWriter {
public:
    /// Sides are rounded down to even numbers.
    VideoWriter(const std::filesystem::path& file, Int2 size, int picturesPerSecond);
    VideoWriter(const VideoWriter&) = delete;
    ~VideoWriter();

    void Add(const Picture& picture);  ///< Of any size.
    /// False when the file could not be written whole.
    bool Finish();

private:
    struct Film;
    std::unique_ptr<Film> _film;
};

}  // namespace engine
