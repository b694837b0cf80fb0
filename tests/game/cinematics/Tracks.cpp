// What sequences show. A frame lasts 0.1 s.
#include "engine/animation/Cape.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/CamBloom.h"
#include "game/cinematics/CamDOF.h"
#include "game/cinematics/tracks/BloomTrack.h"
#include "game/cinematics/tracks/CanvasGroupFadeTrack.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/cinematics/tracks/DOFTrack.h"
#include "game/cinematics/tracks/LightingTracks.h"
#include "game/cinematics/tracks/PropTrack.h"
#include "game/cinematics/tracks/ShakeTrack.h"
#include "game/destruction/fracture/FractureCellVATTrack.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/view/CamControl.h"
#include "tests/Journal.h"
#include "tests/Near.h"
#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

// Keeps the director on Stage and what it leads mostly under Others. Stage is destroyed first, so
// the director goes while the things it leads still exist.
class Tracks : public testing::Test {
protected:
    void TearDown() override {
        DestroyNow(Stage);
        DestroyNow(Others);
    }
    template <class... T>
    void Play(T... tracks) {
        Player->Timeline = Timeline(std::move(tracks)...);
        // Set after the assignment, which replaces the whole timeline. Ten seconds lie well beyond
        // the last moment these tests ask for.
        Player->Timeline.Length = 10;
        Player->Play();
    }
    // Shows the timeline at exactly this time: paused, the director doesn't move on during the one
    // frame that applies it, while everything else lives through 0.1 s.
    void GoTo(double time) {
        Player->Pause();
        Player->SetTime(time);
        RunFrames(1);
    }

    Ref<SceneObject> Stage = NewObject("stage"), Others = NewObject("others");
    Ref<Director> Player = Stage->Add<Director>();
};

}  // namespace

TEST_F(Tracks, PanelsFadeAndComeBackAsTheyWere) {
    const auto panel = [&](float alpha, bool on) {
        const auto group = NewObject("panel", Others)->Add<CanvasGroup>();
        group->Alpha = alpha;
        group->Object()->SetActive(on);
        return group;
    };
    const Ref<CanvasGroup> title = panel(0.3f, false), hint = panel(0.7f, true), gone = panel(1, true);
    // The first two clips overlap from 2 to 3, so at 2.5 both have half the weight: (1 + 0.5) / 2
    // = 0.75. The clip without a group leaves the title faded out and switched off, as outside of
    // clips. The hint fades too, but without ControlActive its object stays on.
    Play(CanvasGroupFadeTrack(
             "panels", {{1, 3, {.canvasGroup = title}}, {2, 4, {.canvasGroup = title, .Alpha = 0.5f}}, {5, 6, {}}}),
         CanvasGroupFadeTrack("hints", {{1, 4, {.canvasGroup = hint, .ControlActive = false}}}),
         CanvasGroupFadeTrack("gone", {{1, 4, {.canvasGroup = gone}}}));
    struct Moment {
        double At;
        float Title, Hint;
        bool TitleOn;
    };
    for (const auto& [at, alpha, other, on] :
         {Moment{0.5, 0, 0, false}, {1.5, 1, 1, true}, {2.5, 0.75f, 1, true}, {3.5, 0.5f, 1, true}, {5, 0, 0, false}}) {
        GoTo(at);
        EXPECT_NEAR(title->Alpha, alpha, 1e-4f) << at;
        EXPECT_NEAR(hint->Alpha, other, 1e-4f) << at;
        EXPECT_EQ(title->Object()->IsSwitchedOn(), on) << at;
        EXPECT_TRUE(hint->Object()->IsSwitchedOn());
        // Goes after the first moment, before its clip begins at 1, so the later moments play a
        // track whose panel no longer exists.
        if (gone) DestroyNow(gone->Object());
    }
    // Stopped in the middle of a blend, the panels must get back what they had before Play, not
    // what the last frame showed.
    GoTo(2.5);
    Player->Stop();
    EXPECT_EQ(title->Alpha, 0.3f);
    EXPECT_EQ(hint->Alpha, 0.7f);
    EXPECT_FALSE(title->Object()->IsSwitchedOn());
}

TEST_F(Tracks, ThingsBreakByTheClockOfTheFilm) {
    const auto breaks = [](int frames) {
        const auto asset = std::make_shared<FractureCellVATAsset>();
        asset->frameCount = frames;
        return asset;
    };
    // The last frames are 300 and 30, so the second asset can run out within its clip.
    const auto own = breaks(301), other = breaks(31);
    const auto wall = NewObject("wall", Others)->Add<FractureCellVATPlayer>();
    wall->asset = own;
    wall->loop = false;
    // A clip without an asset plays the one the wall has already; the second clip swaps it for its
    // own.
    Play(FractureCellVATTrack("wall", Others, {{1, 3, {}}, {2, 5, {other}}}));
    GoTo(1.5);
    // Thirty frames pass in a second, counted from the clip's start: 0.5 s gives 15. At 4 the
    // second clip is 2 s old, which would be frame 60, but it stops at its last, 30.
    EXPECT_NEAR(wall->GetCurrentFrame(), 15, 0.1f);
    GoTo(4);
    EXPECT_EQ(wall->asset, other);
    EXPECT_NEAR(wall->GetCurrentFrame(), 30, 0.1f) << "it is over";
    GoTo(1.2);
    EXPECT_NEAR(wall->GetCurrentFrame(), 6, 0.1f) << "and whole again";
    Player->Stop();
    EXPECT_EQ(wall->asset, own);
    RunFrames(1);
    // Stop leaves the frame at 6, and one frame of 0.1 s adds 3.
    EXPECT_NEAR(wall->GetCurrentFrame(), 9, 0.1f) << "now it goes on by itself";
}

TEST_F(Tracks, LeadTheLensAndGiveItBack) {
    // Off while the effects are added and filled in, so that they wake with 2 and 0.9 in place,
    // the values that must come back after the clips.
    Others->SetActive(false);
    const auto shine = Others->Add<Bloom>();
    const auto focus = Others->Add<DepthOfField>();
    const auto bloom = Others->Add<CamBloom>();
    const auto depth = Others->Add<CamDOF>();
    shine->Intensity = 2, shine->Threshold = 0.9f;
    Others->SetActive(true);
    bloom->SetAvailable(true), depth->SetAvailable(true);
    EXPECT_FALSE(focus->IsEnabled()) << "only sequences have it";
    depth->EnableDOF();
    Play(BloomTrack("shine", {{1, 3, {.intensity = 4, .threshold = 1}, {.EaseIn = 0.5}}, {2, 4, {8, 0.6f}}}),
         DOFTrack("focus", {{1, 3, {2, 2, 50}}, {2, 4, {4, 4, 100}}}));

    // The ease-in of 0.5 s is only a fifth through, yet the intensity is the full 4: with no
    // second clip there is nothing to blend with.
    GoTo(1.1);
    EXPECT_NEAR(shine->Intensity, 4, 1e-4f) << "whole from its first frame";
    EXPECT_TRUE(CamBloom::IsOverriding);
    GoTo(2.5);
    // Half of each clip: (4 + 8) / 2 = 6 and (1 + 0.6) / 2 = 0.8. The focus blends in the same
    // way, (50 + 100) / 2 = 75.
    ExpectNear({shine->Intensity, shine->Threshold, 0}, {6, 0.8f, 0});
    ExpectNear({focus->FocusDistance, focus->Aperture, focus->FocalLength}, {3, 3, 75});
    GoTo(5);
    ExpectNear({shine->Intensity, shine->Threshold, 0}, {2, 0.9f, 0});
    EXPECT_FALSE(CamBloom::IsOverriding);
    // Between clips the depth of field rests at these values and stays enabled, since EnableDOF
    // was called.
    ExpectNear({focus->FocusDistance, focus->Aperture, focus->FocalLength}, {20, 20, 300});

    // The player switches both off, in a pause.
    GoTo(3.5);
    // With the scale at 0 game time stands still, so the fade must run on real time. From 100 it
    // is partly down after three frames, and after seven the effect is off.
    Time::Scale = 0;
    bloom->SetAvailable(false), depth->SetAvailable(false);
    RunFrames(3);
    EXPECT_LT(focus->FocalLength, 90);
    EXPECT_GT(focus->FocalLength, 10);
    RunFrames(4);
    // The scale is shared by the whole program, so it has to be 1 again before anything else runs.
    Time::Scale = 1;
    EXPECT_FALSE(focus->IsEnabled());
    bloom->SetAvailable(true), depth->SetAvailable(true);
    EXPECT_FALSE(focus->IsEnabled()) << "nobody has asked for it again";
    Player->Stop();
    RunFrames(1);
    EXPECT_EQ(shine->Intensity, 2);
}

TEST_F(Tracks, GiveThingsIntoHands) {
    const Ref<SceneObject> figure = NewObject("figure", Others), phone = NewTemplate("phone");
    Rig::Build(figure, Skeleton::Standard());
    const auto holder = figure->Add<Animator>();
    const Ref<SceneObject> hand = holder->Bone(HumanBone::RightHand);
    // The hand may have children of its own, such as fingers, so the prop is counted against this
    // number.
    const size_t before = hand->Children().size();
    const PropClip clip{.prefab = phone, .localPosition = {0, -0.1f, 0}, .localRotation = {0, 90, 0}};
    // The second track has no holder and must do nothing, not even fail.
    Play(PropTrack("phone", holder, {{1, 2, clip}}), PropTrack("nobody", nullptr, {{1, 2, clip}}));
    // The second pass jumps back from 2.5 into the clip: the prop must come again, and only once.
    for (int pass = 0; pass < 2; ++pass) {
        GoTo(1.5);
        ASSERT_EQ(hand->Children().size(), before + 1);
        ExpectNear(hand->Children().back()->LocalPosition(), clip.localPosition);
        GoTo(2.5);
        EXPECT_EQ(hand->Children().size(), before);
    }
}

TEST_F(Tracks, ShakeTheSameEachTime) {
    const Ref<SceneObject> rig = NewObject("rig", Stage);
    rig->Add<CamControl>();
    const auto shaken = NewObject("shaken", rig)->Add<ShakeTransform>();
    const auto blow = std::make_shared<ShakeTransformEventData>();
    blow->Init(2, 7, 1, Curve{{0, 1}, {1, 1}}, ShakeTarget::Rotation);
    Random::Seed(7);
    // The first number that seed 7 gives. Seeding again afterwards puts the shared source back to
    // where it was before this draw.
    const float draw = Random::Value();
    Random::Seed(7);
    std::vector<Vec3> shakes;
    for (int pass = 0; pass < 2; ++pass) {
        Play(ShakeTrack("blow", {{1, 2, {blow}}}));
        // Takes the shared source as it is after Play and leaves a fresh one with the same seed.
        // If its next number is still the first, nobody has drawn from it. In the second pass this
        // covers the evaluating and stopping of the first pass too.
        EXPECT_EQ(std::exchange(Random::Shared(), RandomSource(7)).Value(), draw)
            << "others draw as if there were none";
        Player->SetTime(1.4);
        Player->Evaluate();
        shakes.push_back(shaken->baseRotation);
        // The event shakes the rotation only, so the position stays where it was.
        EXPECT_EQ(shaken->basePosition, Vec3(0));
        Player->SetTime(2.5);
        Player->Evaluate();
        EXPECT_EQ(shaken->baseRotation, Vec3(0));
        Player->Stop();
    }
    EXPECT_GT(glm::length(shakes[0]), 0.01f);
    // Compared exactly: the same 0.4 s into the clip must give the same shake, whatever was played
    // before.
    EXPECT_EQ(shakes[0], shakes[1]);
}

TEST_F(Tracks, SwitchLamps) {
    const Ref<SceneObject> lamps = NewObject("lamps", Others);
    // The clips meet at 2 and lead the same lamps, so the end of the first must not switch off
    // what the second keeps on.
    Play(LightGroupTrack("lamps", {{1, 2, {lamps}}, {2, 3, {lamps}}}));
    for (const auto& [at, on] : {std::pair{1.5, true}, {2.5, true}, {3.5, false}}) {
        GoTo(at);
        EXPECT_EQ(lamps->IsActive(), on) << at;
    }
}

// Has the hero and his cape from HeroOnField but not the director of Tracks, so the test makes and
// destroys its own.
class TracksOfHero : public HeroOnField {};

TEST_F(TracksOfHero, RuleHisCape) {
    const Ref<Cape> cape = Hero->VyrnAnimator->cape;
    const Ref<Renderer> cloth = cape->ClothRenderer();
    const auto player = NewObject("stage")->Add<Director>();
    player->Timeline = Timeline(CapeControlTrack(
        "cape",
        {{1, 3, {.CapeVelocity = 0}, {.EaseIn = 1}}, {4, 5, {.CapeVelocity = 0.4f, .HideCape = true}}, {5, 6, {}}}));
    cape->MotionWeight = 0;  // as a sequence begins
    player->Play();
    const auto at = [&](double time) {
        player->SetTime(time);
        player->Evaluate();
        return cape->MotionWeight;
    };
    EXPECT_EQ(at(0.5), 1) << "between clips he moves it as ever";
    // Half way through the ease-in the clip's 0 has half the weight and the usual 1 the rest: 0.5.
    EXPECT_NEAR(at(1.5), 0.5f, 1e-4f);
    EXPECT_NEAR(at(4.5), 0.4f, 1e-4f);
    EXPECT_FALSE(cloth->IsEnabled());
    EXPECT_EQ(at(5.5), 1);
    EXPECT_TRUE(cloth->IsEnabled());
    EXPECT_EQ(at(2.5), 0);
    player->Stop();
    // Stop gives the usual weight, not the 0 that the cape had when Play began.
    EXPECT_EQ(cape->MotionWeight, 1);

    player->Play();
    CapeControlMixerBehaviour::SuppressCapeVelocity = true;
    cape->MotionWeight = 0.2f;
    // While suppressed the track leaves the weight alone: 0.2 stays, where the clip at 2.5 would
    // set 0.
    EXPECT_EQ(at(2.5), 0.2f) << "the end of a sequence fades it itself";
    // The flag is static and would hold for any later sequence as well.
    CapeControlMixerBehaviour::SuppressCapeVelocity = false;
    DestroyNow(player->Object());
}
