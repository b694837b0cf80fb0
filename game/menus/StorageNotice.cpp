#include "game/menus/StorageNotice.h"

#include "engine/platform/Preferences.h"
#include "game/foundation/assets/AssetLookups.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

/// The reason follows in every language as the system names it.
static std::shared_ptr<Sentence> WithReason(const Sentence& sentence, const std::string& reason) {
    std::vector<LocalizationData> translations = sentence.Translations;
    for (LocalizationData& translation : translations) translation.Text += "\n" + reason;
    return std::make_shared<Sentence>(sentence.DefaultText + "\n" + reason, std::move(translations));
}

static void Tell(std::string_view what, const std::string& reason) {
    const std::shared_ptr<MessageBoxData> message = MessageLookup::GetMessage("storage", what, 0);
    if (!message) return;
    const auto shown = std::make_shared<MessageBoxData>();
    shown->Title = message->Title;
    shown->Content = WithReason(*message->Content, reason);
    shown->OnlyOkayButton = true;
    MessageBoxInstance::CreateMessageBox(shown);
}

void StorageNotice::OnStarted() {
    static bool wasTold = false;
    const std::string problem = Preferences::Problem(), damaged = Preferences::KeptDamaged().string();
    if (wasTold || (problem.empty() && damaged.empty())) return;
    wasTold = true;
    if (!problem.empty())
        Tell("not stored", problem);
    else
        Tell(Preferences::IsRestored() ? "restored" : "damaged", damaged);
}

}  // namespace game
