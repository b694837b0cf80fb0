#pragma once
#include <filesystem>
#include <string_view>

namespace tools {

int List(std::string_view part, const std::filesystem::path& folder);

}  // namespace tools
