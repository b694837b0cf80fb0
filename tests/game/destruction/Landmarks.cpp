/*
 * Checks that a bridge comes apart section by section and that fallen buildings are cut out of the
 * map's mesh. Each test builds its objects by hand, destroys something and compares what is still
 * shown. The map is carved by a background task, so its tests either run frames until the carving
 * ends or hold the workers back on purpose. A reset must bring both the bridge and the map back
 * whole, even while carving is under way.
 */
#include "engine/core/Log.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/BridgeDestruction.h"
#include "game/destruction/MiniMapDestroyer.h"
#include "game/destruction/PropDestruction.h"
#include "tests/engine/physics/Stage.h"

#include <atomic>
#include <thread>

namespace game {
namespace {

using Landmarks = Stage;

TEST_F(Landmarks, ABridgeFallsInSections) {
    const Ref<SceneObject> object = Empty();
    // Kept off until parts and links are in place, so that the bridge's hooks find the finished
    // set.
    object->SetActive(false);
    const auto bridge = object->Add<BridgeDestruction>();
    bridge->FullBridge = Empty(Vec3(0), object);
    for (int i = 0; i < 3; ++i) {
        const Ref<SceneObject> shown = Empty({50.f * float(i), 0, 0}, object),
                               target = Block({50.f * float(i), 0, 0}, Vec3(10), object);
        shown->Add<MeshRenderer>();
        const auto prop = target->Add<PropDestruction>();
        prop->DestructionLinkSource = bridge;
        bridge->Parts.push_back({prop, shown, Empty()});
    }
    object->SetActive(true);
    FrameLoop::Run(0.02);
    // "whole" stands for the unbroken bridge, then + or . for each section's own piece. With the
    // middle one gone, "+.+" means the whole has given way to its two neighbours.
    const auto seen = [&] {
        std::string all = bridge->FullBridge->IsActive() ? "whole" : "";
        for (const BridgeDestruction::Part& part : bridge->Parts) all += part.PartSwap->IsActive() ? '+' : '.';
        return all;
    };
    EXPECT_EQ(seen(), "whole...");
    bridge->Parts[1].PartDestruction->DestroyProp(Vec3(0), false);
    EXPECT_EQ(seen(), "+.+");
    // The section is switched off and its component stays, so the reset can bring it back.
    EXPECT_FALSE(bridge->Parts[1].PartDestruction->Object()->IsActive());
    bridge->Parts[0].PartDestruction->DestroyProp(Vec3(0), false);
    EXPECT_EQ(seen(), "..+");
    BridgeDestruction::ResetAll();
    EXPECT_EQ(seen(), "whole...");
    const Log::Reader reader = Log::SetReader([](Log::Level, const std::string& text) { ADD_FAILURE() << text; });
    Steps(2);  // what was sinking is gone
    Log::SetReader(reader);
    bridge->Parts[1].PartDestruction->DestroyProp(Vec3(0), false);  // it can fall again
    EXPECT_EQ(seen(), "+.+");
}

TEST_F(Landmarks, TheMapLosesWhatFellUntilAllIsWhole) {
    const Ref<SceneObject> map = Empty(), piece = Empty(Vec3(0), map);
    const auto houses = piece->Add<MeshRenderer>();
    MeshData mesh;
    // A triangle for each house, the second one on the edge of its box; and the roof of the first.
    for (const Vec3& house : {Vec3(0), Vec3(100, 0, 0), Vec3(200, 0, 0), Vec3(0, 50, 0)}) {
        const uint32_t first = uint32_t(mesh.VertexCount());
        for (const Vec3& corner : {Vec3(0, 0, 0), Vec3(0, 0, 3), Vec3(3, 0, 0)})
            mesh.Positions.push_back(corner + house);
        mesh.AddTriangle(first, first + 1, first + 2);
    }
    houses->Mesh = Mesh::Create(std::move(mesh));
    const auto destroyer = map->Add<MiniMapDestroyer>();
    FrameLoop::Run(0.02);
    const auto left = [&] {
        const std::vector<uint32_t>& corners = houses->Mesh->Data().Corners;
        int count = 0;
        // A cut triangle has all corners at index 0. The lowest intact one still sums to 0 + 1 + 2
        // = 3.
        for (size_t i = 0; i < corners.size(); i += 3) count += corners[i] + corners[i + 1] + corners[i + 2] > 0;
        return count;
    };
    const auto finish = [&] {
        // The task runs in real time, hence the sleep; the cap turns endless carving into a
        // failure instead of a hang.
        for (int i = 0; i < 60000 && destroyer->IsCarving(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            FrameLoop::Run(0.02);
        }
        EXPECT_FALSE(destroyer->IsCarving());
    };
    const Ref<BoxCollider> first = Block({1, 0, 1}, Vec3(4))->Get<BoxCollider>(),
                           second = Block({98.5f, 0, 1}, Vec3(4))->Get<BoxCollider>(),
                           gone = Block(Vec3(0))->Get<BoxCollider>();
    destroyer->DestroyBuilding(first);
    destroyer->DestroyBuilding(gone);
    // The request is already handed in, so it has to outlive its collider.
    DestroyNow(gone->Object());
    destroyer->DestroyBuilding(second);
    finish();
    // The roof at height 50 goes with the first house, so height doesn't count: 4 - 2 - 1 = 1.
    EXPECT_EQ(left(), 1);
    destroyer->ResetMesh();
    EXPECT_EQ(left(), 4);
    destroyer->DestroyBuilding(first);
    destroyer->ResetMesh();  // while the task may still be at work
    finish();
    // A result that comes after the reset must not carve the restored mesh.
    EXPECT_EQ(left(), 4);
}

TEST_F(Landmarks, AMapThatIsLeftEndsOnTheMainThread) {
    const Ref<SceneObject> map = Empty();
    map->Add<MeshRenderer>()->Mesh = Mesh::Create({});
    const auto destroyer = map->Add<MiniMapDestroyer>();
    FrameLoop::Run(0.02);
    const std::weak_ptr<Mesh> shown = map->Get<MeshRenderer>()->Mesh;

    std::atomic<bool> isLeft = false;
    for (int i = 0; i < 64; ++i) RunInBackground([&isLeft] { isLeft.wait(false); });  // its task comes after these
    destroyer->DestroyBuilding(Block(Vec3(0))->Get<BoxCollider>());
    DestroyNow(map);
    FrameLoop::Run(0.02);
    // The mesh must go while the task is still held back, so the last reference is dropped here
    // and not on a worker.
    EXPECT_TRUE(shown.expired());
    isLeft = true;
    isLeft.notify_all();
    // The tasks hold a reference to isLeft, which must not leave scope before they end.
    WaitForBackground();
}

}  // namespace
}  // namespace game
