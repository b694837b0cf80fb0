/*
 * Reads typed values by key and converts them to the type asked for. The entries are copied into a
 * cache at the first lookup or Set; from then on Find reads the cache and Set writes to it, while
 * the entries stay as they were. The Get methods log a missing key and return the fallback, the
 * TryGet methods return nothing and stay silent. GetKeys and GetGroups read the entries, so they
 * don't show what Set added.
 */
#include "game/foundation/assets/ValueHolder.h"

#include "engine/core/Log.h"
#include "engine/core/Maths.h"
#include "engine/core/Text.h"

#include <algorithm>

namespace game {

namespace {

using Entry = ValueHolder::Entry;

// Nothing for text that is neither word, which leaves the choice to the caller. The whole text
// must match, so a blank before or after it already spoils it.
std::optional<bool> ToBool(std::string_view text) {
    const auto is = [text](std::string_view word) {
        // Only the text is lowered, as 'T' (84) + 32 = 't' (116), so the word must be given in
        // small letters.
        return std::ranges::equal(text, word, [](char a, char b) { return (a >= 'A' && a <= 'Z' ? a + 32 : a) == b; });
    };
    if (is("true")) return true;
    if (is("false")) return false;
    return {};
}

void AddOnce(std::vector<std::string>& list, const std::string& text) {
    if (std::ranges::find(list, text) == list.end()) list.push_back(text);
}

}  // namespace

float Entry::AsFloat() const {
    switch (Type) {
        case ValueType::Float:
        case ValueType::Int: return Number;
        // Text that gives no number counts as 0. The fallback of GetFloat is not used then,
        // because the key itself was found.
        case ValueType::String: return float(ToNumber(Text).value_or(0));
        case ValueType::Bool: return Flag;
    }
    return 0;
}

// Takes the way through AsFloat for every type, so a flag gives 0 or 1 and the text "2.7" becomes
// 2.7, then 3.
int Entry::AsInt() const { return RoundToInt(AsFloat()); }

std::string Entry::AsString() const {
    switch (Type) {
        case ValueType::Float: return Concat(Number);
        case ValueType::Int: return Concat(AsInt());
        case ValueType::String: return Text;
        case ValueType::Bool: return Concat(Flag);
    }
    return {};
}

bool Entry::AsBool() const {
    switch (Type) {
        case ValueType::Float:
        case ValueType::Int: return !Approximately(Number, 0);
        // "False" is false; text that is neither word is true unless it is empty, so "0" is true
        // here although the number 0 is false.
        case ValueType::String: return ToBool(Text).value_or(!Text.empty());
        case ValueType::Bool: return Flag;
    }
    return false;
}

void ValueHolder::RebuildCache() {
    // Starts with an empty map, which drops whatever Set wrote. It also marks the cache as built,
    // so a holder without entries is not rebuilt at each lookup.
    _cache.emplace();
    for (const Entry& entry : entries)
        if (!entry.Key.empty() && !_cache->emplace(entry.Key, entry).second)
            Log::Warning(Name, " has the key \"", entry.Key, "\" twice; the first one counts");
}

const Entry* ValueHolder::Find(std::string_view key) {
    if (!_cache) RebuildCache();
    const auto found = _cache->find(key);
    // Points into the cache and is void after RebuildCache; TryGet hands out a copy instead.
    return found == _cache->end() ? nullptr : &found->second;
}

const Entry* ValueHolder::FindOrWarn(std::string_view key) {
    const Entry* entry = Find(key);
    if (!entry) Log::Warning(Name, " has no value for \"", key, "\"");
    return entry;
}

std::optional<Entry> ValueHolder::TryGet(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(*entry) : std::nullopt;
}

std::optional<ValueHolder::ValueType> ValueHolder::TypeOf(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(entry->Type) : std::nullopt;
}

float ValueHolder::GetFloat(std::string_view key, float fallback) {
    const Entry* entry = FindOrWarn(key);
    return entry ? entry->AsFloat() : fallback;
}

int ValueHolder::GetInt(std::string_view key, int fallback) {
    const Entry* entry = FindOrWarn(key);
    return entry ? entry->AsInt() : fallback;
}

std::string ValueHolder::GetString(std::string_view key, std::string_view fallback) {
    const Entry* entry = FindOrWarn(key);
    return entry ? entry->AsString() : std::string(fallback);
}

bool ValueHolder::GetBool(std::string_view key, bool fallback) {
    const Entry* entry = FindOrWarn(key);
    return entry ? entry->AsBool() : fallback;
}

std::optional<float> ValueHolder::TryGetFloat(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(entry->AsFloat()) : std::nullopt;
}

std::optional<int> ValueHolder::TryGetInt(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(entry->AsInt()) : std::nullopt;
}

std::optional<std::string> ValueHolder::TryGetString(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(entry->AsString()) : std::nullopt;
}

std::optional<bool> ValueHolder::TryGetBool(std::string_view key) {
    const Entry* entry = Find(key);
    return entry ? std::optional(entry->AsBool()) : std::nullopt;
}

// Replaces the cached entry or adds one; an empty key is ignored. The cache must exist first, or
// the values from the entries would be missing beside the new one.
void ValueHolder::Set(std::string_view key, Entry entry) {
    if (key.empty()) return;
    if (!_cache) RebuildCache();
    entry.Key = key;
    _cache->insert_or_assign(entry.Key, std::move(entry));
}

void ValueHolder::SetFloat(std::string_view key, float value) {
    // Starts from the present entry, so that its Group and its other fields survive. Type decides
    // which field is read: after SetBool(true) on an Int of 5, Number is still 5, but AsFloat
    // gives 1.
    Entry entry = TryGet(key).value_or(Entry{});
    entry.Type = ValueType::Float;
    entry.Number = value;
    Set(key, std::move(entry));
}

void ValueHolder::SetInt(std::string_view key, int value) {
    Entry entry = TryGet(key).value_or(Entry{});
    entry.Type = ValueType::Int;
    // Whole numbers are held as float too, which is exact for all of them up to 16777216 either
    // way.
    entry.Number = float(value);
    Set(key, std::move(entry));
}

void ValueHolder::SetString(std::string_view key, std::string_view value) {
    Entry entry = TryGet(key).value_or(Entry{});
    entry.Type = ValueType::String;
    entry.Text = value;
    Set(key, std::move(entry));
}

void ValueHolder::SetBool(std::string_view key, bool value) {
    Entry entry = TryGet(key).value_or(Entry{});
    entry.Type = ValueType::Bool;
    entry.Flag = value;
    Set(key, std::move(entry));
}

std::vector<std::string> ValueHolder::GetKeys() const {
    std::vector<std::string> keys;
    for (const Entry& entry : entries)
        if (!entry.Key.empty()) AddOnce(keys, entry.Key);
    return keys;
}

std::vector<std::string> ValueHolder::GetGroups() const {
    std::vector<std::string> groups;
    // Groups come in the order in which they first appear. An entry without a key still counts for
    // its group, unlike in GetKeys.
    for (const Entry& entry : entries) AddOnce(groups, entry.Group.empty() ? UngroupedLabel : entry.Group);
    return groups;
}

}  // namespace game
