#pragma once
// What chapters of the story are made of. Their rules stand in `game/story`; each has a folder here with its places,
// its words and its films, and adds itself:
//
//     void Furnish(game::Chapter4Nullem& chapter) {
//         chapter.toMoai = Objective(4, "toMoai");
//         chapter.NullemRegion = Region("at heads", 60);
//     }
//     const Chapter Added{&Furnish};
//
// It is furnished when its turn comes, behind a black screen or in the pause after the one before it.
#include "engine/scene/SceneObject.h"
#include "game/story/MainQuestProgress.h"

#include <string_view>

namespace game {
class GameLoadManager;
class QuestInstructionData;
class SubtitleData;
class VyrnInsideCheck;
}  // namespace game

namespace content {

using engine::Ref, engine::SceneObject, engine::Vec3;

class Chapter {
public:
    template <class Rules>
    explicit Chapter(void (*furnish)(Rules&)) {
        Add([furnish](SceneObject& object) {
            Rules* const rules = object.Add<Rules>().Raw();
            return engine::Delegate<void()>(rules, [furnish, rules] { furnish(*rules); });
        });
    }

private:
    /// Puts the rules on an object, and tells what furnishes them.
    using Maker = std::function<engine::Delegate<void()>(SceneObject&)>;
    static void Add(Maker make);
};
void AddStory(game::GameLoadManager& session);  ///< All chapters, into the scene that is played.
int StorySlot();                                ///< Where it is kept: scripts never touch the player's own.
void ForgetScripts();                           ///< What begins in the menu is his.

// ---- their words: "objective/4/toMoai" and "objective/4/toMoai/text", "subtitle/story/4/beforeNullem" ----
// What can be lost may have words for that, too: "objective/2/catchDr/lost".

std::shared_ptr<game::QuestInstructionData> Objective(int chapter, std::string_view name,
                                                      std::string_view icon = "flag");
std::shared_ptr<game::SubtitleData> HeroLine(int chapter, std::string_view name);

// ---- the calls that he answers before it goes on ----

using Goal = game::MainQuestProgress::ProgressionGoal;
/// Gentle in the first chapters, rough in the last ones. `beyond` is the icon of what waits behind them: it shows when
/// all are answered.
void AsksFor(game::MainQuestProgress& chapter, std::vector<Goal> calls, std::string_view beyond);

// ---- what takes a moment to make ----

/// Stands there switched off, and is built when it first goes on: `build` gets it. For what would stop the game for a
/// moment; films begin in black.
Ref<SceneObject> BuiltLater(std::string name, std::function<void(const Ref<SceneObject>&)> build);

// ---- where he has to go ----
// Shown on the map and at the edge of the picture, from the moment on in which the chapter asks for it.

Ref<game::VyrnInsideCheck> Region(Vec3 middle, float radius);
Ref<game::VyrnInsideCheck> Region(std::string_view spot, float radius);
/// Everything above that height.
Ref<game::VyrnInsideCheck> RegionAbove(float height);

}  // namespace content
