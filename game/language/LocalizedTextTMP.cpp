/*
 * Writes the sentence into the text on its own object, in the current language whatever is passed
 * in, and looks for that text again while it has none.
 */
#include "game/language/LocalizedTextTMP.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/language/LanguageManager.h"

namespace game {

void LocalizedTextTMP::OnCreated() { textMesh = Object()->Get<Text>(); }

void LocalizedTextTMP::RefreshText(Language) {
    if (!textMesh) textMesh = Object()->Get<Text>();
    if (textMesh && Sentence) textMesh->Set(Sentence->ToShow(LanguageManager::CurrentLanguage()));
}

}  // namespace game
