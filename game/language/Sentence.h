#pragma once
#include "game/language/Language.h"
#include "engine/scene/Resources.h"

#include <string>
#include <vector>

namespace game {

struct LocalizationData {
    game::Language Language{};
    std::string Text;
};

/// A text of the game in all languages.
class Sentence : public DataAsset {
public:
    std::string DefaultText;            ///< English.
    std::vector<LocalizationData> Translations;

    Sentence() = default;
    explicit Sentence(std::string english) : DefaultText(std::move(english)) {}
};

}  // namespace game
