#pragma once
#include "engine/scene/Resources.h"
#include "game/settings/OptionChoice.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// Qualities of the picture under one name each. The player chooses one, or mixes his own, which is then called custom.
class GO_GraphicsPreset : public DataAsset {
public:
    struct Entry {
        std::string Key;  ///< Of a graphics option.
        float Value = 0;
    };
    struct Preset {
        OptionChoice Label = OptionChoice::Medium;
        std::vector<Entry> Values;

        std::optional<float> TryGet(std::string_view key) const;
    };
    std::vector<Preset> Presets;

    int Count() const { return int(Presets.size()); }
    int CustomIndex() const { return Count(); }
    const Preset* operator[](int index) const {
        return index >= 0 && index < Count() ? &Presets[size_t(index)] : nullptr;
    }
    std::vector<OptionChoice> BuildChoices() const;  ///< Their names, then custom.
    /// The first one whose values are all the same, else `CustomIndex`.
    int Match(const std::function<float(std::string_view key)>& valueOf, float tolerance) const;
};

}  // namespace game
