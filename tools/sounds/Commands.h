/*
 * Declares the three commands of the sound tool; part picks items by name.
 */
#pragma once
#include <filesystem>
#include <string_view>

namespace tools {

int List(std::string_view part, const std::filesystem::path& folder);
int Score(std::string_view part);
int Scenes(std::string_view part, const std::filesystem::path& folder);

}  // namespace tools
