/*
 * Writes a sentence or plain text into whichever component a caller holds. Set offers a
 * LocalizedText the sentence first and otherwise falls through to SetRaw, which looks for a Text
 * on the target's object.
 */
#include "game/settings/UITextWriter.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/language/LocalizedText.h"

namespace game {

void UITextWriter::Set(const Ref<Component>& target, std::shared_ptr<Sentence> sentence,
                       std::optional<std::string_view> fallback) {
    if (!target) return;
    // A null sentence is handed over too, before the fallback is written.
    if (LocalizedText* const localized = dynamic_cast<LocalizedText*>(target.Raw())) {
        const bool isSentence = sentence != nullptr;
        localized->SetSentence(std::move(sentence));
        if (isSentence) return;
    }
    if (fallback) SetRaw(target, *fallback);
}

void UITextWriter::SetRaw(const Ref<Component>& target, std::string_view text) {
    if (!target) return;
    if (const Ref<Text> shown = target->Object()->Get<Text>()) shown->Set(text);
}

}  // namespace game
