/*
 * Checks areas drawn as outlines with holes, and the sound areas built upon them. Meadow makes the
 * one shape that the tests share, a square with a square hole, and sets it 100 m off the origin so
 * that mixing local with world coordinates shows. The first tests ask the area directly about
 * points, distances and random places. The sound tests move a camera as the listener, run frames,
 * and look where the area has put its source and how loud it is.
 */
#include "engine/FrameLoop.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/foundation/areas/ShapeArea.h"
#include "game/foundation/areas/ShapeAudioArea3D.h"
#include "tests/Near.h"

using namespace game;

namespace {

// The corners go around the square in order, as an outline needs. From -10 to 10 gives sides of 20
// m.
std::vector<Vec3> Square(float from, float to, float height = 0) {
    return {{from, height, from}, {from, height, to}, {to, height, to}, {to, height, from}};
}

class Areas : public testing::Test {
protected:
    // Destroying a root changes the list, so the first one is asked for anew each time instead of
    // walking through it.
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        FrameLoop::Run(0);
    }
    /// A square of 20 m around (100, 0, 0) with a hole of 4 m in its middle.
    template <class T>
    static Ref<T> Meadow() {
        const Ref<T> area = NewObject("meadow")->Add<T>();
        area->Object()->SetPosition({100, 0, 0});
        // The outline lies 2 m above the object and the hole at its height. Points taken from an
        // edge show by their y which of the two they came from.
        area->mainShape.points = Square(-10, 10, 2);
        area->excludeShapes = {{Square(-2, 2)}, {{{5, 0, 5}, {6, 0, 6}}}};  // the second is no outline
        return area;
    }
};

}  // namespace

TEST_F(Areas, TellWhatIsInside) {
    const Ref<ShapeArea> area = Meadow<ShapeArea>();
    area->falloffDistance = 10;
    struct Case {
        Vec3 At;  // from the middle of the area
        bool Inside;
        float Weight, ToEdge;
        Vec3 Closest;
    };
    // In the first case the nearest edge is z = 10, so 10 - 5.6 = 4.4 m, and over a falloff of 10
    // m the weight is 0.44. The two-point shape passes within 0.1 m of it and must not count. In
    // the second the hole's edge at 2 is nearest, 2.5 m off, and the height of 50 m does not
    // matter. Outside and in the hole the weight is 0 and the closest point lies on an edge.
    for (const Case& c : {
             Case{{5.5f, 0, 5.6f}, true, 0.44f, 4.4f, {5.5f, 0, 5.6f}},
             Case{{4.5f, 50, 0}, true, 0.25f, 2.5f, {4.5f, 50, 0}},
             Case{{1, 0, 0}, false, 0, 1, {2, 0, 0}},
             Case{{13, 2, 0}, false, 0, 3, {10, 2, 0}},
         }) {
        const Vec3 at = c.At + Vec3(100, 0, 0);
        EXPECT_EQ(area->IsInside(at), c.Inside) << c.At.x;
        EXPECT_NEAR(area->GetWeight(at), c.Weight, 1e-5f) << c.At.x;
        EXPECT_NEAR(area->GetDistanceToBoundary(at), c.ToEdge, 1e-5f) << c.At.x;
        ExpectNear(area->GetClosestPoint(at), c.Closest + Vec3(100, 0, 0));
    }
    area->limitByHeight = true;  // the outline is 2 m high
    // The limit reaches 5 m above the outline: 2 + 5 = 7 is still inside.
    EXPECT_TRUE(area->IsInside({105, 7, 0}));
    EXPECT_FALSE(area->IsInside({105, 7.01f, 0}));

    // Two points enclose nothing. The area must then refuse politely: no place is inside, the
    // random place falls back to the object's position, and the closest point is the one asked
    // about.
    area->mainShape.points.resize(2);
    area->MarkShapeDirty();
    Vec3 place;
    // The first half has to be false for the second to run at all, and the second is what fills
    // place.
    EXPECT_FALSE(area->IsInside({105, 0, 0}) || area->TryGetRandomPosition(place));
    ExpectNear(place, {100, 0, 0});
    ExpectNear(area->GetClosestPoint({7, 8, 9}), {7, 8, 9});
}

TEST_F(Areas, GiveRandomPlacesFarAway) {
    const Ref<ShapeArea> area = Meadow<ShapeArea>();
    std::vector<Vec3> places(50);
    ASSERT_EQ(area->GetRandomPositions(places), 50);
    for (const Vec3& place : places) EXPECT_TRUE(area->IsInside(place));

    Random::Seed(7);
    // This is a corner of the square. A place picked blindly could lie right beside it.
    const Vec3 hero(90, 0, -10);
    for (int i = 0; i < 20; ++i) EXPECT_GT(Distance(area->GetFarestRandomPositions(hero), hero), 9);
    area->excludeShapes = {{Square(-20, 20)}};  // nothing is left of it
    // With no room left the answer is the middle of the area at the height of its outline.
    ExpectNear(area->GetFarestRandomPositions(hero, 0, 0), {100, 2, 0});
}

namespace {

class SoundAreas : public Areas {
protected:
    void SetUp() override {
        Ears = NewObject("camera");
        Ears->Add<Camera>()->IsMain = true;
        Area = Meadow<ShapeAudioArea3D>();
        Day = PutSource("day");
        Night = PutSource("night");
        Area->audioEmitter = Day;
    }
    Ref<AudioSource> PutSource(const char* name) {
        static constexpr int Seconds = 60, Frequency = 100;
        // 6000 silent samples at 100 a second make one minute, longer than these tests run, so a
        // source does not stop because its clip is over. Both sources share them.
        static const std::shared_ptr<const int16_t[]> silence(new int16_t[Seconds * Frequency]{});
        const Ref<AudioSource> source = NewObject(name, Area->Object())->Add<AudioSource>();
        source->Resource = std::make_shared<SoundClip>(name, Samples{Frequency, 1, Seconds * Frequency, silence});
        // The listening tests below rest on this reach of 30 m.
        source->MaxDistance = 30;
        source->Volume = 0.8f;
        return source;
    }
    Vec3 SourceFor(Vec3 listener) {
        Ears->SetPosition(listener + Vec3(100, 0, 0));
        // One frame lets the area move its source. It also carries a running fade on by 0.1 s.
        FrameLoop::Run(0.1);
        return Area->audioEmitter->Object()->Position() - Vec3(100, 0, 0);
    }

    Ref<SceneObject> Ears;
    Ref<ShapeAudioArea3D> Area;
    Ref<AudioSource> Day, Night;
};

}  // namespace

TEST_F(SoundAreas, KeepTheirSourceAsNearAsTheyReach) {
    ExpectNear(SourceFor({15, 1, 3}), {10, 2, 3});
    ExpectNear(SourceFor({7, 1, 3}), {7, 2, 3});
    ExpectNear(SourceFor({7.04f, 1, 3}), {7, 2, 3});  // not worth a move
    ExpectNear(SourceFor({1.5f, 0, 0}), {2, 0, 0});   // in the hole
    Area->mode = ShapeAudioMode::EdgeOnly;
    // The outer edge at x = 10 is 3 m away and the hole's edge about 5, so the outer one wins.
    ExpectNear(SourceFor({7, 1, 3}), {10, 2, 3});
    EXPECT_TRUE(Day->IsPlaying());
    // From above the hole its edge is about 31 m away, just out of reach. At a height of 20 it is
    // about 20 m and heard again.
    SourceFor({0, 31, 0});
    EXPECT_FALSE(Day->IsPlaying()) << "too high above";
    SourceFor({0, 20, 0});
    EXPECT_TRUE(Day->IsPlaying());
    SourceFor({70, 0, 0});
    EXPECT_FALSE(Day->IsPlaying()) << "too far away";
}

TEST_F(SoundAreas, FadeFromDayToNight) {
    SourceFor({7, 1, 3});
    Area->SwitchAudioSource(Night, 1);
    // A tenth of the fade is done at once: 0.8 * 0.9 = 0.72 for the old source and 0.8 * 0.1 =
    // 0.08 for the new one.
    EXPECT_NEAR(Day->Volume, 0.72f, 1e-3f);  // the frame in which it begins counts
    EXPECT_NEAR(Night->Volume, 0.08f, 1e-3f);
    Area->SwitchAudioSource(Night, 1);  // begins anew
    // Had the second call carried on with the first fade, this would be 0.64.
    EXPECT_NEAR(Day->Volume, 0.72f, 1e-3f);
    // 1.2 s, a little longer than the fade of 1 s.
    for (int i = 0; i < 12; ++i) FrameLoop::Run(0.1);
    EXPECT_EQ(Area->audioEmitter, Night);
    EXPECT_TRUE(Night->IsPlaying() && !Day->IsPlaying());
    EXPECT_FLOAT_EQ(Night->Volume, 0.8f);

    // A change of mind leaves nobody quieter than he was.
    Area->SwitchAudioSource(Day, 1);
    // Turning back in the middle of a fade ends it at once. Both get their full volume back, or
    // each change of mind would make them quieter.
    Area->SwitchAudioSource(Night, 1);
    EXPECT_TRUE(Night->IsPlaying() && !Day->IsPlaying());
    EXPECT_FLOAT_EQ(Night->Volume, 0.8f);
    EXPECT_FLOAT_EQ(Day->Volume, 0.8f);

    // The edge is 80 m away, far beyond the reach of 30, so there is nothing to fade.
    SourceFor({90, 0, 0});
    Area->SwitchAudioSource(Day, 1);  // unheard, it only takes its place
    EXPECT_EQ(Area->audioEmitter, Day);
    EXPECT_FALSE(Day->IsPlaying());
    SourceFor({7, 1, 3});
    EXPECT_TRUE(Day->IsPlaying());
}
