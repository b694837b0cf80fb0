// The films of the story, each as the player gets it.
#include "content/story/Films.h"
#include "content/scenes/game/GameScene.h"
#include "content/sounds/SoundLibrary.h"
#include "content/staging/Film.h"
#include "content/texts/Texts.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/view/CamControl.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <set>

using namespace content;
using namespace engine;
using staging::Screenplay, staging::StoryFilm;

TEST(StoryFilms, HaveATextForEachLineAndALineForEachText) {
    const TextFile& english = TextFile::Of(game::Language::EN);
    // The transparent comparison lets contains() take a string_view below without making a string
    // of it.
    std::set<std::string, std::less<>> spoken;
    for (const game::SequenceHolder::Entry& entry : game::SequenceHolder::Entries()) {
        const Ref<staging::Film> film = entry.Prefab.Get()->FirstInChildren<staging::Film>(true);
        // Entries whose prefab holds no Film have no script to read, so they say nothing here.
        if (!film) continue;
        // Each film is written onto a stage of its own, which is destroyed once the lines are
        // read, so the films cannot get in each other's way.
        const Ref<SceneObject> stage = NewObject("stage");
        Screenplay script(stage, Screenplay::For::Rehearsal);
        film->Write(script);
        for (const Screenplay::Line& line : script.Lines()) {
            const std::string key = "subtitle/film/" + line.Key;
            EXPECT_EQ(english.Find(key), line.Words) << key;
            spoken.insert(key);
        }
        DestroyNow(stage);
    }
    // The other direction: a text that no film has asked for by now is left over. This must wait
    // until all entries have been gone through.
    for (const std::string_view key : english.KeysBelow("subtitle/film/"))
        EXPECT_TRUE(spoken.contains(key)) << "nobody says " << key;
}

namespace {

class StoryFilmsPlayed : public testing::Test {
protected:
    static void SetUpTestSuite() { SoundLibrary::Register(); }
    void SetUp() override {
        // The hero comes first, because the camera and the sky are given him.
        Hero = AddHero(Vec3(0));
        View = AddCamera(Hero);
        AddSky(Hero);
        AddHud();
        RunFrames(2);
        Manager = game::SequenceManager::Instance();
        Fader = Manager->SequenceFader;
        // Each sequence that ends puts its key into the journal. The tests can thus see which ones
        // were reported as over, and in which order.
        game::SequenceInstance::OnAnySequenceEnd.Add(Manager.Raw(),
                                                     [](Ref<game::SequenceInstance> one) { Note(one->SourceKey); });
        // Emptied and connected last, so errors logged while the scene was being set up are not
        // blamed on a film.
        Complaints.clear();
        _reader = Log::SetReader([](Log::Level level, const std::string& text) {
            if (level == Log::Level::Error) Complaints += text + "\n";
        });
    }
    // The former reader comes back, or errors of later tests would still be gathered in
    // Complaints.
    void TearDown() override { Log::SetReader(_reader); }

    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> View;
    Ref<CanvasGroup> Fader;
    Ref<game::SequenceManager> Manager;
    // Static, since the log's reader captures nothing and has no way to the fixture.
    static inline std::string Complaints;

private:
    Log::Reader _reader = nullptr;
};

}  // namespace

TEST_F(StoryFilmsPlayed, LeaveTheHeroFreeAndThePictureClear) {
    // Each picture moves a film on by at least a sixteenth of its length, up to the last quarter
    // of a second, which runs at its own pace. A film of 8 s goes on by half seconds to 7.75 and
    // then plays to its end.
    constexpr double Last = 0.25, Steps = 16;  // seconds of each that are played; so many pictures of all before
    constexpr int Patience = 100;              // frames
    for (const StoryFilm* film : StoryFilm::All()) {
        game::SequenceInstance::PlayFromKey(film->Key, false);
        std::string expected = film->Key;
        // A film that leads into another must report both ends, first its own and then the
        // other's, which the journal joins with a comma.
        if (film->How.Next) expected += std::string(", ") + film->How.Next;
        // Ends when nothing plays any more. A film that never finishes uses up the patience and
        // then fails the IsBusy check below, so it cannot hang the test.
        for (int frame = 0; frame < Patience && Manager->IsBusy(); ++frame) {
            RunFrames(1);
            // Looked for anew after each picture, because a following film brings a sequence and a
            // director of its own, and between films there may be none.
            const Ref<game::SequenceInstance> playing = Scene::First<game::SequenceInstance>();
            const Ref<Director> director = playing ? playing->Object()->Get<Director>() : nullptr;
            // A film is left alone until its time has begun to run, and again in its last quarter
            // of a second, so its beginning and its end come about by ordinary frames. One shorter
            // than that is never moved.
            if (director && director->Time() > 0 && director->Time() < director->Duration() - Last)
                director->SetTime(
                    std::min(director->Time() + director->Duration() / Steps, director->Duration() - Last));
        }
        RunFrames(20);  // the black goes
        EXPECT_FALSE(Manager->IsBusy()) << film->Key;
        EXPECT_EQ(TakeJournal(), expected) << "have been told to be over";
        EXPECT_FALSE(game::VyrnState::Instance()->cutsceneMode) << film->Key;
        EXPECT_TRUE(Hero->AnimatedBody->Object()->IsBelow(*Hero->Object())) << film->Key;
        EXPECT_TRUE(Hero->CapsuleController->IsEnabled()) << film->Key;
        EXPECT_EQ(Fader->Alpha, 0) << film->Key;
        // The list is emptied as it is compared, so an error counts against the film that caused
        // it and not against the next.
        EXPECT_EQ(std::exchange(Complaints, ""), "") << film->Key;
    }
}

TEST_F(StoryFilmsPlayed, MayBeCutOffAtAnyMoment) {
    for (const StoryFilm* film : StoryFilm::All()) {
        const Ref<game::SequenceInstance> sequence = game::SequenceInstance::PlayFromKey(film->Key, false);
        const Ref<Director> director = sequence->Object()->Get<Director>();
        RunFrames(1);
        // A picture is run on either side of this jump: the first lets the film begin, the second
        // shows its middle, so the film is cut off in the midst of things and not before it has
        // done anything.
        director->SetTime(director->Duration() / 2);
        RunFrames(1);
        sequence->DestroySequence();
        // Gives the picture time to clear after the cut; the fader must have come back to 0 by
        // then.
        RunFrames(20);
        EXPECT_FALSE(game::VyrnState::Instance()->cutsceneMode) << film->Key;
        EXPECT_TRUE(Hero->AnimatedBody->Object()->IsBelow(*Hero->Object())) << film->Key;
        EXPECT_EQ(Fader->Alpha, 0) << film->Key;
        EXPECT_EQ(std::exchange(Complaints, ""), "") << film->Key;
    }
}

/// Chapters ask for them by these keys, and wait for the end of the second one of a pair.
TEST(StoryFilms, AreAllThereAndLeadIntoOneAnother) {
    using namespace films;
    // Without a Next the film must lead nowhere. Null is turned into an empty text below, so both
    // cases can be compared in one line.
    struct Case {
        const char *Key, *Next = nullptr;
    };
    // A film that follows another also has a row of its own, which says that the chain ends with
    // it: GraveKey leads to LabKey, and LabKey to nothing.
    for (const Case& c : std::initializer_list<Case>{{GraveKey, LabKey},
                                                     {LabKey},
                                                     {VyrnyDeathKey, VyrnBlasted},
                                                     {VyrnBlasted},
                                                     {IntroductionKey, VyrnBlasted},
                                                     {ParkKey},
                                                     {SuperPunchKey},
                                                     {ToSpaceKey},
                                                     {BeachKey},
                                                     {HeliMidKey},
                                                     {HeliEndKey},
                                                     {SkellyStartKey},
                                                     {SkellyDefeatedKey},
                                                     {SkellyTalkEndKey},
                                                     {NullemStartKey},
                                                     {MiraStartKey},
                                                     {MiraEndKey},
                                                     {AlienInvStartKey},
                                                     {AlienSpaceStartKey},
                                                     {AlienSpaceEndKey},
                                                     {LabLandKey},
                                                     {VyrnyScaredKey},
                                                     {LastPictureKey}}) {
        const Ref<game::SequenceInstance> film = game::SequenceHolder::GetSequence(c.Key);
        // The test stops here if the film is missing, as the next line reads from it.
        ASSERT_TRUE(film) << c.Key;
        EXPECT_EQ(film->PlayConnectedSequence ? film->ConnectedSequenceKey : "", c.Next ? c.Next : "") << c.Key;
    }
}

/// A rehearsal comes in the middle of play, and nothing of it may be seen.
TEST(StoryFilms, LeaveNothingBehindWhenTheyAreRehearsed) {
    // The roots are counted anew for each film, so whatever is left over is charged to the film
    // that left it.
    for (const StoryFilm* film : StoryFilm::All()) {
        const size_t before = Scene::Roots().size();
        staging::Rehearse(film->Write);
        EXPECT_EQ(Scene::Roots().size(), before) << film->Key;
    }
}
