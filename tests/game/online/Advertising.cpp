// Films that pay for something: when one may show, what it gives, and what stays behind when none comes.
#include "engine/audio/AudioListener.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Network.h"
#include "engine/platform/services/StandIns.h"
#include "engine/scene/SceneObject.h"
#include "game/online/ads/AdsManager.h"
#include "game/online/ads/TavroAdUnit.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

/// A company that answers in the next frame.
class Advertising : public testing::Test {
protected:
    // Preferences go first, so nothing that an earlier test stored counts here. Without delay an
    // answer comes in the next frames, and without grace a film may show from the start.
    Advertising() {
        engine::Preferences::DeleteAll();
        engine::Network::Pretend = true;
        StandIns::Delay = 0;
        Manager = engine::NewObject("ads")->Add<AdsManager>();
        Manager->AppKey = "test";
        Manager->SessionGrace = 0;
    }
    ~Advertising() override {
        // All of these are static and would reach into later tests, above all ShowFilm, which may
        // hold references to the locals of a test that is over.
        StandIns::ShowFilm = nullptr;
        StandIns::NextAdLoadError.reset();
        StandIns::Delay = 0.2;
        engine::Network::Pretend.reset();
        if (Manager) DestroyNow(Manager->Object());
    }
    template <class T>
    Ref<T> Unit() {
        const Ref<T> unit = engine::NewObject("unit")->Add<T>();
        unit->AdUnitId = "unit";
        unit->QuietMode = true;
        return unit;
    }
    /// Asks, and notes the answer.
    static void Ask(TavroAdUnit& unit, const char* what = "film") {
        // The answer may come inside this call or many frames later. Only the pointer to the word
        // is kept, so it has to be a literal.
        unit.Show("", {&unit, [what](bool success) { Note(engine::Concat(what, success ? " seen" : " not seen")); }});
    }

    Ref<AdsManager> Manager;
};

}  // namespace

TEST_F(Advertising, IsPaidForByWatchingToTheEnd) {
    std::function<void(bool)> leave;
    // This film has no end of its own. It keeps the callback, and the test decides when the player
    // leaves and whether he has seen it all.
    StandIns::ShowFilm = [&](Ads::Kind, const std::string&, std::function<void(bool)> done) {
        leave = std::move(done);
    };
    const Ref<TavroRewardedAd> unit = Unit<TavroRewardedAd>();
    unit->OnRewardEarned.Add(unit.Raw(), [] { Note("reward"); });
    RunFrames(5);
    for (const bool seen : {false, true}) {
        Ask(*unit);
        // Refused at once, which is why the second one stands before the first in the journal.
        Ask(*unit, "second");  // while the first one is on its way
        RunFrames(3);
        ASSERT_TRUE(unit->IsShowing());
        EXPECT_EQ(engine::AudioListener::Volume.Ads, 0);
        leave(seen);
        EXPECT_EQ(engine::AudioListener::Volume.Ads, 1);
        RunFrames(3);
    }
    // The reward comes after the answer, and only in the round where the film was seen to its end.
    EXPECT_EQ(TakeJournal(), "second not seen, film not seen, second not seen, film seen, reward");
}

TEST_F(Advertising, ComesRarely) {
    Manager->MaxInterstitialsPerSession = 2;
    const Ref<TavroInterstitialAd> unit = Unit<TavroInterstitialAd>();
    const Ref<TavroRewardedAd> rewarded = Unit<TavroRewardedAd>();
    RunFrames(5);
    // Waits in steps of one second, asks, and gives four short frames for film and answer. Reading
    // the journal also empties it for the next call.
    const auto showAfter = [&](int seconds) {
        RunFrames(seconds, 1);
        Ask(*unit);
        RunFrames(4);
        return TakeJournal() == "film seen";
    };
    EXPECT_TRUE(showAfter(0));
    EXPECT_FALSE(showAfter(58));
    // Without this film the next try would come about 64 s after the first one and would be
    // allowed. It starts the pause anew, so 5 s are too few, and the 60 s that follow are enough.
    Ask(*rewarded);
    RunFrames(4);
    TakeJournal();
    EXPECT_FALSE(showAfter(5)) << "a film that he asked for counts, too";
    EXPECT_TRUE(showAfter(60));
    EXPECT_FALSE(showAfter(100)) << "there are two in a run";
    // Two have been shown, but 0 means no limit, so nothing stands in the way any more.
    Manager->MaxInterstitialsPerSession = 0;
    EXPECT_EQ(Manager->InterstitialGate(), AdResult::None);
    AdsManager::SetAdsRemoved(true);
    EXPECT_EQ(Manager->InterstitialGate(), AdResult::AdsRemoved);
}

TEST_F(Advertising, WhoWaitsInVainIsFreeAgain) {
    StandIns::NextAdLoadError = AdError{7, "nothing there"};
    const Ref<TavroRewardedAd> unit = Unit<TavroRewardedAd>();
    // The failed load must not be tried again by itself during this test, so both delays go far
    // beyond it.
    unit->RetryDelay = unit->MaxRetryDelay = 1000;
    RunFrames(5);
    EXPECT_FALSE(unit->IsReady());

    StandIns::Delay = 1000;
    Ask(*unit);
    // 90 frames are 9 s and bring no answer; 15 more make 10.5 s, and the waiting is given up.
    RunFrames(90);
    EXPECT_EQ(TakeJournal(), "");
    RunFrames(15);
    EXPECT_EQ(TakeJournal(), "film not seen") << "ten seconds are enough";

    Ask(*unit, "left");
    RunFrames(2);
    // Switching the unit off answers whoever waits within the same call, as no frame runs before
    // the journal is read. The offline question below is answered at once in the same way.
    unit->Object()->SetActive(false);
    EXPECT_EQ(TakeJournal(), "left not seen");
    engine::Network::Pretend = false;
    unit->Object()->SetActive(true);
    Ask(*unit, "offline");
    EXPECT_EQ(TakeJournal(), "offline not seen");
    EXPECT_EQ(engine::AudioListener::Volume.Ads, 1);
}

TEST_F(Advertising, LoadsAgainAfterAFailure) {
    StandIns::NextAdLoadError = AdError{509, "no fill"};
    const Ref<TavroRewardedAd> unit = Unit<TavroRewardedAd>();
    RunFrames(5);
    unit->Object()->SetActive(false);  // whoever waited to try again no longer does
    unit->Object()->SetActive(true);
    RunFrames(3);
    EXPECT_TRUE(unit->IsReady());
    // An error is used up by one load. A film is ready now, so Ask shows it, and it is the load
    // after it that fails. Four frames later nothing is ready, but within 3 s the unit has tried
    // again by itself.
    StandIns::NextAdLoadError = AdError{509, "no fill"};
    Ask(*unit);
    RunFrames(4);
    EXPECT_FALSE(unit->IsReady());
    RunFrames(26);
    EXPECT_TRUE(unit->IsReady());
}
