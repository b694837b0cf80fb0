/*
 * Runs short scripts of timed lines and checks the errors they raise, the input they feed and the
 * expectations they log. Script::Parse turns text into a script and throws on a line it cannot
 * read; Feed then carries out what is due at the given time. Feed has to come before the frame, so
 * that the frame sees the input. What shows only while running ends in two ways: an unknown action
 * throws, whereas a failed expectation or an unknown call is logged.
 */
#include "engine/input/Script.h"

#include "engine/FrameLoop.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Watch.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The moments checked below are whole numbers of frames, 0.5 s being 30 and 1.5 s being 90, which
// is why 1e-6 is tolerance enough.
constexpr double FrameTime = 1.0 / 60;

const Binding Table[] = {
    {"LookX", {{Control::MouseX, Input::MouseDegrees}}},
    {"Attack", {Control::MouseLeft}},
    {"MoveY", {Control::W}},
};

class Scripts : public testing::Test {
protected:
    void SetUp() override {
        InputFeed::Reset();
        Input::Bind(Table);
        Input::SetInPlay(true);
    }
    void TearDown() override { InputFeed::Reset(); }

    template <class F>
    static void Play(Script script, double seconds, F everyFrame) {
        // The time is multiplied out anew for each frame instead of summed, so rounding errors do
        // not pile up.
        for (int frame = 0; frame * FrameTime < seconds; ++frame) {
            script.Feed(frame * FrameTime);
            FrameLoop::Run(FrameTime);
            everyFrame(frame * FrameTime);
        }
    }
};

TEST_F(Scripts, MistakesAreNamedWithFileAndLine) {
    const struct {
        const char* Text;
        const char* Problem;
    } mistakes[] = {
        {"1 dance", "moves:1: nobody knows how to \"dance\""},
        {"\n# fine\nsoon press Attack", "moves:3: expected seconds, found \"soon\""},
        {"1 axis MoveY", "moves:1: expected its value, found the end of the line"},
        {"1 key Spcae", "moves:1: there is no key or button called Spcae"},
        {"1 quit\n2 touch 1 down 5", "moves:2: expected y in pixels, found the end of the line"},
        {"1 press Attack now", "moves:1: too much on this line: \"now\""},
        {"1 picture ../../etc/x", "moves:1: a picture's name is no path"},
        {"1 expect speed", "moves:1: expected what speed should be"},
    };
    for (const auto& [text, problem] : mistakes) {
        try {
            Script::Parse(text, "moves");
            // Reached only if Parse lets the line through. The message must match to the letter,
            // with lines counted from 1 and blank or comment lines included.
            ADD_FAILURE() << text;
        } catch (const std::runtime_error& error) { EXPECT_STREQ(error.what(), problem); }
    }
    // A misspelt action passes Parse and is noticed only when the line is carried out.
    Script misnamed = Script::Parse("0 press Atack", "moves");
    EXPECT_THROW(misnamed.Feed(0), std::runtime_error);
}

TEST_F(Scripts, DoWhatTheySayWhenTheySayIt) {
    double pressed = 0, released = 0;
    float turned = 0;
    std::vector<double> pictures;
    Script script = Script::Parse(
        "0.5 press Attack\n"
        "0.9 release Attack     # lines may stand in any order\n"
        "0.2 look 90 0 0.5\n"
        "1.2 look -30 0\n"
        "1 axis MoveY 0.5\n"
        "1.5 picture roofs");
    double now = 0;
    // Has to be set before the script is moved into Play. The callback reads the time that the
    // frame before left in now, which is already the start of the current frame: after frame 89 it
    // is 90 / 60 = 1.5.
    script.OnPicture = [&](const std::string& name) { pictures.push_back(now); };
    Play(std::move(script), 2, [&](double time) {
        now = time + FrameTime;
        if (Input::WasPressed("Attack")) pressed = time;
        if (Input::WasReleased("Attack")) released = time;
        turned += Input::Axis("LookX");
    });
    EXPECT_NEAR(pressed, 0.5, 1e-6);
    EXPECT_NEAR(released, 0.9, 1e-6);
    // 90 degrees spread over half a second, then 30 back at once.
    EXPECT_NEAR(turned, 60, 0.01f);
    EXPECT_EQ(Input::Axis("MoveY"), 0.5f);
    ASSERT_EQ(pictures.size(), 1u);
    EXPECT_NEAR(pictures[0], 1.5, 1e-6);
}

/// A line of a script is wrong when it logs an error.
TEST_F(Scripts, ExpectWhatTheSceneShows) {
    const Ref<SceneObject> hero = NewObject("hero");
    Watch::Add("speed", hero.Raw(), [] { return 50.5f; });
    Watch::Add("hero", hero.Raw(), [] { return "Flight"; });
    Watch::Add("pressed last", hero.Raw(), [] { return "a key"; });
    Watch::Add("wet", hero.Raw(), [] { return true; });
    Script::Offer("Golem", Delegate<void()>(hero.Raw(), [hero] { hero->Name += " meets a golem"; }));
    // Static because the reader is a plain function pointer, which cannot capture a local.
    static std::string logged;
    const Log::Reader reader = Log::SetReader(+[](Log::Level, const std::string& text) { logged += text + "\n"; });
    Log::Forget();
    Script::Parse(
        "0 expect speed > 50\n0 expect speed < 51\n0 expect speed 50.5\n0 expect hero Flight\n"
        "0 expect pressed last = a key\n0 expect wet true\n0 call Golem")
        .Feed(0);
    // An empty log means that these expectations held and the call found its offer.
    EXPECT_EQ(logged, "");
    EXPECT_EQ(hero->Name, "hero meets a golem");
    Script::Parse("0 expect speed > 60\n0 expect hero Fall\n0 expect heat < 1\n0 call Gollem").Feed(0);
    Log::SetReader(reader);
    // The text stops where the list of offers begins, since other code may have offers of its own.
    const std::string expected =
        "script:1: expected speed > 60, found 50.5\nscript:2: expected hero = Fall, found Flight\n"
        "script:3: expected heat < 1, found null\nscript:4: nobody offers \"Gollem\"; there are ";
    EXPECT_EQ(logged.substr(0, expected.size()), expected);
    // The search starts one character early, at the blank that ends the expected text, so that
    // Golem is found even as the first in the list.
    EXPECT_NE(logged.find(" Golem", expected.size() - 1), logged.npos) << "what there is";
    DestroyNow(hero);
}

}  // namespace
