/*
 * Splits a text into spans of words, each with the look that the tags open at that point give it.
 * `ReadTags` walks from one '<' to the next and offers what could be a tag to `OpenTags`, which
 * takes it or leaves it to be shown as words. Colours come from one table of names, which
 * `NameTextColor` fills up or overwrites, or from hexadecimal digits. The spans point into the
 * text given, so it must outlive them.
 */
#include "engine/ui/text/TextTags.h"

#include "engine/core/Byte.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>

namespace engine {
namespace {

constexpr size_t LongestTag = 32;
constexpr int LeastPercent = 10, MostPercent = 400;

std::map<std::string, uint32_t, std::less<>>& NamedColors() {
    static std::map<std::string, uint32_t, std::less<>> named{
        {"white", 0xFFFFFFFF}, {"black", 0x000000FF}, {"grey", 0x808080FF},   {"red", 0xFF0000FF},
        {"green", 0x00FF00FF}, {"blue", 0x0000FFFF},  {"yellow", 0xFFEB04FF}, {"orange", 0xFF8000FF}};
    return named;
}

// Names go first, then # with 6 or 8 digits. Six get full opacity: #FF8000 becomes 0xFF8000FF.
std::optional<uint32_t> ColorOf(std::string_view name) {
    if (const auto found = NamedColors().find(name); found != NamedColors().end()) return found->second;
    if ((name.size() != 7 && name.size() != 9) || name[0] != '#') return {};
    uint32_t value = 0;
    const char* const end = name.data() + name.size();
    const auto [stopped, error] = std::from_chars(name.data() + 1, end, value, 16);
    if (error != std::errc() || stopped != end) return {};
    return name.size() == 7 ? value << 8 | 0xFF : value;
}

std::optional<float> SizeOf(std::string_view percent) {
    if (!percent.ends_with('%')) return {};
    int value = 0;
    // The end leaves out the percent sign, and reading must stop exactly there: "150%" gives 1.5,
    // while "15x%" and "%" give nothing.
    const char* const end = percent.data() + percent.size() - 1;
    const auto [stopped, error] = std::from_chars(percent.data(), end, value);
    if (error != std::errc() || stopped != end || value < LeastPercent || value > MostPercent) return {};
    return float(value) / 100;
}

/// The tags that are open. Each kind is closed for itself, so it doesn't matter in which order.
struct OpenTags {
    std::vector<uint32_t> Colors;
    std::vector<float> Sizes;
    int Bold = 0;

    // The innermost open tag counts alone; sizes don't multiply, so 50% within 200% is 0.5.
    TextLook Look() const { return {Colors.empty() ? 0 : Colors.back(), Sizes.empty() ? 1 : Sizes.back(), Bold > 0}; }

    /// False: it isn't a tag.
    bool Take(std::string_view tag) {
        if (tag == "b") {
            ++Bold;
        } else if (tag == "/b") {
            // A closing tag with nothing to close is still taken as a tag, but must not push the
            // count below 0, or the next "b" would have no effect.
            Bold = std::max(Bold - 1, 0);
        } else if (tag == "/color") {
            if (!Colors.empty()) Colors.pop_back();
        } else if (tag == "/size") {
            if (!Sizes.empty()) Sizes.pop_back();
        } else if (tag.starts_with("color=")) {
            const std::optional<uint32_t> color = ColorOf(tag.substr(6));
            if (color) Colors.push_back(*color);
            return color.has_value();
        } else if (tag.starts_with("size=")) {
            const std::optional<float> size = SizeOf(tag.substr(5));
            if (size) Sizes.push_back(*size);
            return size.has_value();
        } else {
            return false;
        }
        return true;
    }
};

}  // namespace

void NameTextColor(std::string name, Color color) {
    const auto byte = [](float share) { return uint32_t(ToByte(share)); };
    NamedColors()[std::move(name)] = byte(color.r) << 24 | byte(color.g) << 16 | byte(color.b) << 8 | byte(color.a);
}

void ReadTags(std::string_view text, std::vector<TextSpan>& spans) {
    spans.clear();
    OpenTags open;
    while (!text.empty()) {
        if (text[0] == '<') {
            // The '>' must be among the first 32 bytes, the '<' included.
            const size_t end = text.substr(0, LongestTag).find('>');
            if (end != text.npos && open.Take(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        // Searching from 1 steps over a '<' that was no tag, so each round takes at least one
        // byte. "a<b" gives the spans "a" and "<b".
        const size_t end = std::min(text.find('<', 1), text.size());
        spans.push_back({text.substr(0, end), open.Look()});
        text.remove_prefix(end);
    }
}

}  // namespace engine
