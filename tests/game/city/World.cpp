/*
 * Tries the rules that hold for the whole city on a physics stage: the ceiling for the hero's
 * flight, the water that slows falling bodies and the switch that hides the street meshes. The
 * ceiling is set through static calls, but the hero it presses down is registered with GameManager
 * first. Results are read only after enough steps have run.
 */
#include "game/city/WaterManager.h"
#include "game/city/WorldManager.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

using CityWorld = Stage;

TEST_F(CityWorld, TheCeilingHoldsTheHeroDown) {
    const Ref<VyrnController> hero = Walker({0, 530, 0})->Object()->Add<VyrnController>();
    GameManager::Instance()->VyrnController = hero;
    const auto world = NewObject("world")->Add<WorldManager>();
    Steps(2);
    EXPECT_GT(hero->Object()->Position().y, 520);
    WorldManager::SetFlyHeightLimit(true);
    Steps(2);
    EXPECT_LE(hero->Object()->Position().y, 500.01f);

    WorldManager::SetFlyHeightLimit(true, 300);
    Steps(2);
    EXPECT_GT(hero->Object()->Position().y, 470) << "he must see where he goes";
    // A lower ceiling sinks in gradually: of the 200 m he loses less than 30 in the first two
    // steps and the rest within thirty more.
    Steps(30);
    EXPECT_LE(hero->Object()->Position().y, 300.01f);
    WorldManager::SetFlyHeightLimit(false, 300);
    EXPECT_FALSE(WorldManager::FlyHeightLimitActive());
    // The 300 went with the calls; the manager's own limit still reads 500.
    EXPECT_EQ(world->FlyHeightLimit, 500);
}

TEST_F(CityWorld, WaterSlowsWhatFallsIntoIt) {
    const Ref<SceneObject> sea = Empty({0, -3, 0});
    const auto volume = sea->Add<BoxCollider>();
    // The middle is 20 below the object and the box 40 high, so its top lies at the object's own
    // height, -3.
    volume->SetCenter({0, -20, 0});
    volume->SetSize({200, 40, 200});
    volume->SetTrigger(true);
    const auto water = sea->Add<WaterManager>();
    water->WarmUpTime = 0.1f;
    Steps(10);
    EXPECT_EQ(WaterManager::WATER_LEVEL, -3);

    // Damping goes by tag: 5 without one, 2 for big splashes, and boats keep 0.
    const struct {
        Name Tag;
        float Damping;
    } things[] = {{{}, 5}, {GameConstants::BIGSPLASH_TAG, 2}, {GameConstants::BOAT_TAG, 0}};
    std::vector<Ref<RigidBody>> crates;
    for (const auto& thing : things) {
        crates.push_back(Crate({10 * float(crates.size()), 1, 0}));
        crates.back()->Object()->SetTag(thing.Tag);
    }
    Steps(80);
    for (size_t i = 0; i < std::size(things); ++i) EXPECT_EQ(crates[i]->Damping, things[i].Damping) << i;
}

TEST_F(CityWorld, HidesWithItsMeshes) {
    const auto world = NewObject("world")->Add<WorldManager>();
    const auto mesh = NewObject("street")->Add<MeshRenderer>();
    // The list may hold empty entries, which must be passed over.
    world->CityMeshs = {mesh, nullptr};
    world->SetCullCity(true);
    EXPECT_FALSE(mesh->IsEnabled());
    world->SetCullCity(false);
    EXPECT_TRUE(mesh->IsEnabled());
}

}  // namespace
}  // namespace game
