// The menu for which the game stops, with the game's own screens and no city behind them.
#include "content/interface/hud/Hud.h"
#include "content/interface/pause/PauseMenu.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Window.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "game/foundation/Controls.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitData.h"
#include "game/hud/GameplayHUD.h"
#include "game/pause/OutfitMenuManager.h"
#include "game/pause/PauseMenuManager.h"
#include "game/pause/SkillMenuManager.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GameSettings.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/settings/GameOptionsManager.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class Pause : public testing::Test {
protected:
    void SetUp() override {
        // Static, so the tests of one run share a single window that lasts until the program ends.
        // Rendering is likewise started just once.
        static const std::unique_ptr<engine::Window> window =
            engine::Window::Open({.Width = 64, .Height = 64, .Headless = true});
        window->MakeCurrent();  // the hero's figure is drawn
        if (!engine::Rendering::IsStarted()) engine::Rendering::Start(64, 64);
        InputFeed::Reset();
        Input::Bind(game::Controls::Table());
        Display::SetSize({1600, 1080});
        VyrnState::Instance();
        content::PutPauseMenu(*content::PutHud());
        RunFrames(2, 0.02f);
        Menu = PauseMenuManager::Instance();
        Options = Menu->gameOptions;
    }
    void TearDown() override {
        TavroTimeManager::ForceResume();
        // Destroying changes the scene's own list of roots, so the loop walks over a copy. A root
        // may already have gone with an earlier one, hence the check before DestroyNow.
        const auto roots = Scene::Roots();
        for (const Ref<SceneObject>& root : std::vector<Ref<SceneObject>>(roots.begin(), roots.end()))
            if (root) DestroyNow(root);
        InputFeed::Reset();
        Display::SetSize({1280, 720});
        Preferences::DeleteAll();
        // This has to follow the deletion of the preferences, or the store would read the old
        // progress back.
        ProgressStore::ReloadData();
        SkillUtils::ResetOnPlay();
    }

    // The frames after the release let the game see the key go up; without them a second tap on
    // the same key would look like one long press.
    static void Tap(Control key) {
        InputFeed::Set(key, 1);
        RunFrames(1, 0.02f);
        InputFeed::Set(key, 0);
        RunFrames(2, 0.02f);
    }
    // A failed ASSERT in a helper leaves just the helper, so without a box the calling test still
    // goes on. The ten frames after Okay give the box half a second to do its work.
    static void Agree() {
        const Ref<MessageBoxInstance> box = Scene::First<MessageBoxInstance>();
        ASSERT_TRUE(box);
        box->Okay();
        RunFrames(10, 0.05f);
    }

    Ref<PauseMenuManager> Menu;
    Ref<GameOptionsManager> Options;
};

}  // namespace

TEST_F(Pause, EscapeStopsTheGameAndGoesOn) {
    Tap(Control::Escape);
    EXPECT_TRUE(Menu->Pause && Menu->PauseMenu->IsActive());
    EXPECT_EQ(Time::Scale, 0);
    Tap(Control::M);
    EXPECT_TRUE(Menu->isInMapView());
    // Q turns one page back and wraps around: from the map to the last page, and from there to the
    // options.
    Tap(Control::Q);
    Tap(Control::Q);
    EXPECT_TRUE(Menu->isInOptionView()) << "from the first page back to the last but one";
    EXPECT_TRUE(Options->isTabOpened());
    Tap(Control::Escape);
    EXPECT_TRUE(Menu->Pause) << "the page of options closes first";
    Tap(Control::Escape);
    EXPECT_FALSE(Menu->Pause);
    RunFrames(2, 0.02f);
    EXPECT_EQ(Time::Scale, 1);

    Application::SetInBackground(true);
    Application::SetInBackground(false);
    EXPECT_TRUE(Menu->Pause) << "he has looked at another window";
    Tap(Control::Escape);

    Tap(Control::Tab);
    // Tab stops the game as Escape does, but opens vyrnMenuManager's page in place of the pause
    // menu.
    EXPECT_TRUE(Menu->Pause && Menu->vyrnMenuManager->isActive() && !Menu->PauseMenu->IsActive());
    Tap(Control::Tab);
    EXPECT_FALSE(Menu->Pause || Menu->vyrnMenuManager->isActive());

    // This pause was not set by the menu, and while it holds, Escape must not open the menu on top
    // of it.
    TavroTimeManager::SetInternalPause(true);  // a card, or the screen of his defeat
    Tap(Control::Escape);
    EXPECT_FALSE(Menu->Pause);
}

TEST_F(Pause, WhatIsBoughtIsKept) {
    ProgressStore::SetCredits(2000);
    Menu->OpenOutfitSection();
    RunFrames(2, 0.02f);
    // The suit costs 1500: 2000 credits before, 500 after. EquipButton stays hidden until the suit
    // is unlocked.
    Menu->outfitMenu->SelectSuit(1);
    EXPECT_FALSE(Menu->outfitMenu->EquipButton->Object()->IsActive());
    Menu->outfitMenu->UnlockButton->Click();
    Agree();
    EXPECT_EQ(ProgressStore::Credits(), 500);
    EXPECT_TRUE(Menu->outfitMenu->SelectedSuit()->isUnlocked());
    EXPECT_TRUE(Menu->outfitMenu->EquipButton->Object()->IsActive());

    Menu->OpenSkillSection("_ice_breath");
    RunFrames(2, 0.02f);
    const std::shared_ptr<SkillData> frost = Menu->skillMenu->SelectedSkill();
    ASSERT_EQ(frost->unique_id, "_ice_breath") << "also when the page opens for the first time";
    Tap(Control::Enter);  // the first press already means it: 600 credits, and there are 500
    // A box comes up here too, but agreeing to it buys nothing and the level stays 0. With 700
    // credits the same upgrade goes through and leaves 100.
    Agree();
    EXPECT_EQ(frost->CurrentLevel(), 0);
    ProgressStore::SetCredits(700);
    Menu->skillMenu->UpgradeSelected();
    Agree();
    EXPECT_EQ(frost->CurrentLevel(), 1);
    EXPECT_EQ(ProgressStore::Credits(), 100);
}

TEST_F(Pause, HeroComesBackWhenThePageIsLeftWhileHeVanishes) {
    Menu->OpenSkillSection("_ice_breath");
    RunFrames(5, 0.1f);
    SuitCustomRenderer& stage = *Menu->skillMenu->characterRenderer;
    // At 0 he is fully there; above it he is dissolving.
    const auto dissolved = [&] { return stage.Viewport->Material->GetFloat("Dissolve"); };
    stage.PowerUpSeq();
    // After 0.6 seconds he must still be whole. The loop then waits up to 10 seconds for the first
    // trace of dissolving, so the test does not depend on the exact length of the sequence.
    RunFrames(6, 0.1f);
    ASSERT_EQ(dissolved(), 0);
    for (int frame = 0; frame < 100 && dissolved() == 0; ++frame) RunFrames(1, 0.1f);
    ASSERT_GT(dissolved(), 0) << "he vanishes once he has shown his strength";
    // Switching in the middle of the fade must undo it within 0.6 seconds, or the suits page would
    // show a half vanished figure.
    stage.SwitchView(SuitCustomRenderer::Suits);
    RunFrames(6, 0.1f);
    EXPECT_EQ(dissolved(), 0);
}

TEST_F(Pause, OptionsCountAtOnceAndAfterARestart) {
    const Ref<GO_SettingsPage> display = Options->Pages()[GameOptionsManager::Display];
    const auto value = [&](const OptionKey& key) { return display->GetValue(key); };
    // The preset changes other options in turn, such as the saturation, and those changes must not
    // count as the player's own. Changing the contrast by hand does count, and turns the preset to
    // custom.
    display->Find(GO_DisplaySettings::PRESET)->SetIndex(2, true, true);
    EXPECT_FLOAT_EQ(value(GO_DisplaySettings::SATURATION), 1.5f);
    EXPECT_EQ(value(GO_DisplaySettings::PRESET), 2) << "what a preset sets is no mix of the player's own";
    display->Find(GO_DisplaySettings::CONTRAST)->SetValue(1, true, true);
    EXPECT_EQ(value(GO_DisplaySettings::PRESET), GO_DisplaySettings::PRESET_CUSTOM);

    const Ref<GO_GraphicsSettings> graphics = Options->Object()->FirstInChildren<GO_GraphicsSettings>();
    const Ref<GO_Option> preset = graphics->Find(GO_GraphicsSettings::PRESET);
    EXPECT_EQ(preset->Index(), graphics->FittingPreset()) << "a first start begins with what suits the machine";
    preset->SetIndex(0, true, true);
    EXPECT_EQ(graphics->GetIndex(GO_GraphicsSettings::SHADOWS), 1);
    EXPECT_FALSE(graphics->SoftShadows() || graphics->DetailedDestruction());
    EXPECT_EQ(graphics->LODBiasValue(), 0.6f);
    graphics->Find(GO_GraphicsSettings::SHADOWS)->Cycle(1, true);
    EXPECT_TRUE(graphics->CustomPreset());
    graphics->Save(true);
    // Changed but not saved, so Load must bring back the 2 that Cycle made of the preset's 1, and
    // the custom mark with it.
    graphics->Find(GO_GraphicsSettings::SHADOWS)->SetIndex(0);
    graphics->Load();
    EXPECT_EQ(graphics->GetIndex(GO_GraphicsSettings::SHADOWS), 2);
    EXPECT_TRUE(graphics->CustomPreset());

    preset->SetIndex(0, true, true);
    const int surfaces = graphics->TextureQualityIndex();
    // What gets saved is preset 0 beside a texture value one step below the preset's own. Load
    // must keep the preset and correct the value, so a named preset outranks the single values
    // stored with it.
    graphics->Find(GO_GraphicsSettings::TEXTURE_QUALITY)->SetIndex(surfaces - 1);  // an older game's idea of low
    graphics->Save(true);
    graphics->Load();
    EXPECT_EQ(preset->Index(), 0);
    EXPECT_EQ(graphics->TextureQualityIndex(), surfaces);
}

TEST_F(Pause, AResetPageFitsTheMachineAndKeepsTheLanguage) {
    const auto optionOf = [&](int tab, const OptionKey& key) { return Options->Pages()[size_t(tab)]->Find(key); };
    const Ref<GO_Option> language = optionOf(GameOptionsManager::Game, GO_GameSettings::TEXT_LANGUAGE);
    const Ref<GO_Option> subtitles = optionOf(GameOptionsManager::Game, GO_GameSettings::SUBTITLE_LANGUAGE);
    const Ref<GO_Option> difficulty = optionOf(GameOptionsManager::Game, GO_GameSettings::DIFFICULTY);
    const Ref<GO_Option> preset = optionOf(GameOptionsManager::Graphics, GO_GraphicsSettings::PRESET);
    language->SetIndex(int(Language::DE), true);
    difficulty->SetIndex(2);
    preset->SetIndex(0, true, true);
    for (const int tab : {GameOptionsManager::Game, GameOptionsManager::Graphics}) {
        // The revert works on the open tab, so each tab has to be chosen first.
        Options->SetTab(tab);
        Options->RevertCurrentTabToDefault();
    }
    // Difficulty goes from 2 back to 1, while the German text language survives the reset. The
    // subtitles stay English because they do not follow the text language.
    EXPECT_EQ(difficulty->Index(), 1);
    EXPECT_EQ(language->Index(), int(Language::DE));
    EXPECT_EQ(subtitles->Index(), int(Language::EN)) << "they have one of their own";
    EXPECT_EQ(preset->Index(), Options->Object()->FirstInChildren<GO_GraphicsSettings>()->FittingPreset());
    // TearDown has no step of its own for the language, so the test puts English back itself.
    language->SetIndex(int(Language::EN), true, true);
}

TEST_F(Pause, NoTrialEndsWhileAScreenStopsPlay) {
    OutfitMenuManager& suits = *Menu->outfitMenu;
    Menu->OpenOutfitSection();
    RunFrames(2, 0.1f);
    suits.PlayerSuit = suits.PreviewSuit->_suit;  // nobody else is here to wear it
    suits.SelectSuit(1);
    suits.CompleteTryNow();
    Menu->SetPause(false, true);
    ASSERT_TRUE(suits.SuitTrialActive());
    const Ref<SceneObject> screen = NewObject("screen");
    TavroTimeManager::SetInternalPause(true, screen);
    // With this the trial is due to end, yet it must wait for the screen: two frames later it is
    // still active.
    VariablePass::ClearSuitTrial();
    RunFrames(2, 0.1f);
    EXPECT_TRUE(suits.SuitTrialActive());
    EXPECT_FALSE(Menu->Pause);
    TavroTimeManager::SetInternalPause(false, screen);
    // Three frames of 6 seconds make 18 seconds, in which the trial must end now that the screen
    // has let go.
    RunFrames(3, 6);
    EXPECT_FALSE(suits.SuitTrialActive());
    Destroy(screen);
}
