// Seven O'Clock. What a child's fear has held in the sky comes down.
#include "content/city/Spots.h"
#include "content/foes/Fights.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/chapter6/Descent.h"
#include "game/enemies/LarvaBunch.h"
#include "game/story/Chapter6AlienInvasion.h"

namespace content {
namespace {

using enum game::SideQuestType;

void Furnish(game::Chapter6AlienInvasion& chapter) {
    // The same height as Top in Descent.cpp, where the brood has come as near as it gets. Whoever
    // changes one should change the other, or he enters space before or after that.
    constexpr float AboveClouds = 950;  // metres
    chapter.AlienInvStartKey = films::AlienInvStartKey;
    chapter.AlienSpaceStartKey = films::AlienSpaceStartKey;
    chapter.AlienSpaceEndKey = films::AlienSpaceEndKey;

    AsksFor(chapter, {{Meteor, 1}, {BuildingFire, 1}}, "clock");
    chapter.crimes = Objective(6, "crimes");
    chapter.toPeace = Objective(6, "toPeace");
    chapter.toSpace = Objective(6, "toSpace");
    chapter.alienInvasion = Objective(6, "alienInvasion");
    chapter.starbridgeHide = HeroLine(6, "starbridgeHide");
    chapter.beforeAlien = HeroLine(6, "beforeAlien");
    chapter.afterAlien = HeroLine(6, "afterAlien");
    chapter.afterAlienBoss = HeroLine(6, "afterAlienBoss");

    chapter.InvasionRegion = Region("at sundial", 45);
    chapter.SpaceRegion = RegionAbove(AboveClouds);
    // The same spot as brood::Midst, so the film and the fight that uses this position happen in
    // one place.
    const Vec3 midst = SpotCalled("in space").Feet;
    chapter.PlayerPosition = engine::NewObject("in their midst", chapter.Object());
    chapter.PlayerPosition->SetPosition(midst);
    chapter.SwarmBoss = PutLarvae(midst).Foe;
    // Comes switched off, and nothing here switches it on: until the chapter does, no larva falls.
    chapter.Descent = brood::PutDescent(chapter.Object());
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
