/*
 * Lets a SubtitlePlayer speak two-second tones and compares the text it writes with what should be
 * heard at that moment. Three tests hand it lines through Add; the last leaves that to a
 * SubtitleTrack on a Director and follows the sound source made for it. Time passes only through
 * Run, in frames of 0.1 s.
 */
#include "engine/FrameLoop.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/cinematics/subtitles/SubtitleTrack.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

/// Somebody who says two sentences in two seconds, before a text that shows them.
class Subtitles : public testing::Test {
protected:
    Subtitles() {
        const Ref<SceneObject> words = NewObject("words", Root);
        words->Add<RectTransform>();
        Words = words->Add<Text>();
        Player = Root->Add<SubtitlePlayer>();
        Player->text = Words;
        Mouth = NewObject("mouth", Root)->Add<AudioSource>();
    }
    ~Subtitles() override { DestroyNow(Root); }

    static std::shared_ptr<SubtitleData> Line(const std::string& first, const std::string& second, float from = 0) {
        const auto line = std::make_shared<SubtitleData>();
        line->audioClip = NewTone(2);
        // The times are shares of the clip, not seconds: with 0.2 and 0.5 on a tone of 2 s the
        // sentences begin at 0.4 s and 1 s.
        line->subtitles = {{from, std::make_shared<Sentence>(first)}, {0.5f, std::make_shared<Sentence>(second)}};
        return line;
    }
    static void Run(float seconds) {
        // The small margin keeps rounding in the sum from adding a frame: 0.2 is two frames.
        for (float t = 0; t < seconds - 1e-3f; t += 0.1f) FrameLoop::Run(0.1);
    }

    Ref<SceneObject> Root = NewObject("street");
    Ref<Text> Words;
    Ref<SubtitlePlayer> Player;
    Ref<AudioSource> Mouth;
};

}  // namespace

TEST_F(Subtitles, FollowTheVoice) {
    const auto speaker = std::make_shared<Sentence>("Otto");
    Player->Add(Line("Wait.", "Come back!", 0.2f), Mouth, speaker, -1);
    Run(0.2f);
    EXPECT_EQ(Words->Get(), "") << "nobody says anything yet";
    Run(0.4f);
    EXPECT_EQ(Words->Get(), "Otto: Wait.");
    Run(0.6f);
    EXPECT_EQ(Words->Get(), "Otto: Come back!");
    Run(1.2f);
    EXPECT_EQ(Words->Get(), "");
    EXPECT_TRUE(Player->currentSubtitles().empty());
}

TEST_F(Subtitles, ANewLineCutsOffWhatTheSameMouthSaid) {
    Player->Add(Line("One", "one"), Mouth, nullptr, -1);
    Player->Add(Line("Two", "two"), Mouth, nullptr, -1);
    // Without a mouth the player makes a source under its own object, so this line cuts off
    // nobody.
    Player->Add(Line("Three", "three"));
    Run(0.2f);
    EXPECT_EQ(Words->Get(), "Two\nThree");
    Player->SubtitleMode = SubtitleMode::Cutscene;
    Run(0.1f);
    EXPECT_EQ(Words->Get(), "");
    EXPECT_TRUE(Mouth->IsPlaying()) << "who doesn't read still hears";
    Run(2);
    Run(0.1f);
    // What remains are "words" and "mouth".
    EXPECT_EQ(Player->Object()->Children().size(), 2u) << "the player's own source is gone";
}

TEST_F(Subtitles, ShowTheLastTwoWhoSpeak) {
    for (const char* const line : {"One", "Two", "Three", "Two"}) Player->Add(Line(line, line));
    Run(0.2f);
    EXPECT_EQ(Words->Get(), "Three\nTwo");
}

TEST_F(Subtitles, SequencesKeepTheirVoicesInStep) {
    const auto director = NewObject("sequence", Root)->Add<Director>();
    director->Timeline = Timeline(SubtitleTrack("otto", {{0.5, 2.5, {Line("Wait.", "Come back!")}}}));
    director->Play();
    Run(0.8f);
    EXPECT_EQ(Words->Get(), "Wait.");
    const Ref<AudioSource> voice = Player->Object()->Children().back()->Get<AudioSource>();
    // The voice's clock is the director's less the clip's start, 0.8 - 0.5 = 0.3; the tolerance is
    // about one frame.
    EXPECT_NEAR(voice->ClipTime(), 0.3f, 0.11f);
    director->SetTime(1.9);
    Run(0.1f);
    EXPECT_EQ(Words->Get(), "Come back!");
    EXPECT_NEAR(voice->ClipTime(), 1.5f, 0.11f);
    director->Pause();
    EXPECT_FALSE(voice->IsPlaying());
    EXPECT_EQ(Words->Get(), "");
    director->Resume();
    Run(0.2f);
    EXPECT_TRUE(voice->IsPlaying());
    Run(1);
    // By now the director is past 2.5, where the clip ends, and the source may be gone already, so
    // the reference is tested first.
    EXPECT_FALSE(voice && voice->IsPlaying());
    EXPECT_EQ(Words->Get(), "");
    DestroyNow(director->Object());
    Run(0.1f);
    EXPECT_FALSE(voice) << "each showing would leave one behind";
}
