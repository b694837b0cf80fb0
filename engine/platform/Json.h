#pragma once
#include "engine/core/Maths.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// A value as JSON knows it. Members keep their order. What is missing or of another kind reads as none, so an answer
/// from outside can be asked without tests in between: `answer["reward"]["coins"].Whole().value_or(0)`.
class Json {
public:
    using Member = std::pair<std::string, Json>;

    Json() = default;  ///< null
    Json(bool value) : _value(value) {}
    Json(std::integral auto value) : _value(int64_t(value)) {}
    Json(double value) : _value(value) {}
    Json(float value);  ///< Written as short as the float is: 0.1, not 0.10000000149.
    Json(std::string value) : _value(std::move(value)) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(const char* value) : Json(std::string(value)) {}
    Json(Vec2 value) : Json(List{value.x, value.y}) {}
    Json(Vec3 value) : Json(List{value.x, value.y, value.z}) {}

    using List = std::vector<Json>;
    using Members = std::vector<Member>;
    Json(List items) : _value(std::move(items)) {}
    Json(Members members) : _value(std::move(members)) {}

    /// None when it is not JSON; `error` then says what was found where.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    std::string Write() const;  ///< Without spaces or line breaks.

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
    bool IsList() const { return std::holds_alternative<List>(_value); }
    std::optional<bool> Truth() const;
    std::optional<int64_t> Whole() const;  ///< Also of a number like 3.0.
    std::optional<double> Number() const;
    const std::string* Text() const&;
    const List& Items() const&;                              ///< Empty when it is no list.
    const Members& Object() const&;                          ///< Empty when it has no members.
    const Json& operator[](std::string_view member) const&;  ///< null when there is none.
    // What these lead to must outlive the call: keep the value in a variable.
    void Text() const&& = delete;
    void Items() const&& = delete;
    void Object() const&& = delete;
    void operator[](std::string_view) const&& = delete;

    void Set(std::string_view member, Json value);  ///< Makes an object of it if it is none.

private:
    std::variant<std::monostate, bool, int64_t, double, std::string, List, Members> _value;
};

}  // namespace engine
