// What the choices of options are called.
#include "content/Offered.h"
#include "content/texts/Texts.h"
#include "engine/core/Enum.h"
#include "game/settings/GameOptionLabels.h"

namespace content {

using game::OptionChoice;

static std::shared_ptr<engine::DataAsset> MakeLabels() {
    std::vector<game::GO_LabelEntry> labels;
    for (const OptionChoice label : engine::EnumValues<OptionChoice>()) {
        // These names are the same in every language. They get no entry, and so need no "choice/"
        // text, whose absence `Say` would log as an error. Every other choice, a new one too,
        // needs "choice/" plus its enum name in the text files.
        const bool isNameOfItsOwn =
            label == OptionChoice::FXAA || label == OptionChoice::SMAA || label == OptionChoice::TAA;
        if (!isNameOfItsOwn) labels.push_back({label, Say(engine::Concat("choice/", engine::EnumName(label)))});
    }
    return std::make_shared<game::GameOptionLabels>(std::move(labels));
}

static const Offered AddedLabels{game::GameOptionLabels::ASSET_NAME, MakeLabels};

}  // namespace content
