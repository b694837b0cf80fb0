// The polygon that holds the hero.
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/hero/movement/Vyrn_Boundary.h"

#include "tests/Near.h"

using namespace game;

namespace {

/// An L, 20 m long and wide, whose inner corner is at (10, 10); as high as one likes, unless a test locks that.
class PlayArea : public testing::Test {
protected:
    // The floor is a square of 20 by 20 less a notch of 10 by 10, so 300 square metres; the volume
    // of the wall is reckoned from that.
    PlayArea() {
        Edge->Points = {{0, 0, 0}, {0, 0, 20}, {10, 0, 20}, {10, 0, 10}, {20, 0, 10}, {20, 0, 0}};
        Edge->blockMotion = true;
        // The minimum is larger than the maximum here. The tests still expect a ceiling at 50 and
        // a wall 40 high, so the limits must work in either order.
        Edge->minimumHeight = 50;
        Edge->maximumHeight = 10;
    }
    // AnyBlocksMotion is static and is given no boundary, so an edge left behind could answer in
    // the next test.
    ~PlayArea() override { DestroyNow(Edge->Object()); }

    Ref<Vyrn_Boundary> Edge = NewObject("edge")->Add<Vyrn_Boundary>();
};

}  // namespace

TEST_F(PlayArea, KnowsWhatIsInside) {
    const struct {
        Vec3 Place, Allowed;
    } cases[] = {
        {{5, 3, 5}, {5, 3, 5}},     {{0, 0, 7}, {0, 0, 7}},  // on an edge
        {{15, 0, 12}, {15, 0, 10}}, {{-3, 0, -4}, {0, 0, 0}}, {{30, 99, 5}, {20, 99, 5}},
    };
    // A place outside moves to the nearest point of the outline: (15, 12) lies in the notch, 2 m
    // from one wall and 5 m from the other, so it goes to z = 10. The height of 99 stays, as it
    // isn't locked yet.
    for (const auto& [place, allowed] : cases) {
        ExpectNear(Edge->ConstrainPosition(place), allowed);
        EXPECT_EQ(Edge->IsOutside(place), place != allowed);
    }
    Edge->lockHeight = true;
    ExpectNear(Edge->ConstrainPosition({5, 99, 5}), {5, 50, 5});
    // Two points enclose no area, and without an area nowhere counts as outside.
    Edge->Points.resize(2);
    EXPECT_FALSE(Edge->IsOutside({99, 0, 0}));
}

TEST_F(PlayArea, LetsNobodyOutButAnybodyBackIn) {
    Vyrn_Boundary::Hit hit;
    // The step ends at x = 21, beyond the wall at x = 20, and Inward points back into the area.
    EXPECT_TRUE(Vyrn_Boundary::AnyBlocksMotion({19, 0, 5}, {2, 0, 0}, hit));
    EXPECT_TRUE(hit.Side && !hit.Height);
    ExpectNear(hit.Inward, {-1, 0, 0});
    // From outside, a step towards the area passes, while one along the wall, which brings him no
    // nearer, is stopped.
    EXPECT_FALSE(Vyrn_Boundary::AnyBlocksMotion({30, 0, 5}, {-1, 0, 0}));
    EXPECT_TRUE(Vyrn_Boundary::AnyBlocksMotion({30, 0, 5}, {0, 0, 1}));
    Edge->lockPosition = false;
    EXPECT_FALSE(Vyrn_Boundary::AnyBlocksMotion({19, 0, 5}, {2, 0, 0}));
}

TEST_F(PlayArea, ItsWallIsClosedAndSeenFromInside) {
    for (const bool turnedRound : {false, true}) {
        // The second round walks the same outline the other way; the faces must still look
        // inwards.
        if (turnedRound) std::ranges::reverse(Edge->Points);
        const std::shared_ptr<Mesh> mesh = Edge->CreateBoundaryMesh();
        const MeshData& wall = mesh->Data();
        EXPECT_EQ(wall.Fault(), "");
        float volume = 0;  // negative: it is turned inside out
        for (size_t i = 0; i < wall.Corners.size(); i += 3) {
            const Vec3 a = wall.Positions[wall.Corners[i]], b = wall.Positions[wall.Corners[i + 1]],
                       c = wall.Positions[wall.Corners[i + 2]];
            // Each triangle makes a tetrahedron with the origin, and for a closed surface their
            // signed volumes add up to the space within. Here that is 300 * 40 = 12000, with a
            // minus because the faces look inwards.
            volume += glm::dot(a, glm::cross(b, c)) / 6;
        }
        EXPECT_NEAR(volume, -300 * 40, 1);
    }
}
