#pragma once
// Pieces of a text. They lie in it, so it has to outlive them.
#include <algorithm>
#include <string_view>
#include <vector>

namespace engine {

/// What stands between the separators, without empty parts.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t begin = 0; begin < text.size();) {
        const size_t end = std::min(text.find(separator, begin), text.size());
        if (end > begin) parts.push_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

/// Without these letters at its ends.
inline std::string_view Trimmed(std::string_view text, std::string_view letters = " \t\r\n") {
    const size_t begin = text.find_first_not_of(letters);
    return begin == text.npos ? std::string_view() : text.substr(begin, text.find_last_not_of(letters) + 1 - begin);
}

/// Whether they differ in nothing but the size of plain letters.
inline bool IsSameInAnyCase(std::string_view a, std::string_view b) {
    const auto small = [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter - 'A' + 'a') : letter; };
    return std::ranges::equal(a, b, {}, small, small);
}

}  // namespace engine
