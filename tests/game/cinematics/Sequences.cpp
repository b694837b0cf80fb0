// Sequences take the hero and the camera, and give them back however they end.
#include "content/sequences/Sequences.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"
#include "engine/platform/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/timeline/Tracks.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceManager.h"
#include "game/cinematics/SequenceProp.h"
#include "game/cinematics/flow/SequenceFlowMarker.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameLoadManager.h"
#include "game/view/CamControl.h"
#include "tests/Journal.h"
#include "tests/Near.h"

using namespace game;

namespace {

// Both keys begin with "test/", by which TearDownTestSuite finds them again and leaves the other
// entries alone.
constexpr const char *Key = "test/a second", *Next = "test/the next one";

class Sequences : public testing::Test {
protected:
    static void SetUpTestSuite() {
        SequenceHolder& holder = *SequenceHolder::Instance();
        holder.entries.push_back({Key, Make});
        holder.entries.push_back({Next, Make});
        // Keys are looked up in a cache, so it has to be built anew whenever the entries change.
        holder.RebuildCache();
    }
    static void TearDownTestSuite() {
        SequenceHolder& holder = *SequenceHolder::Instance();
        std::erase_if(holder.entries, [](const auto& entry) { return entry.Key.starts_with("test/"); });
        holder.RebuildCache();
    }

    /// A second in which the hero stands elsewhere.
    static Ref<SceneObject> Make() {
        // The place of the sequence is far from the hero at the origin, so the tests can tell by
        // his position who is in charge of him.
        const Ref<SequenceInstance> sequence = content::NewSequence("a second", {0, 0, 50});
        const Ref<SceneObject> hero = content::StandIn(sequence, "hero"), eye = content::StandIn(sequence, "eye");
        const Clip still(1, [](float) { return BodyPose(); });
        sequence->Object()->Get<Director>()->Timeline =
            Timeline(BodyTrack("hero", hero,
                               {{0,
                                 1,
                                 {still,
                                  [](float) {
            return Pose({3, 0, 0});
                                  }}}}),
                     ActTrack<CamControl>("eye", eye, {{0, 1, [](CamControl& rig, float) {
                                                            rig.Object()->SetLocalPosition({0, 1, -4});
                                                        }}}));
        sequence->autoBinds = {{0, AutoBindType::Player}, {1, AutoBindType::Camera}};
        // The sequence itself sits below this root, which is why tests that end its owner go up to
        // Root first.
        return sequence->Object()->Root();
    }

    void SetUp() override {
        Hero = content::AddHero(Vec3(0));
        View = content::AddCamera(Hero);
        Fader = NewObject("black")->Add<CanvasGroup>();
        Manager = Fader->Object()->Add<SequenceManager>();
        RunFrames(2);
        // The event is static and shared by all sequences. Each one that comes to its end puts its
        // key into the journal; one that is destroyed before does not.
        SequenceInstance::OnAnySequenceEnd.Add(Manager.Raw(), [](Ref<SequenceInstance> one) { Note(one->SourceKey); });
    }

    static Ref<SequenceInstance> PlayWithNext(const char* next) {
        const Ref<SequenceInstance> sequence = SequenceInstance::PlayFromKey(Key, false);
        // These are set after the start but before any frame has run; they matter only when the
        // sequence ends.
        sequence->PlayConnectedSequence = true;
        sequence->ConnectedSequenceKey = next;
        return sequence;
    }
    bool IsHeroFree() const {
        // Free means that everything taken was returned: the cutscene mode is off, the body hangs
        // below the hero again, the camera has no parent, and both are switched on.
        return !VyrnState::Instance()->cutsceneMode && Hero->AnimatedBody->Object()->IsBelow(*Hero->Object()) &&
               Hero->AnimatedBody->Object()->IsActive() && !View->Object()->Parent() && View->Object()->IsActive();
    }

    Ref<VyrnController> Hero;
    Ref<CamControl> View;
    Ref<CanvasGroup> Fader;
    Ref<SequenceManager> Manager;
};

}  // namespace

TEST_F(Sequences, TakeTheHeroAndGiveHimBack) {
    const Ref<SequenceInstance> sequence = SequenceInstance::PlayFromKey(Key, false);
    // A frame lasts a tenth of a second here, so this is the middle of the one-second sequence.
    RunFrames(5);
    EXPECT_TRUE(VyrnState::Instance()->cutsceneMode);
    // The sequence stands at z 50 and its pose adds 3 in x; the camera below sits 4 behind that
    // point and 1 above, at z 46.
    ExpectNear(Hero->AnimatedBody->Object()->Position(), {3, 0, 50});
    ExpectNear(View->Object()->Position(), {0, 1, 46});
    EXPECT_EQ(sequence->Object()->Parent()->Children().size(), 3u) << "the stand-ins have gone";
    RunFrames(10);
    EXPECT_TRUE(IsHeroFree());
    // The reference turns false once the sequence is destroyed, which the end does without being
    // asked.
    EXPECT_FALSE(sequence);
    EXPECT_EQ(TakeJournal(), Key);
}

TEST_F(Sequences, GiveHimBackWhateverEndsThem) {
    const std::pair<const char*, void (*)(SequenceInstance&)> ends[] = {
        {"DestroySequence", [](SequenceInstance& one) { one.DestroySequence(); }},
        {"its owner goes", [](SequenceInstance& one) { Destroy(Ref<SceneObject>(one.Object()->Root())); }},
        {"its owner goes now", [](SequenceInstance& one) { DestroyNow(Ref<SceneObject>(one.Object()->Root())); }},
        {"its owner is switched off", [](SequenceInstance& one) { one.Object()->Root()->SetActive(false); }},
    };
    for (const auto& [name, end] : ends) {
        // Each has a successor, so a wrong ending would show twice: as a key in the journal and as
        // a hero who is taken once more.
        const Ref<SequenceInstance> sequence = PlayWithNext(Next);
        RunFrames(5);
        end(*sequence);
        RunFrames(2);
        EXPECT_TRUE(IsHeroFree()) << name;
        // An end forced from outside is not told, so the successor must not begin either.
        EXPECT_EQ(TakeJournal(), "") << name;
    }
}

TEST_F(Sequences, FollowEachOtherWhileTheHeroWaits) {
    PlayWithNext(Next);
    // After 1.3 seconds the first is over and has been told, but the hero must not be let go
    // before the second begins.
    RunFrames(13);
    EXPECT_TRUE(VyrnState::Instance()->cutsceneMode);
    EXPECT_EQ(TakeJournal(), Key);
    RunFrames(60);
    EXPECT_TRUE(IsHeroFree());
    EXPECT_EQ(Fader->Alpha, 0);
    EXPECT_EQ(TakeJournal(), Next);
}

TEST_F(Sequences, OneThatBeginsAtTheEndOfAnotherKeepsTheHero) {
    const Ref<SequenceInstance> first = SequenceInstance::PlayFromKey(Key, false);
    // The second takes the hero while the first is still ending. What the first gives back
    // afterwards must not undo that.
    first->_onEnd.Add(Manager.Raw(), [] { SequenceInstance::PlayFromKey(Next, false); });
    RunFrames(15);
    EXPECT_FALSE(first);
    EXPECT_TRUE(VyrnState::Instance()->cutsceneMode);
    // The same place as in the first: the second has the hero in its pose, and not merely the mode
    // switched on.
    ExpectNear(Hero->AnimatedBody->Object()->Position(), {3, 0, 50});
    RunFrames(12);
    EXPECT_TRUE(IsHeroFree());
}

TEST_F(Sequences, OneThatFollowsAFadeKeepsItsBlack) {
    // Spawned asleep, so that the end fade can be set before anything plays; WakeUp and Play then
    // have to be called by hand, in this order.
    const Ref<SequenceInstance> first = SequenceHolder::Spawn(Key, true);
    first->UseEndFade = true;
    first->_onEnd.Add(Manager.Raw(), [] { SequenceInstance::PlayFromKey(Next, true); });
    first->WakeUp();
    first->Play();
    RunFrames(20);  // the city is made whole behind it
    EXPECT_FALSE(first);
    // The first has faded to black and is gone. Its end must not lift the black, since the second
    // still needs it.
    EXPECT_EQ(Fader->Alpha, 1);
    RunFrames(40);
    EXPECT_EQ(Fader->Alpha, 0);
    EXPECT_TRUE(IsHeroFree());
}

TEST_F(Sequences, BetweenTwoOfThemNothingOfTheGameIsSeen) {
    const Ref<SequenceInstance> first = SequenceInstance::PlayFromKey(Key, false);
    first->_onEnd.Add(Manager.Raw(), [] { SequenceInstance::PlayFromKey(Next, true); });
    while (first) RunFrames(1);
    // The loop stops at the very first frame without the first sequence, and the picture must be
    // black already: a fade that only starts now would show the game.
    EXPECT_EQ(Fader->Alpha, 1);
    RunFrames(50);
    EXPECT_EQ(Fader->Alpha, 0);
    EXPECT_TRUE(IsHeroFree());
}

TEST_F(Sequences, AMissingOneLocksNothing) {
    PlayWithNext("nobody knows this one");
    // This listener runs behind the one from SetUp, so the key comes first. By the time the end is
    // told, the missing successor has been struck off, and whoever listens does not wait for it.
    SequenceInstance::OnAnySequenceEnd.Add(
        Manager.Raw(), [](Ref<SequenceInstance> one) { Note(one->PlayConnectedSequence ? "goes on" : "is all"); });
    RunFrames(15);
    EXPECT_TRUE(IsHeroFree());
    EXPECT_EQ(TakeJournal(), std::string(Key) + ", is all");
}

TEST_F(Sequences, WhoHasLostAfterwardsSeesOnlyTheEndUntilTomorrow) {
    // Noon is far from midnight, so the plays below all fall on one day and adding 24 hours surely
    // reaches the next.
    Clock::Set(Moment::Of({.Year = 2030, .Month = 5, .Day = 6, .Hour = 12}, Zone::Local));
    const auto firstTime = [](const char* key) {
        const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(key, true);
        // Adds the marker at 0.6 from which a repeated sequence starts; the sequence from Make has
        // none.
        sequence->Object()->Get<Director>()->Timeline.Tracks.push_back(std::make_unique<MarkerTrack>(
            "marks", std::vector<Marker>{{0.6, SequenceFlowMarker{.label = SequenceInstance::AgainMarker}}}));
        sequence->WakeUp();
        sequence->Play();
        // Read before any frame runs, so this is where Play began: 0 for the whole sequence, 0.6
        // for only its end. The frames that follow let it finish.
        const double time = sequence->Object()->Get<Director>()->Time();
        RunFrames(15);
        return time;
    };
    EXPECT_EQ(firstTime(Key), 0);
    EXPECT_EQ(firstTime(Key), 0.6) << "again";
    // Another sequence in between makes the first count as new again, so the next line expects 0.
    EXPECT_EQ(firstTime(Next), 0);
    EXPECT_EQ(firstTime(Key), 0) << "he has won meanwhile";
    Clock::Set(Clock::Now() + 24 * 60 * 60.0);
    // Key was also the last one played, so on the same day this would give 0.6; only the new date
    // makes it 0.
    EXPECT_EQ(firstTime(Key), 0) << "on another day";
    // The clock is shared, so it must not stay set for later tests.
    Clock::FollowSystem();
}

TEST_F(Sequences, OfTwoAtOnceTheLaterOneIsShownAndBothAreToldToBeOver) {
    SequenceInstance::PlayFromKey(Key, true);
    SequenceInstance::PlayFromKey(Next, true);
    // No frame has run yet: the first is told to be over as soon as the second is asked for, so
    // nobody waits for it in vain.
    EXPECT_EQ(TakeJournal(), Key);
    RunFrames(60);
    EXPECT_EQ(TakeJournal(), Next);
    EXPECT_TRUE(IsHeroFree());
}

TEST_F(Sequences, NobodyHurtsOrThrowsHimFromTheFirstMomentOn) {
    const float health = VyrnState::Instance()->Health;
    // Called before each frame while the manager is busy, and so before the first one, too, when
    // the sequence has been asked for but shows nothing yet.
    const auto strike = [&] { Hero->BigHitReaction({0, 0, 5}, {0, 0, -60}, true, true, ""); };
    SequenceInstance::PlayFromKey(Key, true);
    while (Manager->IsBusy()) strike(), Hero->TakeDamage(5), RunFrames(1);
    EXPECT_TRUE(IsHeroFree());
    ExpectNear(Hero->Object()->Position() * Vec3(1, 0, 1), {0, 0, 0}, 0.5f);  // he only falls: there is no ground
    EXPECT_EQ(VyrnState::Instance()->Health, health);
}

TEST_F(Sequences, OneThatVanishesBehindTheBlackLeavesThePicture) {
    PlayWithNext(Next);
    RunFrames(20);
    // After two seconds the first is over and the second waits behind the black.
    EXPECT_EQ(Fader->Alpha, 1);
    // Make gives both sequences the same name, so this finds whichever of them is there at the
    // moment.
    SequenceHolder::FindSequence(Scene::Find("a second"))->DestroySequence();
    RunFrames(30);
    EXPECT_TRUE(IsHeroFree());
    EXPECT_EQ(Fader->Alpha, 0);
}

TEST_F(Sequences, OneThatCannotPlayLeavesThePicture) {
    const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(Key, true);
    // Without a director it can never come to an end by itself. The manager has to notice, remove
    // it and lift the black again.
    DestroyNow(Ref<Component>(sequence->Object()->Get<Director>()));
    Manager->FadeToSequenceInstanced(sequence);
    RunFrames(40);
    EXPECT_FALSE(sequence);
    EXPECT_EQ(Fader->Alpha, 0);
}

TEST_F(Sequences, HoldTheirLastPictureUntilReleased) {
    const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(Key, true);
    // Spawned with true it stays switched off until WakeUp, which leaves time to set the values
    // below.
    EXPECT_FALSE(sequence->Object()->IsActive());
    sequence->HoldWithoutExit = true;
    sequence->UseEndFade = true;
    sequence->WakeUp();
    sequence->Play();
    // Three seconds, far beyond the length of one: it holds its last picture, and the end fade
    // must not have begun.
    RunFrames(30);
    EXPECT_TRUE(sequence->IsHolding());
    EXPECT_EQ(Fader->Alpha, 0);
    sequence->StopHold();
    RunFrames(8);
    // The fade starts with StopHold and takes about a second, so after eight frames it is near
    // 0.8. The sequence still runs and keeps the hero until the black is complete.
    EXPECT_NEAR(Fader->Alpha, 0.8f, 0.15f);
    EXPECT_TRUE(sequence->IsRunning());
    RunFrames(30);
    EXPECT_TRUE(IsHeroFree());
    EXPECT_EQ(Fader->Alpha, 0);
    EXPECT_EQ(TakeJournal(), Key);
}

TEST_F(Sequences, TheLastOneToAskForTheBlackGetsIt) {
    Manager->InstantBlack(true);
    // Two fades on one value: this one is only 0.3 seconds old when the opposite one starts. If
    // both went on, the older would pull against the newer and the black would not reach 1.
    Manager->StartRoutine(Manager->FadeFromBlack(1));
    RunFrames(3);
    Manager->StartRoutine(Manager->FadeToBlack(1));
    RunFrames(12);
    EXPECT_EQ(Fader->Alpha, 1);
    Manager->FadeOut();
    RunFrames(18);
    EXPECT_EQ(Fader->Alpha, 0);
}

TEST_F(Sequences, TheEndGetsNoDarkerWhileItIsPaused) {
    const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(Key, true);
    sequence->UseEndFade = true;
    sequence->WakeUp();
    sequence->Play();
    RunFrames(6);
    sequence->Object()->Get<Director>()->Pause();
    RunFrames(1);
    const float dark = Fader->Alpha;
    // The end fade lies within the last part of the sequence, so at 0.6 seconds it is about half
    // done.
    EXPECT_NEAR(dark, 0.5f, 0.11f);
    RunFrames(20);
    // The fade follows the time of the director and not that of the frames: while it stands still,
    // the value must not change at all.
    EXPECT_EQ(Fader->Alpha, dark);
    // A paused sequence never ends by itself, so it is destroyed here.
    sequence->DestroySequence();
}

TEST_F(Sequences, ASessionBeginsAfterItsIntroEvenIfThatVanishes) {
    for (const bool vanishes : {false, true}) {
        const auto session = NewObject("session")->Add<GameLoadManager>();
        session->FreeMode = true;
        session->StartUpIntros = {{.Key = Key}};
        session->Load();
        RunFrames(12);
        EXPECT_EQ(session->State, SessionState::Intro);
        // DestroySequence tells no end, so a session that only listened for that event would stay
        // in its intro for ever.
        if (vanishes) SequenceHolder::FindSequence(Scene::Find("a second"))->DestroySequence();
        RunFrames(60);
        EXPECT_EQ(session->State, SessionState::FreeRoam) << vanishes;
        EXPECT_TRUE(IsHeroFree());
        DestroyNow(session->Object());
    }
}

// ---- how they are found ----

TEST(SequenceHolders, OfTwoWithOneKeyTheFirstCounts) {
    const Ref<SceneObject> first = NewTemplate("first"), second = NewTemplate("second");
    const auto holder = SequenceHolder::Instance();
    // The entries of the game are set aside and put back at the end; the cache is rebuilt both
    // times.
    const std::vector<SequenceHolder::Entry> offered = std::exchange(
        holder->entries, {{"storm", [=] { return first; }, "sky"}, {"storm", [=] { return second; }}, {"empty", {}}});
    holder->RebuildCache();
    EXPECT_EQ(SequenceHolder::Get("storm"), first);
    // Keys are compared with their case, unlike the labels in a sequence flow.
    EXPECT_FALSE(SequenceHolder::Contains("Storm"));
    // An entry without a function is still listed among the keys below, but it does not count as
    // contained. The doubled key is listed once.
    EXPECT_FALSE(SequenceHolder::Contains("empty"));
    EXPECT_FALSE(SequenceHolder::Spawn("storm", true)) << "nothing plays in it";
    EXPECT_EQ(SequenceHolder::GetKeys(), (std::vector<std::string>{"storm", "empty"}));
    EXPECT_EQ(SequenceHolder::GetGroups(), (std::vector<std::string>{"sky", "Ungrouped"}));
    holder->entries = offered;
    holder->RebuildCache();
}

// ---- what they hold ----

TEST(SequenceProps, KeepTheirBone) {
    const Ref<SceneObject> stage = NewObject("stage");
    const auto rig = [&](const char* name, std::initializer_list<const char*> bones) {
        Ref<SceneObject> bone = NewObject(name, stage);
        const Ref<SceneObject> root = bone;
        for (const char* next : bones) bone = NewObject(next, bone);
        return root;
    };
    struct Case {
        const char *HangsOn, *Override, *Expected;
    };
    for (const Case& c : {Case{"arm/hand", "", "hand"},
                          {"", "", "actor"},
                          {"arm", "", "actor"},  // he has none: at his root
                          {"arm/hand", "thumb", "thumb"}}) {
        const Ref<SceneObject> standIn = rig("stand-in", {"arm", "hand"}),
                               actor = rig("actor", {"body", "hand", "thumb"});
        const Ref<SceneObject> bone = *c.HangsOn ? standIn->Find(c.HangsOn) : standIn;
        const auto phone = NewObject("phone", bone)->Add<SequenceProp>();
        phone->Object()->SetLocalPosition({0, 0.1f, 0});
        phone->OverrideBoneName = c.Override;
        actor->SetPosition({5, 0, 0});
        phone->Transfer(standIn, actor);
        EXPECT_EQ(phone->Object()->Parent()->Name, c.Expected) << c.HangsOn;
        ExpectNear(phone->Object()->LocalPosition(), {0, 0.1f, 0});
    }
    DestroyNow(stage);
}
