#pragma once
#include "engine/ui/Text.h"
#include "game/language/LocalizedText.h"

#include <optional>

namespace game {

enum class TextAccent { None, FirstCharRed };

/// A sentence with something before and behind it: a count, a name, a sign. Words of languages that are written from
/// the right stand at the other end of their rectangle.
class LocalizedGlyvex : public LocalizedText {
public:
    TextAccent modifier = TextAccent::None;  ///< The first letter stands out.
    std::string pre, tail;                   ///< Call `RefreshText` after changing them.

    void RefreshText(Language languageCode) override;

private:
    Ref<Text> textComponent;
    std::optional<TextAlign> baseAlignment;  // as content set it
};

}  // namespace game
