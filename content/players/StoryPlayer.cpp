// For scripts: `2 call tell the story` plays on from wherever the story is, chapter after chapter, in some minutes.
// Calls count as answered, films end soon, and he is at once where he is wanted; who fights him there falls. It shows
// that each step follows from the one before. How it plays is shown by `play story`.
#include "content/foes/Fights.h"
#include "content/players/Rescuer.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/platform/Watch.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/Controls.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/quests/ChaseQuest.h"
#include "game/quests/SideQuestManager.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/story/Chapter2Space.h"
#include "game/story/SwimNPCQuest.h"
#include "game/tutorial/InstructionPanel.h"
#include "game/tutorial/InstructionPanelManager.h"

#include <optional>

namespace content {
namespace {

using namespace engine;
using game::MainQuestProgress;

class StoryPlayer : public Component {
    void OnStarted() override {
        _player = Object()->Add<Rescuer>();
        _player->SetEnabled(false);       // calls are answered without him
        Watch::Add("stories", this, [] {  // chapter and step of the first one and of story plus
            const game::MainQuestSlot first = game::ProgressStore::GetMainQuest(0),
                                      plus = game::ProgressStore::GetMainQuest(1);
            return Json(
                Concat(first.CurrentChapter, ".", first.SubSteps, " ", plus.CurrentChapter, ".", plus.SubSteps));
        });
    }

    void OnFrame() override {
        constexpr float Looks = 0.5f;  // seconds between two steps of his
        for (const Ref<game::InstructionPanel>& card : Scene::All<game::InstructionPanel>()) card->Dismiss();
        if (game::VyrnState::Instance()->isNulliteState) return _player->Hands.Tap(game::Controls::Attack);
        _untilNext -= Time::Delta();
        const bool isFilm = game::SequenceManager::Instance()->IsBusy(), looksUp = _untilNext <= 0;
        if (looksUp) _untilNext = Looks;
        if (isFilm && looksUp) Script::Call("skip film");  // it needs the time between
        if (!looksUp) return;
        _player->Hands.Rest();
        if (const Ref<MainQuestProgress> chapter = MainQuestProgress::ActiveChapter; chapter && !isFilm) GoOn(*chapter);
    }

    void GoOn(MainQuestProgress& chapter) {
        Tell(chapter);
        if (chapter.IsProgressionRunning) return Answer(chapter);
        if (EndChase() || EmptyRoom() || PullOut()) return;
        if (const Ref<SceneObject> fight = FightPutLast(); fight && fight->IsActive()) Script::Call("win fight");
        if (const std::optional<Vec3> place = Rescuer::WhereHeIsWanted()) Go(*place);
    }

    void Tell(const MainQuestProgress& chapter) {
        const int now = 10 * chapter.ChapterIndex + chapter.CurrentStep;
        if (std::exchange(_told, now) != now)
            Log::Info("the story is in chapter ", chapter.ChapterIndex, ", step ", chapter.CurrentStep);
    }

    static void Answer(MainQuestProgress& chapter) {
        game::SideQuestManager::Instance()->AbortQuest();
        for (const auto& goal : std::vector(chapter.Progression)) chapter.AddProgress(goal.QuestType, goal.Required());
    }

    static void Go(Vec3 place) {
        game::VyrnController::Instance()->SetPositionForced(place + Up);
        game::VyrnState::Instance()->state = game::VyrnState::State::Hover;
    }

    /// Whoever flees has fled; but from the second helicopter somebody falls, and only hands can catch him.
    bool EndChase() {
        const auto doctor = dynamic_cast<game::Chapter2Space*>(MainQuestProgress::ActiveChapter.Raw());
        if (doctor && doctor->ActiveStep == game::SpaceStep::HeliMid) {
            if (!std::exchange(_hunts, true)) Script::Call("play step");
            return true;
        }
        for (const Ref<game::ChaseQuest>& chase : Scene::All<game::ChaseQuest>()) {
            if (!chase->IsRunning() || !chase->Timeline) continue;
            chase->Timeline->SetTime(chase->Timeline->Duration());
            return true;
        }
        return false;
    }

    static bool EmptyRoom() {
        for (const Ref<game::SpawnRoomQuest>& room : Scene::All<game::SpawnRoomQuest>()) {
            if (!room->IsRunning()) continue;
            for (const auto& place : room->Object()->InChildren<game::RuntimeManualSpawner>())
                if (place->SpawnedObject()) Destroy(Ref<SceneObject>(place->SpawnedObject()));
            return true;
        }
        return false;
    }

    bool PullOut() {
        for (const Ref<game::SwimNPCQuest>& rescue : Scene::All<game::SwimNPCQuest>()) {
            if (!rescue->IsRunning() || !rescue->SwimmingNPC()) continue;
            const Vec3 him = rescue->SwimmingNPC()->Object()->Position();
            if (Distance(him, Rescuer::Here()) > 5) Go(him + Vec3(0, 0.5f, -2.5f));
            _player->LookAt(him + Up);
            _player->Hands.Tap(game::Controls::Lift);
            _untilNext = 0;
            return true;
        }
        return false;
    }

    Ref<Rescuer> _player;
    float _untilNext = 0;  // seconds
    int _told = -1;
    bool _hunts = false;
};

const struct Guide : Referable {
    Guide() {
        Script::Offer("tell the story", {this, [] { NewObject("story player")->Add<StoryPlayer>(); }});
    }
} Offered;

}  // namespace
}  // namespace content
