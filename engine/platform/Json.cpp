/*
 * Turns JSON text into Json values and back. Parse lets nlohmann's parser call a Reader, which
 * keeps a stack of the open lists and objects and hands each finished value to the level around
 * it, or to Root when none is open. Write walks a value recursively and appends to one string. The
 * reading methods convert little and give none or a shared empty value when the kind is wrong, so
 * lookups can be chained.
 */
#include "engine/platform/Json.h"

#include "engine/core/Text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr size_t MostNested = 200;  // what comes from outside must not exhaust the stack

/// Builds our value while the library reads.
class Reader {
public:
    Json Root;
    std::string Problem;

    bool null() { return Add({}); }
    bool boolean(bool value) { return Add(value); }
    bool number_integer(int64_t value) { return Add(value); }
    // Up to 9223372036854775807 a number stays exact; one more and it becomes a double, which may
    // round it.
    bool number_unsigned(uint64_t value) {
        if (value <= uint64_t(std::numeric_limits<int64_t>::max())) return Add(int64_t(value));
        return Add(double(value));
    }
    bool number_float(double value, const std::string&) { return Add(value); }
    bool string(std::string& value) { return Add(std::move(value)); }
    bool binary(std::vector<uint8_t>&) { return false; }
    bool start_object(size_t) { return Open(false); }
    // The member goes in with null, and the next Add at this level fills it. A repeated name is
    // kept as a second member.
    bool key(std::string& name) {
        _open.back().Members.emplace_back(std::move(name), Json());
        return true;
    }
    bool end_object() { return Close(std::move(_open.back().Members)); }
    bool start_array(size_t) { return Open(true); }
    bool end_array() { return Close(std::move(_open.back().Items)); }
    bool parse_error(size_t position, const std::string&, const nlohmann::detail::exception& error) {
        Problem = Concat("at byte ", position, ": ", error.what());
        return false;
    }

private:
    struct Level {
        bool IsList;
        Json::List Items;
        Json::Members Members;  ///< The last one waits for its value.
    };

    // Counts the levels that are open now: 200 are allowed, and the next one ends the parse. Write
    // recurses once per level, so the limit bounds that for parsed values too.
    bool Open(bool isList) {
        if (_open.size() == MostNested) {
            Problem = "nested too deeply";
            return false;
        }
        _open.push_back({isList, {}, {}});
        return true;
    }
    // The content was already moved into `done`, so the level can go before the value is added to
    // the one around it.
    bool Close(Json done) {
        _open.pop_back();
        return Add(std::move(done));
    }
    bool Add(Json value) {
        if (_open.empty())
            Root = std::move(value);
        else if (_open.back().IsList)
            _open.back().Items.push_back(std::move(value));
        else
            _open.back().Members.back().second = std::move(value);
        return true;
    }

    std::vector<Level> _open;
};

// Broken UTF-8 is replaced; by default the library would throw.
std::string WriteText(const std::string& text) {
    return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

void Write(const Json& value, std::string& to) {
    if (const std::string* text = value.Text())
        to += WriteText(*text);
    else if (const std::optional<bool> truth = value.Truth())
        to += *truth ? "true" : "false";
    else if (const std::optional<double> number = value.Number()) {
        // Whole numbers are asked for first, so 3.0 is written as 3 and a large int64_t keeps all
        // its digits. JSON has no infinity or NaN; these become null.
        const std::optional<int64_t> whole = value.Whole();
        if (whole)
            to += std::to_string(*whole);
        else if (std::isfinite(*number))
            to += Concat(*number);
        else
            to += "null";
    } else if (value.IsList()) {
        to += '[';
        for (const Json& item : value.Items()) {
            // No written item ends in '[', so this last character means that the list has only
            // just begun. Objects do the same with '{'.
            if (to.back() != '[') to += ',';
            Write(item, to);
        }
        to += ']';
    } else if (value.IsNull()) {
        to += "null";
    } else {
        to += '{';
        for (const auto& [name, member] : value.Object()) {
            if (to.back() != '{') to += ',';
            to += WriteText(name) + ':';
            Write(member, to);
        }
        to += '}';
    }
}

}  // namespace

// Goes through the short text to the nearest double; should that text not read as a number, the
// float is widened as it is.
Json::Json(float value) : _value(ToNumber(Concat(value)).value_or(value)) {}

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
    Reader reader;
    // Text left over after the first value is an error as well.
    if (nlohmann::json::sax_parse(text, &reader)) return std::move(reader.Root);
    if (error) *error = reader.Problem;
    return std::nullopt;
}

std::string Json::Write() const {
    std::string text;
    engine::Write(*this, text);
    return text;
}

std::optional<bool> Json::Truth() const {
    const bool* value = std::get_if<bool>(&_value);
    return value ? std::optional(*value) : std::nullopt;
}

std::optional<int64_t> Json::Whole() const {
    if (const int64_t* value = std::get_if<int64_t>(&_value)) return *value;
    constexpr double Limit = 9007199254740992;  // beyond it a double skips whole numbers
    const double* value = std::get_if<double>(&_value);
    // The negated comparison also turns away NaN, and the limit keeps the cast below in range. 3.0
    // gives 3, 3.5 gives none.
    if (!value || !(std::abs(*value) <= Limit) || std::trunc(*value) != *value) return std::nullopt;
    return int64_t(*value);
}

std::optional<double> Json::Number() const {
    // Beyond 2^53 this may round; Whole gives the exact value.
    if (const int64_t* value = std::get_if<int64_t>(&_value)) return double(*value);
    const double* value = std::get_if<double>(&_value);
    return value ? std::optional(*value) : std::nullopt;
}

const std::string* Json::Text() const& { return std::get_if<std::string>(&_value); }

const Json::List& Json::Items() const& {
    // Static, so that the reference stays valid after the call.
    static const List None;
    const List* items = std::get_if<List>(&_value);
    return items ? *items : None;
}

const Json::Members& Json::Object() const& {
    static const Members None;
    const Members* members = std::get_if<Members>(&_value);
    return members ? *members : None;
}

const Json& Json::operator[](std::string_view member) const& {
    static const Json None;
    const Members& members = Object();
    const auto found =
        std::find_if(members.rbegin(), members.rend(), [&](const Member& m) { return m.first == member; });
    return found == members.rend() ? None : found->second;
}

void Json::Set(std::string_view member, Json value) {
    // Whatever else the value held, such as a list, is lost here.
    if (!std::holds_alternative<Members>(_value)) _value = Members();
    Members& members = std::get<Members>(_value);
    const auto found = std::find_if(members.begin(), members.end(), [&](const Member& m) { return m.first == member; });
    if (found == members.end())
        members.emplace_back(member, std::move(value));
    else
        found->second = std::move(value);
}

}  // namespace engine
