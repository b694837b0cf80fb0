#pragma once
#include "game/language/Sentence.h"
#include "game/settings/OptionChoice.h"

namespace game {

struct GO_LabelEntry {
    OptionChoice Label{};
    std::shared_ptr<game::Sentence> Sentence;  ///< None: the label's own name shows.
};

/// What the choices of options are called in the languages of the game.
class GameOptionLabels : public DataAsset {
public:
    static constexpr const char* ASSET_NAME = "GameOptionLabels";
    static std::shared_ptr<GameOptionLabels> Data();  ///< None if content has none.

    std::vector<GO_LabelEntry> Labels;  ///< Of two with the same label the first counts.

    GameOptionLabels() { Sync(); }
    explicit GameOptionLabels(std::vector<GO_LabelEntry> labels) : Labels(std::move(labels)) { Sync(); }

    std::shared_ptr<Sentence> Get(OptionChoice label) const;
    std::string GetText(OptionChoice label) const;  ///< In the current language.
    static std::string DefaultTextOf(OptionChoice label);

    /// Gives each label an entry, and removes those that are no labels.
    void Sync();
};

}  // namespace game
