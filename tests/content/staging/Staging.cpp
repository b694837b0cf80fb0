/*
 * Writes short scripts and checks what comes of them: the spans on a film's tracks, and where
 * people, their feet and things are at a given time. The script keeps a clock that Wait moves on,
 * and each order takes effect at the time the clock shows. The first test finishes the script into
 * a timeline and reads its tracks; the others ask actors and things directly, without finishing
 * it. Stage, script and film are made anew for each test.
 */
#include "content/figures/People.h"
#include "content/staging/Screenplay.h"
#include "engine/scene/SceneObject.h"
#include "game/cinematics/tracks/BloomTrack.h"
#include "tests/Near.h"

#include <gtest/gtest.h>

using namespace content;
using namespace content::staging;

namespace {

struct Staging : testing::Test {
    engine::Ref<engine::SceneObject> Stage = engine::NewObject("stage");
    // Made from Stage, so it must be declared after it: members are initialised in the order in
    // which they stand.
    Screenplay S{Stage};
    engine::Timeline Film;

    ~Staging() override { DestroyNow(Stage); }
    // The name must belong to a track of Film, because the index is used unchecked. The span looks
    // into Film, so Film has to be filled first and must outlive it.
    std::span<const engine::ClipSpan> Track(std::string_view name) const {
        return Film.Tracks[size_t(Film.IndexOf(name))]->Spans();
    }
};

}  // namespace

TEST_F(Staging, BecomeTimelines) {
    const Shot wide = Wide(Fixed({0, 1, 0}));
    Heard& wind = S.Sound(std::make_shared<engine::SoundClip>("wind", [] { return engine::Samples{}; }), 1, 60);
    S.Sound("nobody has made this");
    S.Cut("first", wide);
    S.Wait(2);
    S.During<game::BloomTrack>(1, {4, 1});
    S.Cut("second", wide);
    S.Wait(3);
    S.During<game::BloomTrack>(2, {8, 1});
    // The clock stands at 5 and goes back to 4, so this shot begins there and cuts the second one
    // short. Another 1.5 s bring the end to 5.5.
    S.Wait(-1), S.Cut("earlier", wide), S.Wait(1.5f);
    S.Silence(wind, 0.5f);
    Film = S.Finish(nullptr);

    EXPECT_EQ(Film.Duration(), 5.5);
    const auto shots = Track(Screenplay::Camera);
    ASSERT_EQ(shots.size(), 3u);
    for (const auto& [shot, from, to] : {std::tuple{0, 0., 2.}, {1, 2., 4.}, {2, 4., 5.5}}) {
        EXPECT_EQ(shots[size_t(shot)].From, from);
        EXPECT_EQ(shots[size_t(shot)].To, to);
    }
    EXPECT_EQ(Track("effects").size(), 2u) << "clips of one kind can mix only on one track";
    // Silence comes at 5.5 s and takes half a second, so the sound goes on to 6 although the film
    // is over at 5.5.
    EXPECT_EQ(Track("wind")[0].To, 6) << "it fades out";
}

TEST_F(Staging, PeopleAreWhereTheScriptSendsThem) {
    Role& she = S.Cast("she", RandomPerson(1, Crowd::Women), speech::Woman, {1, 0, 0}, 0);
    S.Wait(1);
    // Ordered at second 1: just before, at 0.9, she must still be at her first place, and by 9 she
    // has arrived and turned.
    she.Goes({1, 0, 4}, 90);
    S.Wait(8);
    Actor& acts = *she.Acts;
    ExpectNear(acts.BodyAt(0.9f).Position, {1, 0, 0});
    ExpectNear(acts.BodyAt(9).Position, {1, 0, 4});
    EXPECT_NEAR(engine::ToEuler(acts.BodyAt(9).Rotation).y, 90, 0.1f);

    // A foot that stands stays where it is, though the body goes on.
    const auto foot = [&](float t) {
        // The pose for time t is put on the bones before the foot is read, so the result belongs
        // to t and not to the last call.
        acts.Show(t, t), acts.Hands(t, false);
        return acts.Bone(engine::HumanBone::RightFoot)->Position();
    };
    float longest = 0;
    int still = 0;
    // About 48 samples, 0.05 s apart. One in which the foot moves less than 0.012 counts as
    // standing, and more than 12 of them must.
    for (float t = 1.6f; t < 4; t += 0.05f) {
        const float moved = engine::Distance(foot(t), foot(t + 0.05f));
        longest = std::max(longest, moved);
        still += moved < 0.012f;
    }
    EXPECT_GT(longest, 0.05f) << "it steps";
    EXPECT_GT(still, 12) << "and stands";
}

TEST_F(Staging, ThingsStayWhereSomebodyLetsGo) {
    Thing& cone = S.Brings(engine::NewObject("cone", Stage), [](float t) { return Pose{{t, 1, 0}}; });
    // Takes over from the first path at second 2. Without it the thing would be at x = 4.9 at that
    // time, not at 2.
    cone.Go(2, 0, [](float) { return Pose{{2, 1, 0}}; });
    cone.Fall(5, 0);

    ExpectNear(cone.PoseAt(1).Position, {1, 1, 0});
    ExpectNear(cone.PoseAt(4.9f).Position, {2, 1, 0});
    ExpectNear(cone.PoseAt(9).Position, {2, 0, 0});
}

TEST_F(Staging, WhoTurnsBackTakesHisFeetAlong) {
    Role& she = S.Cast("she", RandomPerson(1, Crowd::Women), speech::Woman, {0, 0, 0}, 0);
    she.Goes({0, 0, 6}, 0);
    S.Wait(1);
    // One second into her walk she is put 40 to the side almost at once. Half a second later the
    // foot must be there too, not held where it last stood.
    she.Moves({40, 0, 0}, 0, 0.001f);
    she.Acts->Show(1.5f, 1.5f);
    EXPECT_LT(engine::Distance(she.Acts->Bone(HumanBone::RightFoot)->Position(), {40, 0, 0}), 0.4f);
}
