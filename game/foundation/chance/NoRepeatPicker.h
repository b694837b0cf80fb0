#pragma once
#include "engine/core/Random.h"
#include "game/Game.h"

#include <map>
#include <string>
#include <vector>

namespace game {

/// Picks one of several numbers under a key, never the same twice in a row. A table derives from it, tells its
/// `Variants` and gives each key an operation with a name:
///
///     class Gestures : public NoRepeatPicker<Gestures> {
///     public:
///         static int Wave() { return Pick("wave"); }
template <class T>
class NoRepeatPicker {
public:
    /// 0 for an unknown key.
    static int Pick(std::string_view key) {
        static T table;
        NoRepeatPicker& picker = table;
        const Table& variants = picker.Variants();
        const auto found = variants.find(key);
        if (found == variants.end() || found->second.empty()) return 0;
        const std::vector<int>& values = found->second;
        if (values.size() == 1) return values.front();

        int& last = picker._lastPicks.try_emplace(&values, -1).first->second;
        int next = last;
        while (next == last) next = Random::Range(0, int(values.size()));
        return values[size_t(last = next)];
    }

    virtual ~NoRepeatPicker() = default;

protected:
    using Table = std::map<std::string, std::vector<int>, std::less<>>;
    virtual const Table& Variants() const = 0;

private:
    std::map<const std::vector<int>*, int> _lastPicks;
};

}  // namespace game
