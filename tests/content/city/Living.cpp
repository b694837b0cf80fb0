// Three by three chunks of the city, as the game plays in them.
#include "content/city/Buildings.h"
#include "content/city/CityScene.h"
#include "content/effects/GroundCrack.h"
#include "content/props/Furnishings.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/traffic/RailwayManager.h"
#include "tests/Allocations.h"
#include "tests/Cost.h"
#include "tests/engine/physics/Stage.h"

#include <algorithm>
#include <thread>

namespace content {
namespace {

using namespace engine;
using game::ChunkLODLevel, game::SingleBuilding, game::SingleChunk, game::StaticRendererType, game::TavroChunksGlobal;

// Each test gets a fresh city of three by three chunks and a main camera in the middle of the
// first one. Tests move the world on through LookFrom and then count in what form the buildings
// are there: active objects (CountOn), instances in dynamic batches (BatchCount) or plain boxes
// (BoxCount).
class LivingCity : public Stage {
protected:
    LivingCity() {
        Eye = NewObject("camera")->Add<Camera>();
        Eye->IsMain = true;
        Eye->Aspect = 1.6f;
        AddCityKeepers();
        AddToCity(CityPlan::Of({0, 0}, {3, 3}));
        LookFrom({75, 2, 75}, Forward);
    }

    // Places the camera before the frame runs, so that the chunks choose their level from the new
    // place in that same frame. The counts read afterwards belong to this view.
    void LookFrom(Vec3 place, Vec3 forward) {
        Eye->Object()->SetPose({place, LookRotation(forward)});
        FrameLoop::Run(0.02);
        game::GPURendererManager::ForceRender();  // once in a frame
    }
    static SingleChunk& ChunkAt(int x, int z) { return *TavroChunksGlobal::GetChunkAt(Int2(x, z)); }
    // Counts active objects only. BuildingsData keeps its full length while a chunk is far, so a
    // chunk with houses can still give 0 here.
    static int CountOn(const SingleChunk& chunk) {
        return int(std::ranges::count_if(chunk.BuildingsData, [](const auto& b) { return b->Object()->IsActive(); }));
    }
    static int BoxCount() { return game::CityRenderers::Instance()->BuildingRenderer->BoxCount(); }
    static int BatchCount() {
        int count = 0;
        for (const auto& batch : game::GPURendererManager::Instance()->DynamicBatches()) count += batch->Count();
        return count;
    }

    Ref<Camera> Eye;
};

TEST_F(LivingCity, EachBuildingIsThereInOneForm) {
    int all = 0;
    for (const auto& chunk : TavroChunksGlobal::Instance()->AllChunks()) all += int(chunk->BuildingsData.size());
    ASSERT_GT(all, 40);
    // From the middle of the first chunk, also at the world's origin; from far above; from out at sea.
    const Vec3 places[] = {{75, 2, 75}, {0, 2, 0}, {225, 900, 225}, {225, 2, -700}};
    // The three forms must add up to the whole from each place. A house shown in two forms makes
    // the sum too large, one that is lost between two forms makes it too small.
    for (const Vec3& place : places) {
        // The tenth in 225.1 matters for the place high above: there the direction is (0, -900,
        // 0.1). With 225 it would point straight down, along the up axis, and leave the turn about
        // it undefined.
        LookFrom(place, Normalised(Vec3(225, 0, 225.1f) - place));
        int real = 0;
        for (const auto& chunk : TavroChunksGlobal::Instance()->AllChunks()) real += CountOn(*chunk);
        EXPECT_EQ(real + BatchCount() + BoxCount(), all) << "seen from " << place.x << ' ' << place.y << ' ' << place.z;
    }
    // Back from the sea, the first chunk has to regain its highest level and its real objects, not
    // just keep what it began with.
    LookFrom({75, 2, 75}, Forward);
    EXPECT_EQ(ChunkAt(0, 0).CurrentLOD, ChunkLODLevel::High);
    EXPECT_GT(CountOn(ChunkAt(0, 0)), 0);
}

TEST_F(LivingCity, ACollapsedBuildingStaysAwayUntilAllIsWhole) {
    SingleChunk& chunk = ChunkAt(0, 0);
    const Ref<SceneObject> building = chunk.BuildingsData.front()->Object();
    const size_t all = chunk.BuildingsData.size();
    // An object that is no building of the city is refused with false, and nothing is put away for
    // it.
    EXPECT_FALSE(TavroChunksGlobal::CullBuilding(NewObject("something else")));
    EXPECT_TRUE(TavroChunksGlobal::CullBuilding(building));
    EXPECT_FALSE(building->IsActive());
    LookFrom({225, 2, -700}, Forward);
    // From out at sea no house should be a real object, so boxes and batches alone make up the
    // plan, less the one that collapsed. A far form left standing for it would make the two sides
    // equal without the -1.
    EXPECT_EQ(BoxCount() + BatchCount(), int(CityPlan::Of({0, 0}, {3, 3}).Buildings.size()) - 1);
    // Coming near switches the chunk's objects on again. The collapsed one must not be switched on
    // with them.
    LookFrom({75, 2, 75}, Forward);
    EXPECT_EQ(CountOn(chunk), int(all) - 1);
    // The count follows with no frame between, so the reset itself has to bring the building back
    // while its chunk is near.
    TavroChunksGlobal::ResetAllCull();
    EXPECT_EQ(CountOn(chunk), int(all));
}

TEST_F(LivingCity, FarBuildingsHoldWhatFliesAtThem) {
    LookFrom({225, 2, -250}, Forward);
    const SingleChunk& chunk = ChunkAt(1, 0);
    ASSERT_EQ(CountOn(chunk), 0);
    // Casts a ray from 1 before the front face, 4 above the lowest point, straight into the house.
    // With low.z = -10 it runs from -11 to -6 in the house's own space. The house is woken along
    // the same ray first, and only the building layer counts, so a prop in the way cannot pass for
    // a wall.
    const auto isSolid = [](const SingleBuilding& house, bool wakes) {
        constexpr float Before = 1, Reach = 5;
        const Vec3 low = house.localBounds.Min(), way = house.Object()->Forward();
        const Vec3 from = house.Object()->ToWorld({0, low.y + 4, low.z - Before});
        if (wakes) TavroChunksGlobal::WakeBuildingAhead(from, way, Reach);
        return bool(Physics::CastRay(from, way, Reach, 1u << game::Layers::Building));
    };
    const SingleBuilding &first = *chunk.BuildingsData[0], &second = *chunk.BuildingsData[1];
    // The order of these four is the test: the first house is not solid until woken, and waking
    // the second puts the first back to sleep. So one house is left active in the chunk at the
    // end.
    EXPECT_FALSE(isSolid(first, false));
    EXPECT_TRUE(isSolid(first, true));
    EXPECT_TRUE(isSolid(second, true));
    EXPECT_FALSE(isSolid(first, false));
    EXPECT_EQ(CountOn(chunk), 1);
}

TEST_F(LivingCity, PropsVanishOneByOneAndComeBack) {
    game::StaticRendererEntity& trees = ChunkAt(0, 0).GetEntity(StaticRendererType::Tree);
    const Ref<game::StaticGenericRenderer> renderer =
        game::CityRenderers::Instance()->GetStaticRenderer(StaticRendererType::Tree);
    const size_t before = renderer->Instances().size();
    // The fourth column of an instance's matrix is its position, which is also the key by which a
    // prop is taken away.
    const Vec3 place(trees.points.front()[3]);
    // A hundredth to the side is already another place. Callers must pass the position of the
    // instance itself, not a point near it.
    EXPECT_FALSE(game::ChunkCollector::Cull_StaticRendererEntity(place + Vec3(0.01f, 0, 0), StaticRendererType::Tree));
    EXPECT_TRUE(game::ChunkCollector::Cull_StaticRendererEntity(place, StaticRendererType::Tree));
    // The tree is gone by now, so a second call finds nothing and must not take away a neighbour.
    // The count below is therefore one less, not two.
    EXPECT_FALSE(game::ChunkCollector::Cull_StaticRendererEntity(place, StaticRendererType::Tree));
    EXPECT_EQ(renderer->Instances().size(), before - 1);
    TavroChunksGlobal::ResetAllCull();
    EXPECT_EQ(renderer->Instances().size(), before);
}

TEST_F(LivingCity, FurnitureBreaksUnderBlowsAndTowersAndComesBack) {
    const Ref<SceneObject> hero = NewObject("hero");
    hero->SetTag(game::GameConstants::PLAYER_TAG);
    const Furnishings& furniture = *Furnishings::Instance();
    std::vector<Vec3> planters;
    for (const CityPlan::Furnishing& thing : CityPlan::Of({0, 0}, {3, 3}).Furniture)
        if (thing.Kind == Furniture::Planter) planters.push_back(thing.Place);
    // One planter is for the blow and one for the falling tower. They come from the two ends of
    // the list, which needs at least two planters: with one, the blow would already have removed
    // what is to be buried.
    const Vec3 struck = planters.front(), buried = planters.back();
    hero->SetPosition(struck - Forward * 3.f);
    LookFrom(struck + Vec3(0, 1, -8), Forward);
    // The ray starts 3 before the planter and is 3 long, so it ends above the planter's middle.
    // What it meets is the near side, and nothing behind can be hit once the planter is gone.
    const Vec3 from = struck + Vec3(0, 0.4f, -3);
    const Hit hit = Physics::CastRay(from, Forward, 3);
    // Stops the test here on a miss, because the next line goes through the object that was hit.
    ASSERT_TRUE(hit);
    hit.Object->Get<game::PropDestruction>()->DestroyPropInstant(hit.Point);
    EXPECT_FALSE(furniture.Stands(struck));
    EXPECT_FALSE(Physics::CastRay(from, Forward, 3)) << "nothing invisible stays in the way";
    game::BuildingDestructionSystem::OnStreetBuried(buried, 1);
    // What a tower buries is looked at only after a frame has run, while the blow above counts at
    // once.
    FrameLoop::Run(0.02);
    EXPECT_FALSE(furniture.Stands(buried));
    game::WorldManager::ResetWorld();
    EXPECT_TRUE(furniture.Stands(struck) && furniture.Stands(buried));
    // The burial is reported but no frame runs before the reset. If the reset left it waiting, the
    // frame after would bury a planter in a world just made whole.
    game::BuildingDestructionSystem::OnStreetBuried(buried, 1);
    game::WorldManager::ResetWorld();
    FrameLoop::Run(0.1);
    EXPECT_TRUE(furniture.Stands(buried)) << "what fell before the world was made whole buries nothing after";
}

TEST_F(LivingCity, ARailwayHearsWhichOfItsTracksBreaks) {
    const auto railway = NewObject("railway")->Add<game::RailwayManager>();
    // The points are set before the railway sees its first frame. Their order matters: the place
    // Right has index 2, and Forward has index 1.
    railway->waypoints = {{Vec3(0), Vec3(0), true}, {Forward, Forward}, {Right, Right}};  // no train starts there
    FrameLoop::Run(0.02);
    const auto tracks = game::CityRenderers::Instance()->GetStaticRenderer(StaticRendererType::TrainTrack);
    // The end of a track is told with its place only. The railway has to find the waypoint there,
    // so 2 is destroyed and 1, just as far from the origin, is not.
    tracks->colliderPrefab->Get<game::PropDestruction>()->TellOfEnd(Right, NoRotation);
    EXPECT_TRUE(railway->IsDestroyed(2));
    EXPECT_FALSE(railway->IsDestroyed(1));
}

TEST_F(LivingCity, PennantsFallWithTheirLamp) {
    const Ref<SceneObject> hero = NewObject("hero");
    hero->SetTag(game::GameConstants::PLAYER_TAG);
    // The pennants are added by their middle, 9 to the side of the lamp. Destroying the lamp
    // therefore has to reach a thing whose own place is well away from the blow.
    const Vec3 lamp(ChunkAt(0, 0).GetEntity(StaticRendererType::Pole).points.front()[3]), middle = lamp + Right * 9.f;
    Furnishings::Instance()->Add(Furniture::Pennants, {middle, NoRotation});
    hero->SetPosition(lamp - Forward * 2.f);
    LookFrom(lamp + Vec3(0, 1, -6), Forward);
    const Hit hit = Physics::CastRay(lamp + Vec3(0, 1, -2), Forward, 3);
    ASSERT_TRUE(hit);
    hit.Object->Get<game::PropDestruction>()->DestroyPropInstant(hit.Point);
    EXPECT_FALSE(Furnishings::Instance()->Stands(middle));
}

/// Shop windows lie behind what is solid, between pillars.
TEST_F(LivingCity, DentsLieInTheWallThatOneSees) {
    const auto& houses = ChunkAt(0, 0).BuildingsData;
    // Takes the first house that is active and whose design is not of the gardens. The name of the
    // object leads to its design, so renaming a building's object would break this search.
    const auto shops = std::ranges::find_if(houses, [](const Ref<SingleBuilding>& house) {
        const int design = FindDesign(house->Object()->Name);
        return house->Object()->IsActive() && BuildingDesigns()[size_t(design)].District != District::Gardens;
    });
    ASSERT_NE(shops, houses.end());
    const SceneObject& house = *(*shops)->Object();
    const Ref<SceneObject> dent = MakeGroundCrack(GroundKind::Street);
    // Tells how far behind the front plane the crack came to lie. The vector out points away from
    // the house, so a crack at place - out * 0.7 gives 0.7, and one on the plane gives 0.
    const auto depthAt = [&](float fromCorner) {
        const Vec3 low = (*shops)->localBounds.Min(), out = -house.Forward();
        const Vec3 place = house.ToWorld({low.x + fromCorner, 1.2f, low.z});
        // The quarter turn about Right takes the crack's up axis to forward, which LookRotation
        // points out of the wall. So a crack made to lie on a street lies flat against the front.
        const Ref<SceneObject> made = Instantiate(dent, {place, LookRotation(out) * AngleAxis(90, Right)});
        return glm::dot(place - made->Children().front()->Position(), out);
    };
    constexpr float Hand = 0.1f;
    // Near the corner the ray of sight meets a pillar in the front plane. At 4 from the corner the
    // solid part lies 0.7 further in, behind the window.
    EXPECT_NEAR(depthAt(0.45f), 0, Hand);
    EXPECT_NEAR(depthAt(4), 0.7f, Hand);
}

TEST_F(LivingCity, TheHeroFindsSomethingToTouch) {
    const Ref<SceneObject> hero = NewObject("hero");
    hero->SetTag(game::GameConstants::PLAYER_TAG);
    const auto& trees = ChunkAt(0, 0).GetEntity(StaticRendererType::Tree).points;
    // Both ends of the list are tried, with the hero moved to the tree before the frame. The
    // second tree shows that trunks become solid where he has come to, not only where he first
    // stood.
    for (const Mat4* tree : {&trees.front(), &trees.back()}) {
        const Vec3 trunk = Vec3((*tree)[3]) + Up;
        hero->SetPosition(trunk);
        LookFrom(trunk + Vec3(0, 0, -5), Forward);
        EXPECT_FALSE(Physics::IsFree(trunk, 0.1f));
    }
    const Vec3 building = ChunkAt(0, 0).BuildingsData.front()->Object()->Position();
    // The ray starts 300 above the building's position and is 299 long, so it ends 1 above it.
    // Ground at that level cannot be what it hits.
    EXPECT_TRUE(Physics::CastRay(building + Up * 300.f, -Up, 299));
}

/// As long as no chunk changes its level. On a busy machine one may still do so, and a job may have to wait and need a
/// place of its own: the quietest round counts.
TEST_F(LivingCity, AQuietFrameTakesNoMemory) {
    constexpr int Rounds = 10, Few = 3;
    for (int i = 0; i < 200; ++i) FrameLoop::Run(0.05);  // so fast that more jobs wait than ever after
    // Starts one above the limit so that the loop is entered. The loop ends with the first round
    // that stays within Few, so the last count is the one to judge; if all ten are too high, the
    // tenth is reported.
    int least = Few + 1;
    for (int round = 0; round < Rounds && least > Few; ++round) {
        const Allocations taken;
        for (int i = 0; i < 30; ++i) {
            FrameLoop::Run(0.05);
            // The pause gives other threads time to finish jobs between frames, so that they do
            // not pile up and ask for more room.
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        least = taken.Count();
    }
    EXPECT_LE(least, Few);
}

/// Also what a step costs when everything changes.
TEST_F(LivingCity, StepsAreCheap) {
    bool isNear = false;
    ExpectCost("three by three chunks from near to far and back",
               CostOf(
                   10,
                   [&] {
        // The flag turns at each call, so the camera goes by turns to the middle of the city and
        // far out. From the same place twice no chunk would change its level, and the step would
        // cost little.
        isNear = !isNear;
        LookFrom(isNear ? Vec3(225, 2, 225) : Vec3(225, 2, -900), Forward);
                   }),
               20000);
}

}  // namespace
}  // namespace content
