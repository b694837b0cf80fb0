#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Session tokens and the like: each in a file that only the user can read. They belong in no log and no preference.
class Secrets {
public:
    /// `name` is a word of the program's own.
    static std::optional<std::string> Read(std::string_view name);
    static bool Store(std::string_view name, std::string_view secret);
    static void Forget(std::string_view name);
};

}  // namespace engine
