/*
 * Lets a crate be hit at several speeds and tells from the newest AudioSource which clip was
 * played, if any. Speed picks the sound, and a minimum pause keeps sounds from following each
 * other too closely. The cases build on one another and must keep their order.
 */
#include "game/foundation/sound/CollideSFX.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "tests/Journal.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Impacts, SoundBySpeedAndNotTooOften) {
    Resources::Register(AssetRegistry::PathOf<AudioHolder>("knocks"), [] {
        const auto holder = std::make_shared<AudioHolder>();
        holder->containers = {{"soft", {NewTone(1, "soft")}}, {"hard", {NewTone(1, "hard")}}};
        return holder;
    });
    const auto thing = NewObject("crate")->Add<CollideSFX>();
    thing->Data = std::make_shared<CollideSFXData>();
    thing->Data->Impacts = {{{"knocks", "soft"}, {0, 4}}, {{"knocks", "hard"}, {0, 100}}};
    const ContactPoint point;
    struct {
        float Speed;
        double Pause;  // since the last
        const char* Heard;
    } const cases[] = {{1.9f, 1, ""}, {5, 0, "soft"}, {12, 0.05, ""}, {12, 0.1, "hard"}};
    // The silent hit at 1.9 m/s starts no pause, as the next one sounds in the same frame. After
    // "soft", 0.05 s is too soon; another 0.1 s makes 0.15 and "hard" is heard.
    for (const auto& [speed, pause, heard] : cases) {
        if (pause > 0) RunFrames(1, float(pause));
        const size_t before = AudioSource::All().size();
        static_cast<ContactListener&>(*thing).OnContactBegan({.Points = {&point, 1}, .Velocity = {0, -speed, 0}});
        const bool isHeard = AudioSource::All().size() > before;
        EXPECT_EQ(isHeard ? AudioSource::All().back()->Clip()->Name : "", heard) << speed << " m/s";
    }
    DestroyNow(thing->Object());
}
