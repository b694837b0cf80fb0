// Wait. She drives a crane at the harbour, and she would rather cross the sea than let him come near.
#include "content/chases/Chases.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "game/quests/SideQuestDifficultyData.h"
#include "game/story/Chapter5Mira.h"

namespace content {
namespace {

using enum game::SideQuestType;

void Furnish(game::Chapter5Mira& chapter) {
    chapter.MiraStartKey = films::MiraStartKey;
    chapter.MiraEndKey = films::MiraEndKey;

    AsksFor(chapter, {{WaterRescue, 1}}, "boat");
    chapter.ProgressionDifficulty->SwimRescue.TargetToSave = {1, 1};  // he is looking for somebody else
    chapter.crimes = Objective(5, "crimes");
    chapter.toWater = Objective(5, "toWater");
    chapter.chaseMira = Objective(5, "chaseMira", "run");
    chapter.beforeMira = HeroLine(5, "beforeMira");
    chapter.miraStart = HeroLine(5, "miraStart");
    chapter.miraEnd = HeroLine(5, "miraEnd");

    chapter.MiraRegion = Region("at harbour", 60);
    chapter.MiraChase = AddBoatChase().Quest;
    chapter.MiraChase->Difficulty = chapter.ProgressionDifficulty;
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
