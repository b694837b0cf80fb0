#pragma once
// The values of enumerations, and their names as they stand in the code.
#include <array>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

template <class E>
concept Enumeration = std::is_enum_v<E> && !std::is_convertible_v<E, std::underlying_type_t<E>>;  // `enum class`

namespace detail {

/// Values beyond are not seen.
constexpr int FirstEnumValue = -8, EndEnumValue = 120;

/// "Red" for a value that has a name, "(Color)7" for one that has not.
template <auto Value>
constexpr std::string_view EnumText() {
    constexpr std::string_view Whole = __PRETTY_FUNCTION__, Mark = "Value = ";
    constexpr size_t Begin = Whole.find(Mark) + Mark.size();
    constexpr std::string_view Text = Whole.substr(Begin, Whole.size() - Begin - 1);
    return Text.front() == '(' ? Text : Text.substr(Text.rfind(':') + 1);
}

template <class E>
struct EnumTable {
    static constexpr size_t Range = EndEnumValue - FirstEnumValue;
    std::array<E, Range> Values{};
    std::array<std::string_view, Range> Names{};
    size_t Count = 0;

    constexpr EnumTable() { Fill(std::make_index_sequence<Range>()); }
    template <size_t... I>
    constexpr void Fill(std::index_sequence<I...>) {
        (Add<FirstEnumValue + int(I)>(), ...);
    }
    template <int Number>
    constexpr void Add() {
        constexpr E Value = static_cast<E>(Number);
        constexpr std::string_view Name = EnumText<Value>();
        if (Name.front() == '(' || int(Value) != Number) return;
        Values[Count] = Value;
        Names[Count++] = Name;
    }
};
template <class E>
inline constexpr EnumTable<E> EnumTableOf;

}  // namespace detail

/// By value.
template <Enumeration E>
constexpr std::span<const E> EnumValues() {
    return {detail::EnumTableOf<E>.Values.data(), detail::EnumTableOf<E>.Count};
}

/// Empty for a value without a name.
template <Enumeration E>
constexpr std::string_view EnumName(E value) {
    for (size_t i = 0; i < detail::EnumTableOf<E>.Count; ++i)
        if (detail::EnumTableOf<E>.Values[i] == value) return detail::EnumTableOf<E>.Names[i];
    return {};
}

}  // namespace engine
