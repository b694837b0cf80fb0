/*
 * Turns the outcome of an ad request into a message box for the player, unless the outcome is a
 * silent one, and puts its numbers behind the text.
 */
#include "game/online/ads/AdResult.h"

#include "engine/core/Text.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

bool AdResultMessages::IsSilent(AdResult result) {
    using enum AdResult;
    return result == None || result == AlreadyBusy || result == Paced || result == AdsRemoved;
}

static AdResultMessages::Box BoxFor(AdResult result) {
    // Integer division leaves the group: 302 gives 3, and so the box for unavailable.
    const int hundreds = int(result) / 100;
    if (hundreds == 2) return AdResultMessages::BOX_LIMIT_REACHED;
    return hundreds == 5 ? AdResultMessages::BOX_OFFLINE : AdResultMessages::BOX_UNAVAILABLE;
}

void AdResultMessages::Show(AdResult result, int networkError) {
    if (IsSilent(result)) return;
    const Ref<MessageBoxInstance> box = MessageBoxInstance::CreateMessageBox(CATEGORY, ID, BoxFor(result));
    const auto content = box && box->Content ? box->Content->Object()->Get<LocalizedGlyvex>() : nullptr;
    if (!content) return;
    // LoadFailed with network error 509 adds " (302, 509)", without one " (302)".
    content->tail = networkError ? Concat(" (", int(result), ", ", networkError, ")") : Concat(" (", int(result), ")");
    // The tail was set after the box was made, so the text has to be built again.
    content->RefreshText(LanguageManager::CurrentLanguage());
}

}  // namespace game
