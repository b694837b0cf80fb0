/*
 * Sets up the incidents of the city and announces them. AddIncidents makes the quest manager, then
 * gives its incidents and difficulty to the session as well. PassesOnCalls sits on the same
 * object, watches the manager's active quest and shows a message when it changes to a new one.
 */
#include "content/incidents/Incidents.h"
#include "content/incidents/Difficulties.h"
#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "game/hud/CelebrationBox.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameLoadManager.h"

namespace content {

using namespace engine;

/// A marker alone is easily missed: whoever calls also says what has happened, and how it ended without him.
class PassesOnCalls : public Component {
    // _told keeps one quest from being announced in every frame. It becomes empty when no quest is
    // active, so the same quest can be announced again later. The name of the quest's type makes
    // both text keys: "call/" and the name, then the same with "/lost".
    void OnFrame() override {
        const Ref<game::QuestInstance>& call = Object()->Get<game::SideQuestManager>()->CurrentActiveQuest;
        if (call == _told) return;
        _told = call;
        const Ref<game::CelebrationBox> messages = game::CelebrationBox::Instance();
        if (!call || !messages) return;
        constexpr float Stays = 3.5f;  // seconds
        constexpr int Rings = 0;
        const std::string words = Concat("call/", EnumName(call->QuestType));
        messages->CreateBox(Say(words), {}, {}, Stays, Rings, "Interface", "Call");
        call->Regret = Say(words + "/lost");
    }

    Ref<game::QuestInstance> _told;
};

void AddIncidents(game::GameLoadManager& session) {
    const auto manager = NewObject("incidents")->Add<game::SideQuestManager>();
    manager->Object()->Add<PassesOnCalls>();
    manager->Difficulty = session.FreeModeDifficulty = CallsThatAre(Calling::Usual);
    session.FreeModeQuests = Incident::AddAll(*manager);
}

}  // namespace content
