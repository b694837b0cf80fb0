/*
 * Drives tunnels through houses made of cells and checks what is left of walls, rooms and
 * strength. MakeHole on a SingleBuilding gives it a tunnel, while BuildingHoleManager holds the
 * holes of all houses together, at most five, and the rooms seen inside them. The manager must
 * therefore be awake before a house is struck. A house of 40 by 32 by 24 has cells of 8 m, so
 * their middles lie at x -16 to 16, y 4 to 28 and z -8 to 8; the points in the tests are chosen by
 * that.
 */
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/BuildingRoom.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnState.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

class Buildings : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        const Ref<SceneObject> hole = NewTemplate("hole"), room = NewTemplate("room");
        NewObject("walls", hole);
        hole->Add<BoxCollider>()->SetTrigger(true);
        room->Add<BoxCollider>()->SetTrigger(true);
        const auto design = room->Add<BuildingRoom>();
        design->RoomMesh = design->RoomRenderer = room->Add<MeshRenderer>();
        const Ref<SceneObject> keeper = NewObject("holes");
        // Keeps the manager asleep until its templates are filled in; it wakes when the object is
        // switched on below.
        keeper->SetActive(false);
        Holes = keeper->Add<BuildingHoleManager>();
        Holes->hole = hole->Add<BuildingHole>();
        Holes->wallHoleCover = {};
        Holes->RoomInstance = {design};
        keeper->SetActive(true);
    }

    /// 5 by 4 by 3 cells.
    Ref<SingleBuilding> House(Vec3 foot = Vec3(0)) {
        const Ref<SceneObject> object = Empty(foot);
        object->SetTag(GameConstants::BUILDING_TAG);
        const auto box = object->Add<BoxCollider>();
        box->SetCenter({0, 16, 0});
        box->SetSize({40, 32, 24});
        const auto house = object->Add<SingleBuilding>();
        house->widthCount = 5;
        house->heightCount = 4;
        house->depthCount = 3;
        // Bounds take a middle and half the size, where the box has its full size.
        house->localBounds = {box->Center(), box->Size() / 2.f};
        return house;
    }
    // Counts the boxes that are enabled. One means a whole house, which has just its own box;
    // tunnels replace that by pieces.
    static int Solid(const SingleBuilding& house) {
        int count = 0;
        for (const Ref<BoxCollider>& box : house.Object()->GetAll<BoxCollider>()) count += box->IsEnabled();
        return count;
    }

    Ref<BuildingHoleManager> Holes;
};

TEST_F(Buildings, WarnBeforeTheyFall) {
    const Ref<SingleBuilding> house = House();
    std::vector<float> warnings;
    const auto listener = SingleBuilding::OnStrained.Add(
        &*house, [&](const Ref<SingleBuilding>& who) { warnings.push_back(who->Strain()); });
    for (int wound = 0; wound < 5; ++wound) house->TakeDamage(25, false);
    // Four blows of 25 fell it, so only the first three warn. The fourth destroys it and the fifth
    // strikes a fallen house; neither adds a warning.
    EXPECT_EQ(warnings, (std::vector{0.25f, 0.5f, 0.75f}));
    EXPECT_TRUE(house->isDestroyed());
    house->ResetDestruction();
    EXPECT_EQ(house->Strain(), 0);
    // The event is static and the listener writes to a local vector, so it must be gone before the
    // test ends.
    SingleBuilding::OnStrained.Remove(listener);
}

TEST_F(Buildings, TunnelsLeaveTheirCellsFree) {
    const Ref<SingleBuilding> house = House();
    const auto hits = [](Vec3 from, Vec3 way) {
        return Physics::CastRay(from, way, 100, EveryLayer, Triggers::Ignored);
    };
    // The second argument points out of the wall that is struck, here straight up.
    EXPECT_FALSE(house->MakeHole({1, 32, 1}, Up, true));  // a roof
    EXPECT_EQ(Solid(*house), 1);

    // The larger part of the slanted direction decides the axis, and the point goes to the middle
    // of its cell: x 1 and y 13 become 0 and 12.
    ASSERT_TRUE(house->MakeHole({1, 13, -12}, {0.2f, 0, -0.97f}, true));  // a slanted blow cuts straight through
    EXPECT_EQ(SingleBuilding::LAST_HOLE_BLOCK_START, Vec3(0, 12, -8));
    EXPECT_EQ(SingleBuilding::LAST_HOLE_BLOCK_END, Vec3(0, 12, 8));
    Hit hit = hits({1, 13, -20}, Forward);
    ASSERT_TRUE(hit);
    // The closing wall is 0.25 thick and ends at the back of the house, at 12.
    EXPECT_NEAR(hit.Point.z, 11.75f, 1e-3f);  // only the far end is closed
    EXPECT_NEAR(hits({5, 13, -20}, Forward).Point.z, -12, 1e-3f);
    EXPECT_FALSE(house->MakeHole({-1, 11, -12}, -Forward, true));  // it is there
    Vec3 entry;
    // The cell reaches from -4 to 4, so -3.9 still finds the tunnel and -5 doesn't.
    EXPECT_TRUE(house->FindTunnel({-3.9f, 11, -12}, -Forward, entry));  // he slips in at its edge
    EXPECT_EQ(entry, Vec3(0, 12, -8));
    EXPECT_FALSE(house->FindTunnel({-5, 11, -12}, -Forward, entry));

    ASSERT_TRUE(house->OpenTunnelEnd(house->Tunnels().front().id));
    EXPECT_FALSE(hits({1, 13, -20}, Forward));
    EXPECT_FALSE(house->OpenTunnelEnd(house->Tunnels().front().id));

    ASSERT_TRUE(house->MakeHole({8, 12, -12}, -Forward, true));  // a thin wall stays between two of them
    // The cells meet at x 4, and the wall between them begins 0.05 before that.
    EXPECT_NEAR(hits({0, 12, -8}, Right).Point.x, 3.95f, 1e-3f);

    const int before = house->Tunnels().front().id;
    ASSERT_TRUE(house->MakeHole({0, 12, 12}, Forward, true));  // from the other side: a new one in its place
    ASSERT_EQ(house->Tunnels().size(), 2u);
    EXPECT_NE(house->Tunnels().back().id, before);
    // The new tunnel starts at the back, so now its closed end is at the front.
    EXPECT_NEAR(hits({0, 12, 20}, -Forward).Point.z, -11.75f, 1e-3f);

    Holes->ClearAllHoles();
    Steps(1);
    EXPECT_EQ(Solid(*house), 1);
    // The pieces are removed, not just disabled, and the house has its one box again.
    EXPECT_EQ(house->Object()->GetAll<BoxCollider>().size(), 1u);
}

TEST_F(Buildings, WhatStandsBeforeAHoleOpensWithIt) {
    const Ref<SingleBuilding> house = House();
    const auto ledge = std::make_shared<MeshData>();  // upright, 1 m before the whole front
    ledge->Positions = {{-20, 0, -13}, {-20, 32, -13}, {20, 32, -13}, {20, 0, -13}};
    ledge->Corners = {0, 1, 2, 0, 2, 3};
    const Ref<SceneObject> object = NewObject("crown", house->Object());
    house->Crown = object->Add<MeshCollider>();
    house->Crown->SetMesh(ledge);
    // Tells at which depth a ray from the street is stopped at this place of the front: -13 is the
    // ledge, -12 the wall and 11.75 the far end of a tunnel.
    const auto met = [](float x, float y) {
        return Physics::CastRay({x, y, -20}, Forward, 100, EveryLayer, Triggers::Ignored).Point.z;
    };
    EXPECT_NEAR(met(3, 2), -13, 1e-3f);
    // The point goes in as what was hit and comes back moved onto the wall, so the later calls set
    // it anew in their arguments.
    Vec3 point(19, 20, -13), normal;
    EXPECT_TRUE(house->FindWallBehind(Forward, point, normal));
    EXPECT_NEAR(point.z, -12, 1e-3f);
    EXPECT_TRUE(house->FindWallBehind({0.7f, -0.6f, 0.4f}, point = {3, 20, -13}, normal));  // from above and aside
    EXPECT_EQ(normal, -Forward);
    EXPECT_FALSE(house->FindWallBehind(Right, point = {3, 20, -13}, normal));    // a balcony, met along the front
    EXPECT_FALSE(house->FindWallBehind(Forward, point = {3, 34, -12}, normal));  // a spire

    // The point is 2 m above the cells and 3 m behind the front. It is brought down to the top row
    // and out to the wall at -12, where a hole can be made.
    EXPECT_TRUE(house->FindRowBelow(Forward, point = {3, 34, -9}, normal));  // the last storey, a little set back
    EXPECT_TRUE(house->Opens(point, normal));
    EXPECT_NEAR(point.z, -12, 1e-3f);
    for (const Vec3 tower : {Vec3(3, 40, -9), Vec3(3, 34, 0)}) {  // high above its cells; in the middle of its roof
        EXPECT_FALSE(house->FindRowBelow(Forward, point = tower, normal));
        EXPECT_FALSE(house->Opens(tower, -Forward));
    }

    // Opens the cell from -4 to 4 and from 0 to 8 in height. The ledge gives way over just that
    // square: (3, 2) and (-3, 7) look through, (5, 2) and (3, 9) still meet it.
    ASSERT_TRUE(house->MakeHole({1, 4, -12}, -Forward, true));
    EXPECT_NEAR(met(3, 2), 11.75f, 1e-3f);
    EXPECT_NEAR(met(-3, 7), 11.75f, 1e-3f);
    EXPECT_NEAR(met(5, 2), -13, 1e-3f);
    EXPECT_NEAR(met(3, 9), -13, 1e-3f);
    Holes->ClearAllHoles();
    EXPECT_NEAR(met(3, 2), -13, 1e-3f);
}

TEST_F(Buildings, TheWorldKeepsFiveHoles) {
    const Ref<SingleBuilding> first = House(), second = House({100, 0, 0});
    ASSERT_TRUE(first->MakeHole({0, 4, -12}, -Forward, true));
    for (const float height : {4.f, 12.f, 20.f, 28.f})
        ASSERT_TRUE(second->MakeHole({100, height, -12}, -Forward, true));
    EXPECT_EQ(first->Tunnels().size(), 1u);
    // The sixth hole in the world, so the oldest one closes, although it is in another house.
    ASSERT_TRUE(second->MakeHole({92, 4, -12}, -Forward, true));
    EXPECT_TRUE(first->Tunnels().empty());
    EXPECT_FALSE(Holes->HolesInTheBuilding(first));
    EXPECT_EQ(Holes->AllHoles().size(), 5u);
    // Runs along x on the lowest storey at z 8 and so meets the tunnels at x 92 and 100. Five less
    // two, plus itself, makes four.
    ASSERT_TRUE(second->MakeHole({80, 4, 8}, -Right, true));  // it crosses two others and takes their place
    EXPECT_EQ(Holes->HolesInTheBuilding(second)->size(), 4u);
}

TEST_F(Buildings, AHoleThatHeMakesFromInsideAnotherHouseStaysOpen) {
    const Ref<SingleBuilding> his = House(), other = House({100, 0, 0});
    for (const float height : {4.f, 12.f, 20.f, 28.f}) ASSERT_TRUE(his->MakeHole({0, height, -12}, -Forward, true));
    // The fifth, which fills the limit with holes of his own house.
    ASSERT_TRUE(his->MakeHole({-8, 4, -12}, -Forward, true));
    VyrnState::Instance()->SetInsideBuilding(true);
    VyrnState::Instance()->InsideBuildingOf = his;
    ASSERT_TRUE(other->MakeHole({100, 4, -12}, -Forward, true));
    EXPECT_EQ(other->Tunnels().size(), 1u);
    // One of his own house had to go for the new one, even while he is inside.
    EXPECT_EQ(his->Tunnels().size(), 4u);
}

TEST_F(Buildings, NothingThatStrikesTheHouseClosesTheRoomsInWhichHeIs) {
    const Ref<SingleBuilding> his = House();
    ASSERT_TRUE(his->MakeHole({0, 4, -12}, -Forward, true));
    VyrnState::Instance()->SetInsideBuilding(true);
    VyrnState::Instance()->InsideBuildingOf = his;
    const int where = his->Tunnels().front().id;
    // The last argument is false for blows that aren't his. Such a hole would cross or replace the
    // tunnel he is in, so it is refused and the tunnel keeps its id.
    EXPECT_FALSE(his->MakeHole({-20, 4, 0}, -Right, false));  // across
    EXPECT_FALSE(his->MakeHole({0, 4, 12}, Forward, false));  // from the other end
    ASSERT_EQ(his->Tunnels().size(), 1u);
    EXPECT_EQ(his->Tunnels().front().id, where);
    EXPECT_TRUE(his->MakeHole({-20, 12, 0}, -Right, false));  // a floor above him
    EXPECT_TRUE(his->MakeHole({-20, 4, 0}, -Right, true));    // he himself goes on that way
}

TEST_F(Buildings, RoomsOpenOneAfterTheOtherUntilItFalls) {
    const Ref<SingleBuilding> house = House();
    for (const float height : {4.f, 12.f, 20.f, 28.f}) {
        EXPECT_FALSE(house->isDestroyed());
        ASSERT_TRUE(house->MakeHole({0, height, -12}, -Forward, true));
        // One room for each of the three cells in depth, ordered from the front inward.
        const std::vector<Ref<BuildingRoom>> rooms = Holes->AllHoles().back()->visual->Rooms();
        ASSERT_EQ(rooms.size(), 3u);
        EXPECT_LT(rooms[0]->Object()->Position().z, rooms[1]->Object()->Position().z);
        for (size_t i = 0; i < rooms.size(); ++i) {
            EXPECT_TRUE(rooms[i]->Object()->IsActive());
            // The next room sleeps until DestroyRoom is called on the one before it.
            if (i + 1 < rooms.size()) EXPECT_FALSE(rooms[i + 1]->Object()->IsActive());
            // The size given to the shader stays 0 until the last room is broken; only then does
            // the hole show its full size.
            EXPECT_EQ(Holes->AllHoles().back()->from.w, 0);
            rooms[i]->DestroyRoom(0);
        }
        EXPECT_EQ(Holes->AllHoles().back()->from.w, BuildingHoleManager::SHADER_HOLE_SIZE);
    }
    EXPECT_TRUE(house->isDestroyed());
    EXPECT_EQ(house->Health, 0);
    house->ResetDestruction();
    EXPECT_EQ(house->Health, 100);
    // Damage of 0 does nothing to a house that has been made whole.
    house->TakeDamage(0, true);
    EXPECT_FALSE(house->isDestroyed());
}

TEST_F(Buildings, TheBeamOpensACellInASecond) {
    const Ref<SingleBuilding> house = House();
    Vec3 center;
    const auto burn = [&](Vec3 at) { return house->MakeHole_Gradually(at, -Forward, 100, center, 0.25f, true); };
    // Sets the length of a frame to 0.1 s. No frame runs after this, so the calls below count as
    // one frame of shining each.
    FrameLoop::Run(0.1);
    EXPECT_FALSE(burn({3, 12, -12}));  // too far from the middle of the cell; it says where that is
    EXPECT_EQ(center, Vec3(0, 12, -12));
    int frames = 1;
    while (!burn({0.5f, 12.5f, -12}) && frames < 30) ++frames;
    // Ten calls make up the second, and the eleventh opens the cell. The bound of 30 ends the loop
    // if it never opens.
    EXPECT_EQ(frames, 11);
    // Fifteen calls would be enough to open a cell.
    for (int i = 0; i < 15; ++i)  // shining into the hole, it doesn't cut across
        EXPECT_FALSE(house->MakeHole_Gradually({3.9f, 12, 0}, -Right, 100, center, 1, true));
    // Five others make it forget the first one.
    const auto heat = [&](float x, int times) {
        for (int i = 0; i < times; ++i) EXPECT_FALSE(burn({x, 28, -12}));
    };
    // Nine calls are just short of opening it.
    heat(-16, 9);
    for (const float x : {-8.f, 0.f, 8.f, 16.f}) heat(x, 1);
    EXPECT_FALSE(burn({16, 20, -12}));
    // Had the first nine been kept, these would make eighteen and open the cell on the way; that
    // none does shows the count began again.
    heat(-16, 9);
}

}  // namespace
}  // namespace game
