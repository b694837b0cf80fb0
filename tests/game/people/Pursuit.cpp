/*
 * Checks how crimes add up to a wanted level, how hiding ends the pursuit and what has to be reset
 * for the next game. The city sits on an inactive object, so its heat is advanced only when a test
 * calls HeatTick, mostly through Wait. SetHeatzone places the zone and sets the level, and level 0
 * serves as the reset between rounds.
 */
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

/// A city without streets: the police have to come by themselves.
class Pursued : public Stage {
protected:
    Pursued() {
        Hero = Walker({0, 0, 0})->Object()->Add<VyrnController>()->Object();
        GameManager::Instance()->VyrnController = Hero->Get<VyrnController>();
        const Ref<SceneObject> city = Empty();
        city->SetActive(false);  // nobody is to be spawned
        City = city->Add<CityAliveManager>();
        City->Pursuit.HeatZone = Empty()->Add<ZoneInstance>();
        City->Pursuit.HeatZone->_2DMode = true;
        City->SwatCopterPreset = Empty()->Add<AISpawnerZone>();
        City->SetHeatzone(Vec3(0), 0);
    }
    // Lets the time pass in frames of a tenth of a second and has the city judge it once, at the
    // end. Wait(0) runs no frame at all and is just that one look.
    void Wait(float seconds) {
        for (float t = 0; t < seconds; t += 0.1f) FrameLoop::Run(0.1);
        City->HeatTick(false);
    }
    /// How many crimes it takes until they want him more.
    int Provoke(Vec3 place = Vec3(0)) {
        // Gives up at 21, so that number means the level never changed.
        for (int crimes = 1;; ++crimes) {
            const int before = City->Pursuit.HeatLevel;
            City->TryIncreasingHeat(place);
            if (City->Pursuit.HeatLevel != before || crimes > 20) return crimes;
        }
    }

    Ref<CityAliveManager> City;
    Ref<SceneObject> Hero;
};

TEST_F(Pursued, SomeCrimesAreForgivenFifteenAreNot) {
    int fewest = 99, most = 0;
    for (int i = 0; i < 200; ++i) {
        const int crimes = Provoke();
        fewest = std::min(fewest, crimes);
        most = std::max(most, crimes);
        City->SetHeatzone(Vec3(0), 0);
    }
    EXPECT_EQ(fewest, 6);
    EXPECT_LE(most, 15);
    for (int i = 0; i < 60; ++i) City->TryIncreasingHeat({i % 2 ? 0.f : 401.f, 0, 0});
    EXPECT_EQ(City->Pursuit.HeatLevel, 0) << "far from the last one each crime is the first";
    VyrnState::Instance()->CanBePursuit = false;
    EXPECT_EQ(Provoke(), 21);
}

TEST_F(Pursued, EndsWhenHeHidesLongEnough) {
    City->SetHeatzone({10, 0, 0}, 5);
    EXPECT_EQ(City->Pursuit.HeatLevel, 3);
    City->SetHeatzone({20, 0, 0}, 1);
    City->SetHeatzone({30, 0, 0}, -1);
    EXPECT_EQ(City->Pursuit.HeatLevel, 1) << "the zone only moves";
    Wait(0);
    EXPECT_EQ(City->Pursuit.HeatZone->Radius, 300);
    // The zone's centre is at x 30 and its radius 300, so 331 is one metre outside and 329 one
    // metre inside. The height of 900 used below doesn't count, because the zone is in 2D mode.
    // That single sight starts the time anew, so a second 29 seconds are not enough either.
    Hero->SetPosition({331, 0, 0});
    Wait(29);
    EXPECT_EQ(City->Pursuit.HeatLevel, 1);
    Hero->SetPosition({329, 900, 0});
    Wait(0);
    Hero->SetPosition({331, 0, 0});
    Wait(29);
    EXPECT_EQ(City->Pursuit.HeatLevel, 1) << "he was seen again";
    Wait(2);
    EXPECT_EQ(City->Pursuit.HeatLevel, 0);
}

TEST_F(Pursued, KeepsTheStoryWaitingUntilItIsOver) {
    const auto region = Empty()->Add<VyrnInsideCheck>();
    region->SetRadius(5);
    region->PursuitPrevention = true;
    City->SetHeatzone(Vec3(0), 1);
    FrameLoop::Run(0.6);
    EXPECT_FALSE(region->IsInside);
    City->SetHeatzone(Vec3(0), 0);
    FrameLoop::Run(0.6);
    EXPECT_TRUE(region->IsInside) << "he need not leave and come again";
}

TEST_F(Pursued, IsOverInTheNextGame) {
    const std::span<const std::shared_ptr<Material>> maps = GlobalAssets::MinimapMaterials.Assets();
    ASSERT_FALSE(maps.empty());
    City->SetHeatzone({10, 0, 0}, 2);
    EXPECT_EQ(maps.front()->GetVector(ShaderIds::_CircleParams).z, 500);
    // One crime goes on the count first, since a rate of 0 at the end would otherwise prove
    // nothing. The map materials are shared assets and outlive the city destroyed next, so the new
    // city has to clear them itself.
    City->TryIncreasingHeat(Vec3(0));
    DestroyNow(City->Object());

    GameManager::Instance()->MainCamera = Empty()->Add<Camera>();
    City = Empty()->Add<CityAliveManager>();
    City->Pursuit.HeatZone = Empty()->Add<ZoneInstance>();
    FrameLoop::Run(0.01);
    for (const std::shared_ptr<Material>& map : maps) EXPECT_EQ(map->GetVector(ShaderIds::_CircleParams).z, 0);
    EXPECT_EQ(NPCBehaviourLimits::CRIME_RATE, 0);
}

}  // namespace
}  // namespace game
