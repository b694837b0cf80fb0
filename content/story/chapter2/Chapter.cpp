// Vanilla. Where was he? In the sky, and not alone.
#include "content/chases/Chases.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/OlmInDanger.h"
#include "content/story/chapter2/Climb.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/story/Chapter2Space.h"
#include "game/story/FallingNPCQuest.h"

namespace content {
namespace {

using enum game::SideQuestType;

// Fills in the second chapter's data: Furnish has Tell set the film keys, objectives and spoken
// lines, then adds the side quests, the regions, the climb, two helicopter chases and the doctor's
// fall. All of it lands in the one Chapter2Space that is passed in, and Added at the end hands
// Furnish over by address.
void Tell(game::Chapter2Space& chapter) {
    chapter.ToSpaceKey = films::ToSpaceKey;
    chapter.BeachKey = films::BeachKey;
    chapter.HeliMidKey = films::HeliMidKey;
    chapter.HeliEndKey = films::HeliEndKey;

    chapter.toSpace = Objective(2, "toSpace");
    chapter.crimes = Objective(2, "crimes");
    chapter.toBeach = Objective(2, "toBeach");
    chapter.toAirport = Objective(2, "toAirport");
    chapter.chaseHelicopter = Objective(2, "chaseHelicopter", "run");
    chapter.chaseHelicopter2 = Objective(2, "chaseHelicopter2", "run");
    chapter.catchDr = Objective(2, "catchDr", "person");
    chapter.AfterSpace = HeroLine(2, "AfterSpace");
    chapter.Chill = HeroLine(2, "Chill");
    chapter.AfterBeach = HeroLine(2, "AfterBeach");
    chapter.HeliChase = HeroLine(2, "HeliChase");
    chapter.AfterHeliChase = HeroLine(2, "AfterHeliChase");
}

void Furnish(game::Chapter2Space& chapter) {
    constexpr float AboveClouds = 1000;  // metres: the film takes him the rest of the way
    Tell(chapter);
    AsksFor(chapter, {{Crime, 1}, {BuildingFire, 1}}, "cone");
    chapter.SpaceRegion = RegionAbove(AboveClouds);
    // Hung under the chapter's own object. The climb removes itself once CurrentStep is no longer
    // 0 and he is below 270 metres.
    vanilla::PutClimb(chapter.Object());
    chapter.BeachRegion = Region("on promenade", 45);
    chapter.AirportRegion = Region("at airport", 90);
    chapter.AirportRegion->Object()->SetRotation(engine::FromEuler(0, -110, 0));  // the doctor leaves that way
    chapter.HeliChase1 = AddHelicopterChase().Quest;
    chapter.HeliChase2 = AddSecondHelicopter(chapter.Helicopter2).Quest;
    // Both chase fields must be set before this loop, since the list takes them as they stand
    // here. The difficulty is copied too: a later change to ProgressionDifficulty doesn't reach
    // the chases.
    for (const auto& chase : {chapter.HeliChase1, chapter.HeliChase2})
        chase->Difficulty = chapter.ProgressionDifficulty;
    chapter.DoctorFall = OlmFalls();
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
