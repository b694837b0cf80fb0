#pragma once
// Texts put together and read, with numbers always written as 0.5, whatever language the machine speaks.
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

class Referable;

/// Something that can be written into a text.
class TextPart {
public:
    TextPart(std::string_view text) : _text(text) {}
    TextPart(const char* text) : _text(text ? text : "") {}
    TextPart(const std::string& text) : _text(text) {}
    TextPart(char letter) : _text(_buffer, 1) { _buffer[0] = letter; }
    TextPart(bool value) : _text(value ? "true" : "false") {}
    TextPart(float value);  ///< The shortest text that reads back as the same number.
    TextPart(double value);
    template <class T>
        requires std::is_integral_v<T> || std::is_enum_v<T>
    TextPart(T value) : TextPart(static_cast<long long>(value), 0) {}
    TextPart(const Referable& object);  ///< Its name.
    TextPart(const TextPart&) = delete;

    std::string_view Get() const { return _text; }

private:
    TextPart(long long value, int);

    char _buffer[32];
    std::string _owned;
    std::string_view _text;
};

std::string Concat(std::initializer_list<TextPart> parts);

/// `Concat("speed ", 3.5f, " m/s")`
template <class... Parts>
std::string Concat(const Parts&... parts) {
    return Concat({TextPart(parts)...});
}

/// With exactly so many digits after the point; a half goes to the even digit.
std::string ToText(double value, int decimals);
std::optional<double> ToNumber(std::string_view text);  ///< None unless the whole text is a number.
std::optional<int> ToWholeNumber(std::string_view text);

}  // namespace engine
