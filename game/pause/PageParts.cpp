/*
 * Switches parts of a page on and off and gives texts their sentences, answering true when
 * something has really changed, so that callers can spare a needless layout.
 */
#include "game/pause/PageParts.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "game/language/LocalizedText.h"

namespace game::PageParts {

bool Show(const Ref<SceneObject>& object, bool show) {
    if (!object || object->IsSwitchedOn() == show) return false;
    object->SetActive(show);
    return true;
}

bool Show(const Ref<Component>& part, bool show) { return part && Show(Ref<SceneObject>(part->Object()), show); }

bool Say(const Ref<LocalizedText>& text, const std::shared_ptr<Sentence>& sentence) {
    if (!text) return false;
    const bool hasChanged = sentence && text->Sentence != sentence;
    if (hasChanged) text->SetSentence(sentence);
    // Show stands first, since `||` would otherwise skip it after a new sentence, and a hidden
    // text would stay hidden.
    return Show(text, sentence != nullptr) || hasChanged;
}

Ref<Image> ImageOf(const SceneObject& object, size_t child) {
    const auto parts = object.Children();
    return child < parts.size() ? parts[child]->Get<Image>() : nullptr;
}

}  // namespace game::PageParts
