/*
 * Turns shader property and keyword names into small numbers and keeps tables of values sorted by
 * those numbers. Names go through one of two tables shared by the whole program, each behind its
 * own mutex. Value tables have no lock; their reads and writes find an entry by the same binary
 * search. Put and PutArray first let Place find or make the entry, then store the value and draw a
 * new version number, unless an equal one was already held.
 */
#include "engine/render/ShaderValues.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <unordered_map>

namespace engine {

namespace {

/// Names are never forgotten; their numbers count up.
class NameTable {
public:
    // Slot 0 is taken by the empty string from the start, so the first real name gets 1 and an id
    // made without a name agrees with one made from "".
    int Find(std::string_view name) {
        if (name.empty()) return 0;
        const std::lock_guard lock(_mutex);
        const auto found = _index.find(std::string(name));
        if (found != _index.end()) return found->second;
        _names.emplace_back(name);
        _index.emplace(name, int(_names.size()) - 1);
        return int(_names.size()) - 1;
    }
    const std::string& Name(int index) {
        const std::lock_guard lock(_mutex);
        return _names[size_t(index)];
    }

private:
    std::mutex _mutex;
    // A deque, because Name hands out references that outlive its lock: adding at the end never
    // moves the strings already there, as a vector would.
    std::deque<std::string> _names{std::string()};
    std::unordered_map<std::string, int> _index;
};

// Built on first use, so that ids in statics of other files may be made before main in whatever
// order.
NameTable& Properties() {
    static NameTable table;
    return table;
}
NameTable& Keywords() {
    static NameTable table;
    return table;
}

}  // namespace

PropertyId::PropertyId(std::string_view name) : _index(Properties().Find(name)) {}
const std::string& PropertyId::Name() const { return Properties().Name(_index); }
KeywordId::KeywordId(std::string_view name) : _index(Keywords().Find(name)) {}
const std::string& KeywordId::Name() const { return Keywords().Name(_index); }

const ShaderValues::Value* ShaderValues::Find(PropertyId id) const {
    const auto at = std::ranges::lower_bound(_entries, id, {}, &Entry::Id);
    return at != _entries.end() && at->Id == id ? &at->Value : nullptr;
}

// A new entry starts as the float 0 and counts as a change at once. Otherwise putting 0 under a
// new id would find an equal value and return with the old version.
ShaderValues::Value& ShaderValues::Place(PropertyId id) {
    auto at = std::ranges::lower_bound(_entries, id, {}, &Entry::Id);
    if (at == _entries.end() || at->Id != id) {
        at = _entries.insert(at, {id, {}});
        Changed();
    }
    return at->Value;
}

template <class T>
void ShaderValues::Put(PropertyId id, T value) {
    Value& place = Place(id);
    if (const T* held = std::get_if<T>(&place); held && *held == value) return;
    place = std::move(value);
    Changed();
}
// The header's Set calls these templates but their bodies are here, so a new kind of value needs a
// line here as well as a place in the variant.
template void ShaderValues::Put(PropertyId, float);
template void ShaderValues::Put(PropertyId, Vec4);
template void ShaderValues::Put(PropertyId, Color);
template void ShaderValues::Put(PropertyId, Mat4);
template void ShaderValues::Put(PropertyId, std::shared_ptr<const Texture>);

template <class T>
void ShaderValues::PutArray(PropertyId id, std::span<const T> values) {
    Value& place = Place(id);
    if (!std::holds_alternative<std::vector<T>>(place)) place = std::vector<T>();
    auto& held = std::get<std::vector<T>>(place);
    // An empty array is not compared: it may have just replaced another kind of value, and that
    // change must be counted.
    if (!held.empty() && std::ranges::equal(held, values)) return;
    held.assign(values.begin(), values.end());
    Changed();
}
template void ShaderValues::PutArray(PropertyId, std::span<const float>);
template void ShaderValues::PutArray(PropertyId, std::span<const Vec4>);
template void ShaderValues::PutArray(PropertyId, std::span<const Mat4>);

namespace {

/// The value itself or, where another kind is held, what comes nearest to it.
template <class T>
T Held(const ShaderValues::Value* value, T otherwise) {
    const T* held = value ? std::get_if<T>(value) : nullptr;
    return held ? *held : otherwise;
}

}  // namespace

float ShaderValues::GetFloat(PropertyId id) const { return Held(Find(id), 0.f); }

Vec4 ShaderValues::GetVector(PropertyId id) const {
    const Value* value = Find(id);
    if (value && std::holds_alternative<Color>(*value)) return std::get<Color>(*value);
    return Held(value, Vec4(0));
}

Color ShaderValues::GetColor(PropertyId id) const {
    const Value* value = Find(id);
    if (value && std::holds_alternative<Vec4>(*value)) return Color::From(std::get<Vec4>(*value));
    return Held(value, engine::Transparent);
}

std::shared_ptr<const Texture> ShaderValues::GetTexture(PropertyId id) const {
    return Held(Find(id), std::shared_ptr<const Texture>());
}

// Removing what is not there erases nothing and keeps the version.
void ShaderValues::Remove(PropertyId id) {
    if (std::erase_if(_entries, [id](const Entry& e) { return e.Id == id; })) Changed();
}

void ShaderValues::Clear() {
    if (_entries.empty()) return;
    _entries.clear();
    Changed();
}

}  // namespace engine
