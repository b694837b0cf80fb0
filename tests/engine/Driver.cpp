/*
 * Runs the driver without a window and checks what it leaves: pictures, a record of watched
 * values, timings and a count of errors. A component made while the driver lives supplies
 * something to watch or an error to count. The driver stands in a block of its own, and the files
 * and the final count are read only after that block has ended and the driver is gone.
 */
#include "engine/Driver.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Files.h"
#include "engine/platform/Picture.h"
#include "engine/platform/Watch.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class Walker : public Component {
public:
    float Way = 0;

private:
    void OnEnabled() override {
        // The value is registered under its owner and read through this, so it must go when the
        // component does; the last check of the test asks for that.
        Watch::Add("way", this, [this] { return Way; });
    }
    void OnFrame() override { Way += 3 * Time::Delta(); }
};

TEST(Drivers, LeavePicturesStateAndTimingsBehind) {
    const std::filesystem::path out = Files::User() / "driver";
    for (int run = 0; run < 2; ++run) {  // a second one starts as fresh as the first
        // Removes what an earlier run left, so that old files cannot pass for new ones.
        std::filesystem::remove_all(out);
        {
            Driver driver({.Headless = true,
                           .FramesPerSecond = 50,
                           .Size = {64, 32},
                           .Script = Script::Parse("0.2 picture early\n1 quit"),
                           .Out = out});
            NewObject("walker")->Add<Walker>();
            driver.Run(0.5);
            // Half a second at 50 frames is 25 steps of 0.02 s; at 3 a second they add up to 1.5.
            // The next Run goes on from there until the script quits at 1 s.
            EXPECT_NEAR(*Watch::Read("way").Number(), 1.5, 1e-4);
            driver.Run();
        }
        for (const char* name : {"early.png", "end.png"}) {
            const std::optional<Picture> picture = Picture::Load(out / name);
            ASSERT_TRUE(picture) << name;
            EXPECT_EQ(picture->Width, 64);
            EXPECT_EQ(picture->Height, 32);
        }
        const std::string state = Files::Read(out / "state.jsonl").value();
        EXPECT_EQ(std::ranges::count(state, '\n'), 11);
        // The last brace that opens begins the last line, provided that line holds no object
        // within its object.
        const Json last = Json::Parse(state.substr(state.rfind('{'))).value();
        EXPECT_EQ(last["time"].Number(), 1);
        EXPECT_NEAR(last["way"].Number().value(), 3, 1e-4);
        const Json timings = Json::Parse(Files::Read(out / "timings.json").value()).value();
        // One second has 50 steps, and with both its ends counted there are 51 frames.
        EXPECT_EQ(timings["frames"].Whole(), 51);
        EXPECT_TRUE(Watch::Read("way").IsNull());  // it went with its object
    }
}

TEST(Drivers, CountErrorsAlsoThoseOfTheEnd) {
    struct Sore : Component {
        // Raised only when the object is destroyed. The count is therefore 0 after Run and 1 once
        // the driver's end has taken the object with it.
        void OnDestroyed() override { Log::Error("expected by this test"); }
    };
    {
        Driver driver({.Headless = true, .Seconds = 0.1, .FramesPerSecond = 50, .Size = {8, 8}});
        NewObject("sore")->Add<Sore>();
        driver.Run();
        EXPECT_EQ(Driver::Errors(), 0);
    }
    EXPECT_EQ(Driver::Errors(), 1);
}

}  // namespace
