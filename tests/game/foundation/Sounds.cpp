/*
 * Plays sounds out of a small registered table and follows the objects that carry them, then does
 * the same with the pools that reuse such objects. Time passes in frames of a tenth of a second,
 * which RunFrames advances and LifeOf counts. Sources made for one sound remove themselves, while
 * loops and pool parents have to be destroyed by the test that made them. The pause flag and the
 * time scale are global, so the fixture puts them back after each test.
 */
#include "game/foundation/sound/AudioPlayer.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/pooling/AudioPool.h"
#include "game/foundation/pooling/ParticlePool.h"
#include "game/foundation/pooling/SpawnedObjectTable.h"
#include "game/foundation/pooling/TimedObjectPool.h"
#include "tests/Journal.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

/// Content with a long sound, two steps, and one of several variants.
class SoundsInPlay : public testing::Test {
protected:
    // Runs once for the whole suite, as the registry is global. The holder is built by the
    // function given here, and the entry "any" holds a container instead of a plain clip.
    static void SetUpTestSuite() {
        Resources::Register(AssetRegistry::PathOf<AudioHolder>("test"), [] {
            const auto holder = std::make_shared<AudioHolder>();
            const auto variants = std::make_shared<SoundContainer>();
            variants->Clips = {NewTone(1)};
            holder->containers = {
                {"long", {NewTone(2)}}, {"step", {NewTone(1, "left"), NewTone(1, "right")}}, {"any", {variants}}};
            return holder;
        });
    }
    // Done here and not at the end of a test, because a failed ASSERT leaves the test early and
    // would hand a paused world to the next one.
    void TearDown() override {
        AudioListener::Paused = false;
        Time::Scale = 1;
    }
    /// How long the object of a source is there.
    static float LifeOf(const Ref<AudioSource>& source, float patience = 20) {
        // Counts frames until the reference turns empty because its object was destroyed. An empty
        // source gives 0. One that outlasts the patience gives exactly the patience: 8 s are 80
        // frames, and 80 / 10 is 8 again.
        int frames = 0;
        for (; source && frames < int(patience * 10); ++frames) RunFrames(1);
        return float(frames) / 10;
    }
};

}  // namespace

TEST_F(SoundsInPlay, AreCleanedUpWhenTheyAreOver) {
    struct {
        const char* Id;
        float Pitch, Seconds;
    } const cases[] = {{"long", 1, 2}, {"long", 0.5f, 4}, {"long", -1, 2},
                       {"long", 0, 2}, {"any", 2, 2.5f},  {"missing", 1, 5}};
    for (const auto& [id, pitch, seconds] : cases) {
        EXPECT_NEAR(LifeOf(AudioPlayer::PlayAudio("test", id, 0, Vec3(0), 1, pitch)), seconds, 0.15f)
            << id << ' ' << pitch;
        EXPECT_NEAR(LifeOf(AudioPlayer::PlayAudio("test", id, 0, 1, pitch)), seconds, 0.15f) << id << ' ' << pitch;
    }
    const Ref<AudioSource> loop = AudioPlayer::PlayAudioLoop("test", "long", 0);
    // Eight seconds are four times the length of the clip, so a loop is not cleaned up by the rule
    // for single sounds.
    EXPECT_EQ(LifeOf(loop, 8), 8);
    EXPECT_TRUE(loop->IsPlaying());
    DestroyNow(loop->Object());
    EXPECT_FALSE(AudioPlayer::PlayAudio(std::shared_ptr<SoundClip>()));
}

TEST_F(SoundsInPlay, OfMenusAreHeardInAPause) {
    const Ref<AudioSource> world = AudioPlayer::PlayAudio("test", "long", 0);
    AudioListener::Paused = true;
    Time::Scale = 0;
    const Ref<AudioSource> click = AudioPlayer::PlayAudioUnpausable("test", "step", 1);
    EXPECT_FALSE(AudioPlayer::PlayAudioUnpausable(AudioSelector()));
    RunFrames(5);
    // Frames still take their tenth of real time at a scale of 0. The menu sound has moved on by
    // 0.5 s while the one of the world hasn't begun.
    EXPECT_NEAR(click->ClipTime(), 0.5f, 0.11f);
    EXPECT_EQ(world->ClipTime(), 0);
    EXPECT_NEAR(LifeOf(click), 0.6f, 0.15f);
    EXPECT_NEAR(LifeOf(AudioPlayer::PlayAudioUnpausable("test", "missing", 0)), 5, 0.2f);
    // A sound held by the pause still counts as playing, and its object isn't cleaned up although
    // more than its 2 s have passed.
    EXPECT_TRUE(world->IsPlaying());
    DestroyNow(world->Object());
}

TEST_F(SoundsInPlay, FadeAndAreAsLoudAsBeforeTheNextTime) {
    const Ref<AudioSource> source = AudioPlayer::PlayAudioLoop("test", "long", 0, 0.8f);
    RunFrames(1);
    ASSERT_TRUE(AudioPlayer::FadeOut(source, 1));
    RunFrames(4);
    // Four tenths of a straight fade would leave 0.48. Expected is 0.4, half of 0.8, so the fade
    // is one step further than the frames run since the call.
    EXPECT_NEAR(source->Volume, 0.4f, 0.001f);
    Time::Scale = 0;
    RunFrames(20);
    // The margin of 0.09 has room for one more step of 0.08, but not for two.
    EXPECT_NEAR(source->Volume, 0.4f, 0.09f) << "a pause holds it";
    Time::Scale = 1;
    RunFrames(8);
    EXPECT_FALSE(source->IsPlaying());
    // The fade stops the source and then gives it back its old volume; otherwise the next use of
    // it would be silent. A source that has stopped can't be faded again.
    EXPECT_EQ(source->Volume, 0.8f);
    EXPECT_FALSE(AudioPlayer::FadeOut(source, 1));
    DestroyNow(source->Object());
}

// ---- pools ----

TEST_F(SoundsInPlay, OfAPoolTakeTurns) {
    AudioPool steps;
    steps.clips = {"test", "step"};
    const Ref<SceneObject> parent = NewObject("hero");
    // Before Initialize there are no sources, and the call gives back an empty reference instead
    // of failing.
    EXPECT_FALSE(steps.PlayAt(Vec3(0)));
    steps.Initialize(parent, true);
    std::string turns, clips;
    for (int i = 0; i < 7; ++i) {
        const Ref<AudioSource> source = steps.PlayAt({float(i), 0, 0});
        EXPECT_EQ(source->Object()->Position().x, i);
        turns += std::to_string(source->Object()->SiblingIndex());
        clips += source->Clip()->Name[0];
    }
    // Five sources take turns, so the sixth call is back at source 0. The clips were dealt out to
    // the sources beforehand: source 4 has "left" and so has source 0, which is why two l follow
    // each other.
    EXPECT_EQ(turns, "0123401");
    EXPECT_EQ(clips, "lrlrllr");
    EXPECT_FALSE(AudioPool().PlayAt(Vec3(0)));
    DestroyNow(parent);
}

namespace {
struct Spark : Component {};
}  // namespace

TEST_F(SoundsInPlay, ThingsOfATimedPoolGoOffByThemselves) {
    const Ref<SceneObject> original = NewTemplate("spark"), parent = NewObject("sparks");
    const Ref<Spark> spark = original->Add<Spark>();
    const auto active = [&] {
        std::string state;
        for (const SceneObject* copy : parent->Children()) state += copy->IsActive() ? '1' : '0';
        return state;
    };
    {
        TimedObjectPool<Spark> pool(spark, 3, 1, parent);
        EXPECT_EQ(active(), "000");
        const Ref<Spark> first = pool.Get();
        RunFrames(5);
        for (int i = 0; i < 2; ++i) pool.Get();
        // All three copies are out, so the oldest is taken again and its second starts anew at 0.5
        // s. All of them now end at 1.5 s: at 1.3 s they are still there, at 1.6 s they are gone.
        EXPECT_EQ(pool.Get(), first);
        EXPECT_EQ(active(), "111");
        RunFrames(8);
        EXPECT_EQ(active(), "111") << "the first one was taken again";
        RunFrames(3);
        EXPECT_EQ(active(), "000");

        // A time of 0 means that a copy stays until it is switched off. This pool shares the
        // parent, so its copy is the fourth digit.
        TimedObjectPool<Spark> lasting(spark, 1, 0, parent);
        lasting.Get();
        RunFrames(50);
        EXPECT_EQ(active(), "0001");
        lasting.DisableAll();
        EXPECT_EQ(active(), "0000");
        // Taken right before the block ends, so that a copy is still running out when its pool is
        // destroyed.
        pool.Get();
    }
    RunFrames(20);  // the pools are gone; nobody asks them any more

    SpawnedObjectTable<Spark> table(spark, parent);
    EXPECT_EQ(table.Add({1, 2, 3}, NoRotation), 0);
    EXPECT_EQ(table.Add(Vec3(0), NoRotation), 1);
    EXPECT_EQ(table.Get(0)->Object()->Position(), Vec3(1, 2, 3));
    EXPECT_TRUE(table.Dispose(0) && !table.Dispose(0) && !table.Get(0));
    table.DisposeAll();
    // Numbers are not given out twice: after 0 and 1 comes 2, even though the table is empty. An
    // old number can't reach a newer object.
    EXPECT_EQ(table.Add(Vec3(0), NoRotation), 2);
    DestroyNow(parent);
}

TEST_F(SoundsInPlay, EffectsTakeTurns) {
    const Ref<ParticleSystem> effect = NewObject("effect")->Add<ParticleSystem>();
    const Ref<SceneObject> owner = NewObject("owner");
    // The pool gets its template and size while its owner is inactive, so both are in place when
    // it first comes to life.
    owner->SetActive(false);
    const Ref<ParticlePool> pool = owner->Add<ParticlePool>();
    pool->Template = effect;
    pool->size = 2;
    owner->SetActive(true);
    for (const float x : {1.f, 2.f, 3.f}) pool->Play(Vec3(x, 0, 0), NoRotation);

    std::vector<float> places;
    for (const Ref<ParticleSystem>& copy : owner->InChildren<ParticleSystem>()) {
        EXPECT_TRUE(copy->IsEmitting());
        places.push_back(copy->Object()->Position().x);
    }
    // Two copies for three calls: the third call moves the first copy from 1 to 3, and the second
    // stays at 2.
    EXPECT_EQ(places, (std::vector<float>{3, 2}));
    DestroyNow(owner);
    DestroyNow(effect->Object());
}
