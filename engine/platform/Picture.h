#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

/// Pixels in memory: red, green, blue, alpha, a byte each; the top row comes first.
struct Picture {
    int Width = 0, Height = 0;
    std::vector<uint8_t> Pixels;

    const uint8_t* At(int x, int y) const { return &Pixels[(size_t(y) * size_t(Width) + size_t(x)) * 4]; }

    /// PNG, JPEG and whatever else the machine's picture library reads. None when it is no picture.
    static std::optional<Picture> Load(const std::filesystem::path& file);
    static std::optional<Picture> Decode(std::string_view bytes);
    /// For what comes from the network: a PNG or JPEG whose sides are no longer than this. Anything else is not even
    /// unpacked.
    static std::optional<Picture> DecodeForeign(std::string_view bytes, int longestSide);
    bool SavePng(const std::filesystem::path& file) const;

    /// The final picture as it stands in the current context's framebuffer 0. Waits until it is drawn.
    static Picture OfWindow(int width, int height);
};

}  // namespace engine
