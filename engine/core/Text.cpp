/*
 * Turns numbers into text and back with charconv, which ignores the locale. Each part keeps a view
 * of its text, and `Concat` adds up their lengths first to allocate once.
 */
#include "engine/core/Text.h"

#include "engine/core/Ref.h"

#include <charconv>

namespace engine {

// The result lies in `buffer`, so it is valid only as long as the part that owns it.
template <class T>
static std::string_view Write(char (&buffer)[32], T value) {
    return {buffer, size_t(std::to_chars(buffer, buffer + sizeof buffer, value).ptr - buffer)};
}

TextPart::TextPart(float value) : _text(Write(_buffer, value)) {}
TextPart::TextPart(double value) : _text(Write(_buffer, value)) {}
TextPart::TextPart(long long value, int) : _text(Write(_buffer, value)) {}
// `_owned` has to be declared before `_text`, which views it.
TextPart::TextPart(const Referable& object) : _owned(object.Description()), _text(_owned) {}

std::string Concat(std::initializer_list<TextPart> parts) {
    size_t length = 0;
    for (const TextPart& part : parts) length += part.Get().size();
    std::string text;
    text.reserve(length);
    for (const TextPart& part : parts) text += part.Get();
    return text;
}

std::string ToText(double value, int decimals) {
    char buffer[512];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed, decimals);
    // Empty when the digits don't fit: the largest double alone has 309 before the point.
    return end.ec == std::errc() ? std::string(buffer, end.ptr) : std::string();
}

template <class T>
static std::optional<T> Read(std::string_view text) {
    T value{};
    const auto end = std::from_chars(text.data(), text.data() + text.size(), value);
    // Anything left over means no number, so "12a" gives none, as do an empty text and a value out
    // of range.
    if (end.ec != std::errc() || end.ptr != text.data() + text.size()) return std::nullopt;
    return value;
}
std::optional<double> ToNumber(std::string_view text) { return Read<double>(text); }
std::optional<int> ToWholeNumber(std::string_view text) { return Read<int>(text); }

}  // namespace engine
