/*
 * Shows a sentence between pre and tail, colours its first letter if asked to, and mirrors the
 * alignment for languages written from the right. RefreshText puts the text together and lets
 * WithAccent set the tags, whose positions are found in bytes while tags are skipped and letters
 * of several codes stay whole.
 */
#include "game/language/LocalizedGlyvex.h"

#include "engine/core/TextSlices.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/ShapedText.h"
#include "engine/ui/text/TextLanguage.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"

#include <algorithm>

namespace game {

namespace {

constexpr std::string_view AccentBegins = "<color=yellow>", AccentEnds = "</color>";

/// Of the first letter outside of tags, or of the text when there is none.
size_t FirstLetter(std::string_view text) {
    bool isTag = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '<')
            isTag = true;
        else if (text[i] == '>')
            isTag = false;
        else if (!isTag)
            return i;
    }
    return 0;
}

/// A letter is what people count as one: several codes in Hindi, Thai and many others.
size_t LengthOfLetter(std::string_view text, size_t at) {
    // Looks no further than the next tag, so that the accent never encloses one. Without a tag,
    // the length reaches past the end and substr stops at the end.
    const std::string_view rest = text.substr(at, text.find('<', at + 1) - at);
    const std::vector<int> starts = engine::LetterStarts(rest);
    return starts.size() > 1 ? size_t(starts[1]) : rest.size();
}

std::string WithAccent(std::string text) {
    if (engine::Trimmed(text).empty()) return text;
    const size_t letter = FirstLetter(text);
    // The end goes in first, as inserting in front would shift its position: "Hi" becomes
    // "<color=yellow>H</color>i".
    text.insert(letter + LengthOfLetter(text, letter), AccentEnds);
    text.insert(letter, AccentBegins);
    return text;
}

TextAlign AlignmentFor(Language language, TextAlign base) {
    if (base == TextAlign::Center || !engine::TextLanguage::IsRightToLeft(LanguageInfo::TextCode(language)))
        return base;
    return base == TextAlign::Left ? TextAlign::Right : TextAlign::Left;
}

}  // namespace

void LocalizedGlyvex::RefreshText(Language languageCode) {
    if (!textComponent) textComponent = Object()->Get<Text>();
    if (!textComponent || !Sentence) return;
    // Remembered before the first change. Mirroring the present alignment instead would flip it at
    // each refresh.
    if (!baseAlignment) baseAlignment = textComponent->Align;

    // A change to English arrives here as EN too, and works because the manager sets the current
    // language before it raises the event.
    const Language language = languageCode == Language::EN ? LanguageManager::CurrentLanguage() : languageCode;
    std::string text = pre + Sentence->ToShow(language) + tail;
    if (modifier == TextAccent::FirstCharRed) text = WithAccent(std::move(text));
    textComponent->Set(text);
    if (*baseAlignment != TextAlign::Center) textComponent->Align = AlignmentFor(language, *baseAlignment);
}

}  // namespace game
