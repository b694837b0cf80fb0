#pragma once
#include <filesystem>
#include <vector>

namespace engine {

/// A short film without sound: what a skill looks like. Whoever shows it opens its files, one after the other.
class VideoClip {
public:
    explicit VideoClip(std::vector<std::filesystem::path> files) : _files(std::move(files)) {}
    const std::vector<std::filesystem::path>& Files() const { return _files; }

private:
    std::vector<std::filesystem::path> _files;
};

}  // namespace engine
