#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// A table of numbers, texts and switches that content tunes and the game reads by key: what a bullet takes from the
/// hero, what a rescue earns. Each value can be read as any type.
class ValueHolder : public DataAsset {
public:
    static constexpr const char* UngroupedLabel = "Ungrouped";

    enum class ValueType : uint8_t { Float, Int, String, Bool };
    struct Entry {
        std::string Key;
        ValueType Type = ValueType::Float;
        float Number = 0;   ///< Of `Float` and `Int`.
        std::string Text;   ///< Of `String`.
        bool Flag = false;  ///< Of `Bool`.
        std::string Group;  ///< For the reader of the table.

        float AsFloat() const;
        int AsInt() const;  ///< A half goes to the even neighbour.
        std::string AsString() const;
        bool AsBool() const;
    };
    std::vector<Entry> entries;  ///< Of two with the same key the first counts, and that is reported.

    /// Needed after `entries` changed. Forgets what was set while the game ran.
    void RebuildCache();

    std::optional<Entry> TryGet(std::string_view key);
    bool Contains(std::string_view key) { return Find(key); }
    std::optional<ValueType> TypeOf(std::string_view key);

    // A missing key is reported.
    float GetFloat(std::string_view key, float fallback = 0);
    int GetInt(std::string_view key, int fallback = 0);
    std::string GetString(std::string_view key, std::string_view fallback = "");
    bool GetBool(std::string_view key, bool fallback = false);

    // A missing key is none.
    std::optional<float> TryGetFloat(std::string_view key);
    std::optional<int> TryGetInt(std::string_view key);
    std::optional<std::string> TryGetString(std::string_view key);
    std::optional<bool> TryGetBool(std::string_view key);

    // For this run only; `entries` stay as they are.
    void Set(std::string_view key, Entry entry);
    void SetFloat(std::string_view key, float value);
    void SetInt(std::string_view key, int value);
    void SetString(std::string_view key, std::string_view value);
    void SetBool(std::string_view key, bool value);

    // Of `entries`, each once, in their order.
    std::vector<std::string> GetKeys() const;
    std::vector<std::string> GetGroups() const;

private:
    const Entry* Find(std::string_view key);
    const Entry* FindOrWarn(std::string_view key);

    std::optional<std::map<std::string, Entry, std::less<>>> _cache;
};

}  // namespace game
