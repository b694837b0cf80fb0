/*
 * Makes PNG bytes for tests by saving a picture to a temporary file, reading it back and removing
 * it. The process number keeps test processes that run side by side apart.
 */
#pragma once
#include "engine/platform/Files.h"
#include "engine/platform/Picture.h"

#include <gtest/gtest.h>
#include <unistd.h>

/// The file of a grey picture, one pixel high.
inline std::string Png(int width) {
    const auto file = std::filesystem::temp_directory_path() / ("vantrel-" + std::to_string(getpid()) + ".png");
    EXPECT_TRUE((engine::Picture{width, 1, std::vector<uint8_t>(size_t(width) * 4, 200)}.SavePng(file)));
    std::string bytes = engine::Files::Read(file).value();
    std::filesystem::remove(file);
    return bytes;
}
