/*
 * Checks what the hero wears, owns and sounds like, and that purchases outlast a restart. Progress
 * and preferences are static and outlive a test, so HeroLooks wipes them before and after each
 * one. Restart() instead writes them out and reads them back, so that what was stored remains.
 * NewHero() builds a hero from that progress, and Worn() sums up his looks for comparison.
 */
#include "content/hero/Hero.h"
#include "content/hero/HeroLooks.h"
#include "engine/core/Log.h"
#include "engine/platform/Display.h"
#include "engine/platform/Preferences.h"
#include "game/hero/body/VelocitySFX.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"
#include "tests/Journal.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class HeroLooks : public testing::Test {
protected:
    void SetUp() override { Forget(); }
    void TearDown() override { Forget(); }
    static void Forget() {
        // The order counts: progress is reloaded from preferences that are already empty.
        Preferences::DeleteAll();
        ProgressStore::ReloadData();
        SkillUtils::ResetOnPlay();
    }
    static void Restart() {
        Preferences::StoreNow();
        Preferences::Reopen();
        ProgressStore::ReloadData();
        SkillUtils::ResetOnPlay();
    }
    /// A new scene, and in it the hero as he starts.
    static Ref<SuitEquip> NewHero() {
        const Ref<SceneObject> hero = NewObject("hero");
        content::AddHeroSuits(hero, content::Embody(NewObject("body", hero), content::HeroLook()));
        RunFrames(1);
        return hero->Get<SuitEquip>();
    }
    /// What one sees of him: meshes of the body, faces among them, capes.
    static std::string Worn(const SuitEquip& suits) {
        int meshes = 0, faces = 0;
        for (const auto& mesh : suits.Object()->InChildren<SkinnedMeshRenderer>()) {
            ++meshes;
            // A mesh with blend shapes counts as a face: "2 1 1" is two meshes, one of them a
            // face, and one cape.
            faces += !mesh->Mesh->Data().BlendShapes.empty();
        }
        return Concat(meshes, ' ', faces, ' ', int(suits.Object()->InChildren<Cape>().size()));
    }
};

}  // namespace

TEST_F(HeroLooks, ASuitIsWornAfterARestartWithExactlyOneFace) {
    Ref<SuitEquip> suits = NewHero();
    EXPECT_EQ(ProgressStore::SelectedSuit(), 0);
    EXPECT_EQ(Worn(*suits), "2 1 1");

    const std::shared_ptr<SuitData> coat = SuitEquip::AllSuits()[2];
    // Silences the log for two refusals: suit 2 is not bought yet and 99 is no suit.
    const auto reader = Log::SetReader([](Log::Level, const std::string&) {});
    suits->EquipByIndex(2);
    suits->EquipByIndex(99);
    Log::SetReader(reader);
    EXPECT_EQ(SuitEquip::EquippedIndex(), 0) << "he does not have it yet";
    ProgressStore::AddCredits(coat->Credits);
    EXPECT_TRUE(coat->Purchase());
    EXPECT_FALSE(coat->Purchase());
    suits->EquipByIndex(2);
    // Putting on the same suit again must not add a second face.
    suits->EquipByIndex(2);
    RunFrames(1);
    EXPECT_EQ(Worn(*suits), "2 1 0") << "a coat without a cape";
    // The face must hang on the bones of the animated body, or it would not move with it.
    EXPECT_EQ(suits->EquippedFace()->Bones.front(), suits->AnimatedBody->Bone(HumanBone::Hips));

    // The old hero goes first, so the new one can know the coat only from what was stored.
    DestroyNow(suits->Object());
    Restart();
    suits = NewHero();
    EXPECT_EQ(suits->EquippedSuit, coat);
    EXPECT_EQ(Worn(*suits), "2 1 0");
    DestroyNow(suits->Object());
}

TEST_F(HeroLooks, HeIsShownInTheSuitThatOneLooksAt) {
    const Int2 window = Display::Size;
    Display::SetSize({1080, 1920});
    const Ref<SuitEquip> hero = NewHero();
    const auto stage = NewObject("stage")->Add<SuitCustomRenderer>();
    stage->_suit = hero;
    stage->_pivot = NewObject("pivot");
    stage->_camera = NewObject("lens")->Add<Camera>();
    stage->Viewport = NewObject("picture")->Add<RawImage>();
    // All three views spin alike, so the test does not hang on which one is shown.
    stage->_senarios.resize(3, {._animationName = "Stand", ._spin = true});
    RunFrames(1);
    // Three quarters of the display each way: 1080 x 0.75 = 810 and 1920 x 0.75 = 1440.
    EXPECT_EQ(Int2(stage->Viewport->Texture->Width(), stage->Viewport->Texture->Height()), Int2(810, 1440));
    EXPECT_EQ(stage->LoadedSuit, SuitEquip::AllSuits()[0]);

    const auto turned = [&] { return stage->_suit->AnimatedBody->Object()->EulerAngles().y; };
    stage->SwitchView(SuitCustomRenderer::Suits);
    RunFrames(3);
    // The remainder folds angles into -180 to 180, so a finished turn reads as 0 and not as 360.
    EXPECT_GT(std::fabs(std::remainder(turned(), 360)), 5) << "he turns once";
    RunFrames(60);
    EXPECT_NEAR(std::remainder(turned(), 360), 0, 0.01f);
    // Dragging by -100 turns him by +5 degrees, 0.05 for each unit and with the sign reversed.
    stage->Drag({-100, 0});
    RunFrames(1);
    EXPECT_NEAR(std::remainder(turned(), 360), 5, 0.01f);

    const auto reader = Log::SetReader([](Log::Level, const std::string&) {});
    stage->LoadSuitByIndex(99);
    Log::SetReader(reader);
    EXPECT_EQ(stage->LoadedSuit, SuitEquip::AllSuits()[0]);
    // On this stage a suit need not be bought: nothing was purchased here, and EquipByIndex()
    // would refuse it.
    stage->LoadSuitByIndex(2);
    EXPECT_EQ(stage->_suit->EquippedSuit, SuitEquip::AllSuits()[2]);
    Display::SetSize(window);
}

TEST_F(HeroLooks, SkillsAreBoughtStepByStepAndKept) {
    const std::shared_ptr<SkillData> flight = SkillUtils::Get("_flight");
    ASSERT_TRUE(flight);
    EXPECT_EQ(flight->LevelCount(), 5) << "as many as the table of energy has";
    ProgressStore::AddCredits(flight->NextCost());
    const int before = ProgressStore::Credits(), price = flight->NextCost();
    EXPECT_TRUE(flight->Purchase());
    EXPECT_EQ(ProgressStore::Credits(), before - price);
    Restart();
    EXPECT_EQ(SkillUtils::GetLevel("_flight"), 1);
    // With nothing left the second step cannot be paid, and the level must stay at 1.
    ProgressStore::SpendCredits(ProgressStore::Credits());
    EXPECT_FALSE(flight->Purchase());
    EXPECT_EQ(flight->CurrentLevel(), 1);
}

TEST_F(HeroLooks, LoopsFollowTheSpeed) {
    const auto source = NewObject("wind")->Add<AudioSource>();
    source->Resource = NewTone(2);
    source->Loop = true;
    VelocitySFX wind;
    wind.Initialize(source);
    // Twice the full speed sounds like the full speed, so the value is capped at 1.
    const struct {
        float Speed, Volume, Pitch;
    } cases[] = {{0, 0.5f, 0.9f}, {1, 1, 1}, {2, 1, 1}};
    for (const auto& [speed, volume, pitch] : cases) {
        wind.UpdateTrack(speed);
        EXPECT_FLOAT_EQ(source->Volume, volume);
        EXPECT_FLOAT_EQ(source->Pitch, pitch);
    }
    // At zero the source is stopped, not just muted, so a later update has to start it again.
    wind.GlobalVolume = 0;
    wind.UpdateTrack(1);
    EXPECT_FALSE(source->IsPlaying());
    wind.GlobalVolume = 1.5f;
    wind.UpdateTrack(1);
    EXPECT_TRUE(source->IsPlaying());
    // The global volume multiplies the track's own and is not capped at 1.
    EXPECT_FLOAT_EQ(source->Volume, 1.5f);
    DestroyNow(source->Object());
}
