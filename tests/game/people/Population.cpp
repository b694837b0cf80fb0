/*
 * Drives an AISpawner by hand and checks whom it creates, keeps, removes and names as nearest. The
 * spawner makes and removes its people through two callbacks into a small town component, which
 * notes who was removed. Limits and paths are set first, then Begin initializes the spawner, and
 * each Tick gives it a centre to judge distances from. The last test leaves the spawner out and
 * asks zones which preset belongs at a place.
 */
#include "game/city/grid/TavroChunkLOD.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/population/AISpawner.h"
#include "game/population/AISpawnerZone.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

class Population : public Stage {
protected:
    struct Town : Component {
        AISpawner Spawner;
        std::vector<Ref<SceneObject>> Gone;

        Ref<SceneObject> Make(Vec3 position, Vec3 direction, Ref<TavroWaypoint>) {
            const Ref<SceneObject> one = NewObject("one");
            one->SetPose({position, LookRotation(direction)});
            return one;
        }
        void Remove(Ref<SceneObject> one) {
            Gone.push_back(one);
            Destroy(one);
        }
    };

    Population() {
        Spawner.LODProfile = std::make_shared<LODProfile>();
        Spawner.AreaMask = 0;
        Spawner.OnSpawned = {Home, &Town::Make};
        Spawner.OnDestroyInstance = {Home, &Town::Remove};
    }
    void Begin() { Spawner.Initialize(Home->Object(), nullptr, &SingleChunk::PedestrianPaths); }
    Ref<SceneObject> Put(Vec3 place) {
        const Ref<SceneObject> one = Empty(place);
        Spawner.AddManualSpawned(one, false, false);
        return one;
    }
    void Tick(Vec3 center = Vec3(0)) { Spawner.Tick(center, Forward, 0.1f); }

    Ref<Town> Home = NewObject("town")->Add<Town>();
    // Refers into the component held by Home, so Home has to be declared first: members are
    // initialised in the order of their declaration.
    AISpawner& Spawner = Home->Spawner;
};

TEST_F(Population, KeepsWhoIsNearAndKnowsWhoIsNearest) {
    Spawner.FilterNearestListCount = 2;
    Begin();
    const auto beside = Put({5, 0, 1}), ahead = Put({1, 0, 20}), behind = Put({0, 0, -3}), far = Put({101, 0, 0}),
               fallen = Put({0, -100.5f, 0}), kept = Put({300, 0, 0});
    // The first call exempts him, the second finds him exempt already and says false. That is why
    // he survives the next Tick at 300 metres with a limit of 100.
    EXPECT_TRUE(Spawner.SkipAutoDestroy(kept));
    EXPECT_FALSE(Spawner.SkipAutoDestroy(kept));
    Spawner.LODProfile->MaxDistance = 100;
    Tick();
    EXPECT_EQ(Home->Gone, (std::vector{fallen, far}));
    EXPECT_EQ(Spawner.GetNearestSpawn(), behind);
    // Nearest to the line of sight, not to the centre: ahead is 20 metres off but only about 3
    // degrees from Forward, while beside, 5 metres off, is almost 79 degrees away.
    EXPECT_EQ(Spawner.GetNearestCenterSpawn(), ahead);
    ASSERT_EQ(Spawner.CurrentFilterNearestListCount, 2);
    EXPECT_EQ(Spawner.NearestTransformList, (std::vector{behind, beside}));

    DestroyNow(behind);  // also between two cleanups nobody else takes his place
    EXPECT_FALSE(Spawner.GetNearestSpawn());
    Tick();
    EXPECT_EQ(Spawner.GetNearestSpawn(), beside);
    EXPECT_EQ(Spawner.SpawnedCount(), 3);
}

TEST_F(Population, FillsThePathsAroundItsCentre) {
    const Ref<SceneObject> city = NewObject("city");
    const auto grid = city->Add<TavroChunksGlobal>();
    grid->Camera = Empty();
    const auto path = NewObject("path")->Add<TavroWaypoint>();
    path->worldSpacePoints = true;
    for (int i = 0; i < 15; ++i) path->Waypoints.push_back({0, 0, float(i) * 10});
    path->FindChunks();
    grid->GetOrCreateChunk({0, 0})->PedestrianPaths.Add(path, {0, 0});
    Spawner.MaxSpawn = 6;
    Spawner.UseCheckCollision = false;
    Spawner.CheckOtherSpawnOverlap = true;
    Begin();
    const auto live = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Tick();
            Steps(1);
        }
    };
    const Ref<SceneObject> ban = Empty();
    ban->SetActive(false);
    const auto zone = ban->Add<AIRuntimeRadius>();
    zone->Global = true;
    Spawner.RegisterExclusion(zone);
    live(30);
    EXPECT_EQ(Spawner.SpawnedCount(), 0);
    Spawner.UnRegisterExclusion(zone);
    // MaxSpawn would allow six, but only four points lie in the permitted ring, and the overlap
    // check lets no second person stand on a taken one. So the count stops at 4 however long it
    // runs.
    live(200);
    EXPECT_EQ(Spawner.SpawnedCount(), 4) << "60, 70, 80, 90: nearer than 50 m or at 100 m there is nobody";
    for (const Ref<SceneObject>& one : Spawner.SpawnedNPCs()) ExpectNear(one->Forward(), Forward);
    EXPECT_EQ(Spawner.RemoveSpawnsInsideRadius(zone), 4);
}

TEST_F(Population, SendsThemAlongTheirPathAlsoWhereItLeavesTheChunk) {
    const auto grid = NewObject("city")->Add<TavroChunksGlobal>();
    grid->Camera = Empty();
    const auto path = NewObject("path")->Add<TavroWaypoint>();
    path->worldSpacePoints = true;
    for (int i = 0; i < 8; ++i) path->Waypoints.push_back({0, 0, 20 + float(i) * 60});
    path->FindChunks();
    grid->GetOrCreateChunk({0, 0})->PedestrianPaths.Add(path, {0, 0});
    Spawner.UseCheckCollision = false;
    Spawner.CheckOtherSpawnOverlap = true;
    Begin();
    for (int i = 0; i < 200; ++i) {
        // The centre lies 60 metres beside the path, which puts the points at z 20, 80 and 140
        // about 81, 60 and 88 metres away, within the ring where people may appear. The last point
        // in the chunk has its successor outside it and must still give the direction.
        Tick({60, 0, 75});
        Steps(1);
    }
    EXPECT_EQ(Spawner.SpawnedCount(), int(path->RelatedChunkPoints[0].points.size()));
    for (const Ref<SceneObject>& one : Spawner.SpawnedNPCs()) ExpectNear(one->Forward(), Forward);
}

TEST_F(Population, ZonesSayWhoBelongsWhere) {
    const Ref<SceneObject> root = Empty(), harbour = Empty({10, 0, 0}, root);
    root->SetActive(false);
    const Ref<SceneObject> clerk = Empty(), sailor = Empty();
    const auto all = root->Add<AISpawnerZone>(), some = harbour->Add<AISpawnerZone>();
    all->Presets = {clerk, sailor};
    all->PresetIndices = {0, 7};
    some->PresetIndices = {1};
    root->SetActive(true);
    int index = 5;
    // The harbour's zone has no presets of its own: its index 1 is looked up in the list of the
    // zone above it, which gives the sailor. Half a metre from its centre it decides; a metre away
    // the outer zone does. Of that one's indices 7 is beyond the list, which leaves the clerk.
    EXPECT_EQ(all->GetPreset({10.5f, 0, 0}, index), sailor);
    EXPECT_EQ(index, 1);
    EXPECT_EQ(all->GetPreset({11, 0, 0}), clerk);
    EXPECT_TRUE(some->Contains(sailor));
    EXPECT_FALSE(all->Contains(sailor));
}

}  // namespace
}  // namespace game
