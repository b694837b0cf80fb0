#pragma once
#include <filesystem>

namespace engine {

/// A short film without sound: what a skill looks like. Whoever shows it opens the file.
class VideoClip {
public:
    explicit VideoClip(std::filesystem::path file) : _file(std::move(file)) {}
    const std::filesystem::path& File() const { return _file; }

private:
    std::filesystem::path _file;
};

}  // namespace engine
