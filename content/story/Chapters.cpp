#include "content/story/Chapters.h"

#include "content/city/Spots.h"
#include "content/incidents/Difficulties.h"
#include "content/interface/Icons.h"
#include "content/interface/hud/Markers.h"
#include "content/sounds/speech/Voices.h"
#include "content/story/Afterwards.h"
#include "content/story/Films.h"
#include "content/story/Timetable.h"
#include "content/story/cast/Cabin.h"
#include "content/story/cast/Stand.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/city/WorldManager.h"
#include "game/hero/VyrnState.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/QuestInstructionData.h"
#include "game/hud/ScreenMarker.h"
#include "game/session/GameLoadManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/VariablePass.h"

#include <csignal>
#include <stdexcept>
#include <utility>

namespace content {

using namespace engine;

namespace {

int OfScripts = 0;  // the story slot of those who only rehearse; 0: the player plays

/// Waits with the rules on their object, switched off, and furnishes them as soon as it goes on.
class Furnisher : public Component {
public:
    Delegate<void()> Furnish;

private:
    void OnCreated() override { Furnish(); }
};

/// `0 call chapter 3 1` begins the story in the third chapter, at its second step. In the eighth it is over. `0 call go
/// on` finds it where it stood when the game ended, however that was: `9 call kill -9`.
/// `0 call know the story` is for the menu: whoever has heard all of it may hear it again. That is the player's own
/// slot.
const struct Prompter : Referable {
    Prompter() {
        constexpr int Steps = 7;
        for (int chapter = 1; chapter <= game::VariablePass::STORY_CHAPTER_COUNT + 1; ++chapter)
            for (int step = 0; step < Steps; ++step)
                Script::Offer(Concat("chapter ", chapter, " ", step), {this, [=] { Begin(chapter, step); }});
        Script::Offer("go on", {this, &GoOn});
        Script::Offer("kill -9", {this, [] { std::raise(SIGKILL); }});
        for (const int slot : {0, game::VariablePass::STORYMODE_PLUS_SAVE_SLOT})
            Script::Offer(slot ? "know story plus" : "know the story",
                          {this, [=] {
                               constexpr int Over = game::VariablePass::STORY_CHAPTER_COUNT + 1;
                               game::ProgressStore::SetMainQuest(slot, Over, 0, 0);
                           }});
    }
    static void Begin(int chapter, int step) {
        game::ProgressStore::SetMainQuest(Slot, chapter, step, 0);
        GoOn();
    }
    static void GoOn() {
        OfScripts = Slot;
        game::VariablePass::Current()->_freeMode = false;
        Scene::Load("Game");
    }

private:
    static constexpr int Slot = game::ProgressStore::MainQuestSlotCount - 1;
} Offered;

}  // namespace

int StorySlot() { return OfScripts; }
void ForgetScripts() { OfScripts = 0; }

// ---- chapters ----

static std::vector<std::function<Delegate<void()>(SceneObject&)>>& Makers() {
    static std::vector<std::function<Delegate<void()>(SceneObject&)>> makers;
    return makers;
}
void Chapter::Add(Maker make) { Makers().push_back(std::move(make)); }

void AddStory(game::GameLoadManager& session) {
    const Ref<SceneObject> story = NewObject("story");
    FollowTimetable(*story);
    for (const auto& make : Makers()) {
        const Ref<SceneObject> chapter = NewObject("chapter", story);
        chapter->SetActive(false);
        const auto furnisher = chapter->Add<Furnisher>();
        furnisher->Furnish = make(*chapter);
    }
    cast::AddBrunasStand();
    AddWhatStays(session);
    cast::AddMirasCabin();
    // Whoever has just begun sees a film at once: its voices are made behind the loading screen.
    const game::MainQuestSlot told = game::ProgressStore::GetMainQuest(StorySlot());
    if (!session.FreeMode && told.CurrentChapter <= 1 && told.SubSteps == 0)
        game::SequenceHolder::Prepare(films::GraveKey);
}

// ---- words ----

std::shared_ptr<game::QuestInstructionData> Objective(int chapter, std::string_view name, std::string_view icon) {
    const std::string key = Concat("objective/", chapter, "/", name);
    const auto objective = std::make_shared<game::QuestInstructionData>();
    objective->Title = Say(key);
    objective->Description = Say(key + "/text");
    if (const std::string lost = key + "/lost"; !TextFile::Of(game::Language::EN).Find(lost).empty())
        objective->Lost = Say(lost);
    objective->Icon = Icons::Get(icon);
    return objective;
}

std::shared_ptr<game::SubtitleData> HeroLine(int chapter, std::string_view name) {
    const auto lines = speech::Lines("hero", Concat(chapter, "-", name));
    if (lines.empty()) throw std::invalid_argument(Concat("the hero has no line ", name, " in chapter ", chapter));
    return lines.front();
}

// ---- calls ----

static Calling HowCallsAre(int chapter) {
    constexpr int LastGentle = 3, FirstRough = 6;
    if (game::VariablePass::Current()->_storyModePlus || chapter >= FirstRough) return Calling::Rough;
    return chapter <= LastGentle ? Calling::Gentle : Calling::Usual;
}

void AsksFor(game::MainQuestProgress& chapter, std::vector<Goal> calls, std::string_view beyond) {
    constexpr float Breath = 13;  // seconds between two calls: until all is said about the first one
    chapter.Progression = std::move(calls);
    chapter.RequestDelay = Breath;
    chapter.ProgressionDifficulty = CallsThatAre(HowCallsAre(chapter.ChapterIndex));
    chapter.ProgressionIconUnrevealed = Icons::Get("secret");
    chapter.ProgressionIconRevealed = Icons::Get(beyond);
}

// ---- what takes a moment to make ----

Ref<SceneObject> BuiltLater(std::string name, std::function<void(const Ref<SceneObject>&)> build) {
    const Ref<SceneObject> place = NewObject(std::move(name));
    place->SetActive(false);
    const auto furnisher = place->Add<Furnisher>();
    furnisher->Furnish = {furnisher.Raw(), [place, build = std::move(build)] { build(place); }};
    return place;
}

// ---- regions ----

static Ref<game::VyrnInsideCheck> MakeRegion(Vec3 middle) {
    const Ref<SceneObject> region = NewObject("where he has to go");
    region->SetActive(false);
    region->SetPosition(middle);
    PutOnMap(region, "flag");
    const auto marker = region->Add<game::ScreenMarker>();
    marker->Target = region;
    marker->Settings = MarkerWith("flag");
    const auto check = region->Add<game::VyrnInsideCheck>();
    check->PursuitPrevention = true;  // no film begins with a helicopter behind him
    return check;
}

Ref<game::VyrnInsideCheck> Region(Vec3 middle, float radius) {
    const Ref<game::VyrnInsideCheck> region = MakeRegion(middle);
    region->SetRadius(radius);
    return region;
}

Ref<game::VyrnInsideCheck> Region(std::string_view spot, float radius) { return Region(SpotCalled(spot).Feet, radius); }

namespace {

/// "Fly lower!" wouldn't tell who flies up there what holds him back.
class BlamesThePolice : public Component {
    void OnFrame() override {
        if (game::VyrnState::InPursuit()) game::WorldManager::SetFlyHeightLimit(true, -1, _why);
    }
    const std::shared_ptr<game::Sentence> _why = Say("toast/escape_first");
};

/// Straight above him, where it begins: the sign there tells how far he still has to rise.
class IsAboveHim : public Component {
public:
    float Height = 0;

private:
    void OnFrame() override {
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        Object()->SetPosition({hero.x, Height, hero.z});
    }
};

}  // namespace

Ref<game::VyrnInsideCheck> RegionAbove(float height) {
    constexpr float Wide = 12000, High = 4000;  // metres
    const Ref<game::VyrnInsideCheck> region = MakeRegion(Up * (height + High / 2));
    region->BoxShape = true;
    region->BoxSize = {Wide, High, Wide};
    region->Object()->Add<BlamesThePolice>();
    const auto edge = NewObject("its lower edge", region->Object())->Add<IsAboveHim>();
    edge->Height = height;
    region->Object()->Get<game::ScreenMarker>()->Target = edge->Object();
    return region;
}

}  // namespace content
