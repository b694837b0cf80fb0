/*
 * Writes a small script in which two giants rise alike but only one of them minds the fear, then
 * sets the finished timeline to chosen times and compares their heights.
 */
#include "content/staging/Giant.h"

#include "engine/timeline/Director.h"

#include <gtest/gtest.h>

using namespace content;
using namespace content::staging;

TEST(Giants, HangInTheAirWhileTheChildIsAfraid) {
    const engine::Ref<engine::SceneObject> stage = engine::NewObject("stage");
    Screenplay s(stage);
    Fear fear(s);
    Giant& leaps = Giant::Enters(s, foes::MechBody(), {0, 0, 0}, 0).Minds(fear);
    Giant& flies = Giant::Enters(s, foes::MutantBody(), {20, 0, 0}, 0);
    for (Giant* giant : {&leaps, &flies}) giant->Moves({0, 8, 0}, 0, 2);
    s.Wait(1);
    fear.Begins();
    s.Wait(5);
    fear.Ends();
    s.Wait(2);

    const auto director = stage->Add<engine::Director>();
    director->Timeline = s.Finish(nullptr);
    director->Play();
    director->Pause();
    // The rise to 8 takes 2 s, so at 1 s, when the fear begins, half of it is done. Height 4 holds
    // until the fear ends at 6 s; the second that is left brings him to 8 at 7 s.
    for (const auto& [time, height] : {std::pair(1.0, 4.f), {3.0, 4.f}, {6.0, 4.f}, {7.1, 8.f}}) {
        director->SetTime(time);
        director->Evaluate();
        EXPECT_NEAR(leaps.Figure()->Position().y, height, 0.1f) << "after " << time;
    }
    EXPECT_NEAR(flies.Figure()->Position().y, 8, 0.1f);
    DestroyNow(stage);
}
