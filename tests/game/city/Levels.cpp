/*
 * Checks how the city chooses by place and distance: where a path leads, which chunks lie around
 * the camera, how much detail things get and what is drawn when. Grid, chunk levels, nearest
 * search and batches are asked directly with numbers. TavroLODManager and GPURendererManager live
 * in the scene and work over several frames, so their tests run frames before they look. The LOD
 * bias is static, and the test that changes it puts it back.
 */
#include "game/city/TavroWaypoint.h"
#include "game/city/drawing/GPURenderBatch.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/city/levels/NearestSearch.h"
#include "game/city/levels/TavroLODManager.h"
#include "tests/Journal.h"
#include "tests/Near.h"
#include "tests/engine/physics/Stage.h"

#include <thread>

namespace game {
namespace {

using CityLevels = Stage;

TEST_F(CityLevels, PathsTellWhereToHeadFor) {
    const auto path = NewObject("path")->Add<TavroWaypoint>();
    path->Waypoints = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}};
    constexpr Vec3 beside{12, 0, 1}, before{-5, 0, 0};
    // Backward counts from the far end: index 0 is the point at 20 and index 2 the one at 0. So
    // both columns name the same point. Looking right from 12 it is the one at 20, as 2 or 0;
    // looking left it is the one at 10, as 1 either way. A look across the path counts like one
    // along it.
    const struct {
        Vec3 Direction;
        int Onward, Backward;
    } looks[] = {{Right, 2, 0}, {-Right, 1, 1}, {Forward, 2, 0}};
    for (const auto& look : looks) {
        EXPECT_EQ(path->GetCurrentPathIndex(beside, look.Direction, false), look.Onward);
        EXPECT_EQ(path->GetCurrentPathIndex(beside, look.Direction, true), look.Backward);
    }
    // Without a look the flag also decides the way: onward leads to 20, backward to 10.
    EXPECT_EQ(path->GetCurrentPathIndex(beside, false), 2);
    EXPECT_EQ(path->GetCurrentPathIndex(beside, true), 1);
    EXPECT_EQ(path->GetCurrentPathIndex(before, false), 0);
    EXPECT_EQ(path->GetCurrentPathIndex(before, true), 2);

    path->Object()->SetPosition({100, 0, 0});
    // The points are relative to the object until worldSpacePoints is set: 20 + 100 = 120.
    ExpectNear(path->GetReversedPath(0), {120, 0, 0});
    path->FindChunks();
    // The points at 100, 110 and 120 all lie in the first chunk, which is listed once.
    EXPECT_EQ(path->RelatedChunk, std::vector{Int2(0, 0)});
    path->worldSpacePoints = true;
    ExpectNear(path->GetReversedPath(0), {20, 0, 0});
    EXPECT_EQ(path->GetCurrentPathIndex(beside, Right, false), 2);
}

TEST_F(CityLevels, ChunksAreFoundByPlace) {
    // Chunks are 150 wide and the index rounds down, not toward zero, so -0.1 belongs to column
    // -1.
    const std::pair<float, int> columns[] = {{149.9f, 0}, {150, 1}, {-0.1f, -1}};
    for (const auto& [x, column] : columns) EXPECT_EQ(TavroChunksGlobal::WorldToGridIndex({x, 0, 0}).x, column) << x;

    const struct {
        // The centre moves to the neighbour only if the camera is near enough to it and also looks
        // there. At 140 a full look right gives column 1 but a look of 0.2 doesn't. At 82.5 it is
        // too early for the right, at 67.5 for the left, while 60 is enough.
        float X, Look;
        int Column;
    } views[] = {{140, 1, 1}, {140, -1, 0}, {60, -1, -1}, {140, 0.2f, 0}, {150 * 0.55f, 1, 0}, {150 * 0.45f, -1, 0}};
    for (const auto& view : views) {
        // The forward part makes up the rest of a unit vector. With z in the middle of a chunk,
        // only the column is tested.
        const Vec3 forward(view.Look, 0, std::sqrt(1 - view.Look * view.Look));
        EXPECT_EQ(TavroChunksGlobal::GetBiasedCenterIndex({view.X, 0, 75}, forward).x, view.Column)
            << view.X << " looking " << view.Look;
    }
    // Both counts are one more than the squares of the ring: 3 by 3 is 9, and 5 by 5 without its
    // middle is 24.
    EXPECT_EQ(TavroChunksGlobal::GetChunksInRing(Int2(3, 4), 0, 1, true).size(), 10u);
    EXPECT_EQ(TavroChunksGlobal::GetChunksInRing(Int2(3, 4), 1, 2, true).size(), 25u);
}

TEST_F(CityLevels, ChunksHaveTheLevelOfTheirDistance) {
    const auto camera = NewObject("camera")->Add<Camera>();
    camera->Aspect = 1;
    FrustumCameraData view;
    FrustumMath::Extract(view, *camera);
    // Squared, as is the keep distance below, so the limits are 300, 450 and 1500.
    constexpr ChunkLODMath::Distances distances{300 * 300, 450 * 450, 1500 * 1500};
    using enum ChunkLODLevel;
    // Distance goes to the middle of a chunk: at 500 the near side is only 425 away, yet the level
    // is Low. Behind the camera a chunk is culled unless it is very close, as at -149, or within
    // the keep distance, as 250 is within 300.
    const struct {
        float Ahead, Keep;
        ChunkLODLevel Level;
    } chunks[] = {{-149, 0, High}, {400, 0, Medium}, {500, 0, Low},    {1600, 0, Cull},
                  {-400, 0, Cull}, {-250, 0, Cull},  {-250, 300, High}};
    for (const auto& chunk : chunks) {
        const LODInstance box{{0, 0, chunk.Ahead}, {75, 18.5f, 75}};
        EXPECT_EQ(ChunkLODMath::LevelOf(box, view, distances, chunk.Keep * chunk.Keep), chunk.Level) << chunk.Ahead;
    }
}

TEST_F(CityLevels, MovingThingsLoseDetailWithTheDistance) {
    const auto camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    NewObject("levels")->Add<TavroLODManager>();
    const auto profile = std::make_shared<LODProfile>();
    const auto put = [&](float ahead, std::shared_ptr<LODProfile> its) {
        const Ref<SceneObject> object = Empty({0, 0, ahead});
        object->SetActive(false);
        const auto levels = object->Add<LODComponent>();
        levels->lodProfile = std::move(its);
        object->SetActive(true);
        return levels;
    };
    const auto levelsAfterAWhile = [] {
        for (int i = 0; i < 30; ++i) {
            RunFrames(1, 0.02f);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // other cores work on it
        }
    };
    // The one behind is nearer than the middle one but out of view, so it gets the same level as
    // the farthest.
    const auto near = put(10, profile), middle = put(30, profile), far = put(80, profile), behind = put(-12, profile);
    levelsAfterAWhile();
    EXPECT_EQ(std::tuple(*near->CurrentLOD, *middle->CurrentLOD, *far->CurrentLOD, *behind->CurrentLOD),
              std::tuple(0, 1, 3, 3));

    // A bias of 2 keeps detail for longer: at 30 the level goes from 1 to 0, at 80 from 3 to 1.
    GPURendererManager::OnLODBiasChanged(2);
    near->Object()->SetActive(false);  // the last one takes its place in the lists
    EXPECT_EQ(*behind->ManagerIndex, 0);
    levelsAfterAWhile();
    EXPECT_EQ(std::tuple(*middle->CurrentLOD, *far->CurrentLOD), std::tuple(0, 1));
    GPURendererManager::OnLODBiasChanged(1);
}

TEST_F(CityLevels, FindsTheNearestInOrder) {
    const float scores[] = {4, 1, 3, 1, 9};
    std::array<int, 5> found;
    NearestSearch::GetNearest(scores, 3, found);
    // Equal scores keep the order of their indices, so 1 comes before 3.
    EXPECT_EQ(std::tuple(found[0], found[1], found[2]), std::tuple(1, 3, 2));
    NearestSearch::GetNearest(std::span(scores).first(1), 3, found);
    // Places for which there is no score are filled with -1.
    EXPECT_EQ(std::tuple(found[0], found[1]), std::tuple(0, -1));
    EXPECT_EQ(NearestSearch::GetNearestIndex(std::span<const float>()), -1);
}

TEST_F(CityLevels, BatchesTakeAsManyAsTheyHold) {
    GPURenderBatch batch(nullptr, nullptr, 2000, {});
    int taken = 0;
    while (taken < 3000 && batch.Add(Mat4(1))) ++taken;
    // The batch stops at 1023 although 2000 were asked for; the bound of 3000 only ends the loop
    // if it never fills.
    EXPECT_EQ(taken, 1023);

    GPURenderBatch_Dynamic byId(nullptr, nullptr, 3, {});
    for (const int id : {1, 2, 3}) EXPECT_TRUE(byId.Add(uint64_t(id), Mat4(float(id))));
    EXPECT_FALSE(byId.Add(4, Mat4(4)));
    EXPECT_TRUE(byId.RemoveById(1));
    EXPECT_FALSE(byId.RemoveById(1));
    EXPECT_EQ(byId.Matrices()[0], Mat4(3));  // the last one moved
    // There is room for one more, but id 2 is still in the batch. Clear forgets the ids along with
    // the matrices, so afterwards it is taken.
    EXPECT_FALSE(byId.Add(2, Mat4(9)));
    byId.Clear();
    EXPECT_TRUE(byId.Add(2, Mat4(9)));
}

/// The three steps take turns; a cut to another place runs them all, once.
TEST_F(CityLevels, StepsNeverFallTogether) {
    NewObject("camera")->Add<Camera>()->IsMain = true;
    const auto manager = NewObject("drawing")->Add<GPURendererManager>();
    const Ref<SceneObject> listener = Empty();
    // Empties the journal, so that only notes from here on are compared.
    TakeJournal();
    GPURendererManager::PreRenderLoop_Tick1.Add(&*listener, [](const engine::Camera&, bool) { Note("chunks"); });
    GPURendererManager::PreRenderLoop_Tick2.Add(&*listener, [](const engine::Camera&, bool) { Note("begin"); });
    GPURendererManager::PreRenderLoop_Tick3.Add(&*listener, [](const engine::Camera&, bool) { Note("end"); });
    for (int i = 0; i < 4; ++i) {
        RunFrames(1);
        Note("|");
    }
    EXPECT_EQ(TakeJournal(), "chunks, |, begin, |, end, |, chunks, |");
    GPURendererManager::ForceRender();
    // A second call within the same frame adds no second round.
    GPURendererManager::ForceRender();
    EXPECT_EQ(TakeJournal(), "end, chunks, begin, end");  // this frame is drawn already: at once
    manager->THREE_QUARTER_INTERVAL = 0.15f;
    RunFrames(2);
    // With an interval set, two frames bring one step instead of two.
    EXPECT_EQ(TakeJournal(), "chunks");
}

}  // namespace
}  // namespace game
