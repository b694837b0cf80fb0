// Up. What did he bring along? Somebody who makes himself big, and is hollow.
#include "content/Offered.h"
#include "content/incidents/Incidents.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/OlmInDanger.h"
#include "content/story/chapter3/statue/Fight.h"
#include "content/story/chapter3/statue/Statue.h"
#include "game/enemies/InfantBoss.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/story/Chapter3Skelly.h"
#include "game/story/SwimNPCQuest.h"

namespace content {
namespace {

using enum game::SideQuestType;

// Fills in what the chapter's game code needs: films, side quests, objectives, lines, and the
// places of the fight and the rescue. It is reached through the pointer in `Added` below.
void Furnish(game::Chapter3Skelly& chapter) {
    chapter.SkellyStartKey = films::SkellyStartKey;
    chapter.SkellyDefeatedKey = films::SkellyDefeatedKey;
    chapter.SkellyTalkEndKey = films::SkellyTalkEndKey;

    AsksFor(chapter, {{StuckBetween, 1}, {WaterRescue, 1}}, "help");
    chapter.crimes = Objective(3, "crimes");
    chapter.toStatue = Objective(3, "toStatue");
    chapter.defeatInfant = Objective(3, "defeatInfant");
    chapter.retriveDr = Objective(3, "retriveDr", "swim");
    chapter.beforeSkel = HeroLine(3, "beforeSkel");
    chapter.startSkel = HeroLine(3, "startSkel");
    chapter.endSkel = HeroLine(3, "endSkel");
    chapter.afterSkelTalkEnd = HeroLine(3, "afterSkelTalkEnd");

    // Has to come before the next line, which puts things at this region's own object.
    chapter.SkellyRegion = Region("at statue", 160);
    statue::PutBeforeHer(chapter.SkellyRegion->Object());
    // Gives back the whole fight and the foe in it; the chapter needs both, one as parent and one
    // as boss.
    const Fight<game::InfantBoss> fight = PutStatueFight();
    chapter.SkellyParent = fight.All;
    chapter.SkellyBoss = fight.Foe;
    chapter.SkellyBoss->DiesFor = 1.2f;  // it still stands: how it falls is told by the film
    // These two names must match the category "statue" and its part "time", which are registered
    // at the end.
    chapter.TimeBar = {"statue", "time", 0};
    chapter.DoctorRescue = OlmSwims(statue::Foam);
}
const Chapter Added{&Furnish};

std::vector<game::PrefabHolder::Container> MakeParts() { return {{"time", {MakeIncidentBar({.Stages = {"statue"}})}}}; }
const Category<game::PrefabHolder> Parts{"statue", MakeParts};

}  // namespace
}  // namespace content
