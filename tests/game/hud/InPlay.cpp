// What the player sees in play follows what happens to the hero, and takes his keys away when it must.
#include "content/interface/hud/Hud.h"
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ShownInterface.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"
#include "game/hero/prompts/QTE_TapTap.h"
#include "game/hud/BossHealthBar.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/FaderIntro.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/session/GameManager.h"
#include "tests/Allocations.h"
#include "tests/Cost.h"

using namespace game;
using Objective = QuestInstructionHUD;
namespace Named = game::Controls;

namespace {

// Puts up the hero and the HUD for each test and removes them afterwards together with the
// GameManager. Game time moves by Run alone, in frames of a hundredth of a second, so waits in the
// tests are exact to a frame.
class InPlay : public testing::Test {
protected:
    void SetUp() override {
        InputFeed::Reset();
        engine::Input::Bind(Named::Table());
        Display::SetSize({1600, 1080});
        Hero = VyrnState::Instance();
        Hud = content::PutHud();
        const Ref<CelebrationBox> messages = CelebrationBox::Instance();
        // A message thus takes 0.5 + 2 + 0.5 = 3 seconds, and the next begins 0.5 later. The waits
        // in the tests on messages and on the chapter's progress are reckoned from these numbers.
        messages->fadeInDuration = messages->fadeOutDuration = messages->timeInBetween = 0.5f;
        messages->displayDuration = 2;
        Run(0.02f);
    }
    void TearDown() override {
        DestroyNow(Hud->Object());
        DestroyNow(Hero->Object());
        DestroyNow(GameManager::Instance()->Object());
        // Some tests leave keys pressed; without this they would still be down in the next one.
        InputFeed::Reset();
        Display::SetSize({1280, 720});
    }
    static void Run(float seconds) {
        // Rounded, because a product that falls just short of a whole number would lose a frame if
        // it were cut off.
        for (int i = 0; i < RoundToInt(seconds * 100); ++i) engine::FrameLoop::Run(0.01);
    }
    float Health() const { return Hud->HealthFill->FillAmount; }

    Ref<VyrnState> Hero;
    Ref<GameplayHUD> Hud;
};

}  // namespace

TEST_F(InPlay, TheBarsFollowTheHero) {
    EXPECT_EQ(Health(), 1);
    EXPECT_EQ(Hud->EnergyBar->FillAmount, 1);
    Hero->TakeDamage(80);
    Hero->Energy = 30;
    Run(0.02f);
    EXPECT_FLOAT_EQ(Health(), 0.2f);
    EXPECT_NEAR(Hud->EnergyBar->FillAmount, 0.3f, 0.01f);

    GameplayHUD::HealthRestoreUpTo(10, 2.5f);  // never down
    EXPECT_EQ(Hero->Health, 20);
    GameplayHUD::HealthRestoreUpTo(50, 2.5f);
    EXPECT_EQ(Hero->Health, 50);
    Run(0.2f);
    EXPECT_TRUE(Hud->HealthFakeFill->Object()->IsActive());
    EXPECT_EQ(Hud->HealthFakeFill->FillAmount, 0.5f);
    // The real fill closes in on the new health exponentially, at the rate of 2.5 given above:
    // after 0.2 s, exp(-0.5) = 0.61 of the gap from 0.2 to 0.5 is left, so it stands near 0.32.
    // The fake fill is at 0.5 already.
    EXPECT_NEAR(Health(), 0.5f - 0.3f * std::exp(-0.5f), 0.01f);
    Run(2);
    // An exponential never quite arrives, yet this compares exactly: the fill has to snap to its
    // goal when it is close, and the fake fill is then switched off.
    EXPECT_EQ(Health(), 0.5f);
    EXPECT_FALSE(Hud->HealthFakeFill->Object()->IsActive());
    // The first number is where the bar is put at once, before a frame has run: 0.4, although the
    // hero has 50.
    Hud->HealthRestore(40, 2.5f);
    EXPECT_EQ(Health(), 0.4f);

    Hero->TakeDamage(100);
    Hero->Revive();
    EXPECT_EQ(Hero->Health, 100);
}

TEST_F(InPlay, KeysDoWhatTheButtonsCould) {
    const Ref<InputManager> input = InputManager::Input();
    // Releases and presses each key in turn, with a frame after either, so that each press is a
    // new one, and returns the names that InputManager reports. A key stays down until its next
    // turn.
    const auto heard = [&] {
        std::string names;
        for (const char* name : {Named::Attack, Named::Turbo, Named::Laser, Named::HeroMenu}) {
            InputFeed::Set(Name(name), 0);
            Run(0.01f);
            InputFeed::Set(Name(name), 1);
            Run(0.01f);
            // These compare addresses, not letters. That works because the list above holds the
            // very same pointers; a name written out as a literal might not match.
            const bool isHeard = name == Named::Attack  ? input->Attack() == InputManager::Pressed
                                 : name == Named::Turbo ? input->Turbo()
                                 : name == Named::Laser ? input->Laser()
                                                        : input->VyrnMenu();
            if (isHeard) names += std::string(name) + " ";
        }
        return names;
    };
    EXPECT_EQ(heard(), "Attack Laser HeroMenu ");
    // In flight Turbo takes the place of Attack; the other two keys are heard on the ground and in
    // the air.
    Hero->isFlightClipAbs = true;
    Hero->state = VyrnState::State::Flight;
    Run(0.01f);
    EXPECT_EQ(heard(), "Turbo Laser HeroMenu ");
    GameplayHUD::HideGameplayUI(true, Hero);
    EXPECT_EQ(heard(), "");
    // Showing the interface again doesn't give the keys back during a cutscene. It takes another
    // call once the cutscene is over.
    Hero->cutsceneMode = true;
    GameplayHUD::HideGameplayUI(false, Hero);
    EXPECT_EQ(heard(), "");
    Hero->cutsceneMode = false;
    GameplayHUD::HideGameplayUI(false, Hero);
    // This takes the laser alone away. Attack is missing because he is still flying.
    input->SetDisableLaser(true);
    EXPECT_EQ(heard(), "Turbo HeroMenu ");
    input->SetDisableLaser(false);

    Hero->isNulliteState = true;
    Run(0.1f);
    EXPECT_EQ(Hud->BottomControls[0]->Alpha, 1);
    Hud->CurrentNulliteQTE = NewObject("prompt", Hud->Object())->Add<QTE_TapTap>();  // he needs both hands
    Run(0.12f);
    // The controls fade by about 4 a second: 1 - 0.12 * 4 = 0.52. One frame more or less is 0.04,
    // which the tolerance covers. After another 0.2 s they are gone, and the keys with them.
    EXPECT_NEAR(Hud->BottomControls[0]->Alpha, 0.52f, 0.05f);
    EXPECT_EQ(Hud->AttackButton->Get<Graphic>()->Material->GetFloat("Opacity"), Hud->BottomControls[0]->Alpha);
    Run(0.2f);
    EXPECT_EQ(heard(), "");
    // Leaving the state is enough to bring the controls back; the test doesn't remove the prompt.
    Hero->isNulliteState = false;
    Run(0.3f);
    EXPECT_EQ(Hud->BottomControls[0]->Alpha, 1);
}

TEST_F(InPlay, MessagesComeOneAfterAnother) {
    // Counts the message on show as well as those behind it.
    const auto waiting = [] { return int(CelebrationBox::Instance()->ParentPanel->Children().size()); };
    // The first child is the message whose turn it is; there must be one, as the index isn't
    // checked.
    const auto shown = [] { return CelebrationBox::Instance()->ParentPanel->Children()[0]->Get<CanvasGroup>()->Alpha; };
    for (int i = 0; i < 3; ++i) CelebrationBox::AddCompleted();
    EXPECT_EQ(waiting(), 3);
    Run(0.25f);
    EXPECT_NEAR(shown(), 0.5f, 0.05f);
    // The first round looks at 3.25 s, when the first message has been gone since 3.0 and the
    // second is due at 3.5. The extra half second covers the gap, so each round starts 0.25 s into
    // a message, as the first did.
    for (int left = 2; left >= 0; --left) {
        Run(3);
        EXPECT_EQ(waiting(), left);
        Run(0.5f);
    }
    EXPECT_FALSE(CelebrationBox::IsBusy());

    // Unlike the completed ones above, this message isn't queued a second time while one is
    // waiting.
    CelebrationBox::UseForceBlow();
    CelebrationBox::UseForceBlow();
    EXPECT_EQ(waiting(), 1);
    CelebrationBox::EscapePursuitToProceed(false);  // clears the others
    CelebrationBox::EscapePursuitToProceed(false);
    Run(0.01f);
    EXPECT_EQ(waiting(), 1);
    CelebrationBox::ClearAll();
    EXPECT_FALSE(CelebrationBox::IsBusy());
}

TEST_F(InPlay, AMessageThatAFilmCutsShortComesAgain) {
    const auto plate = [] { return CelebrationBox::Instance()->ParentPanel->Children()[0]->Get<CanvasGroup>(); };
    CelebrationBox::AddCompleted();
    // The message is fully in after 0.5 s and would start to fade at 2.5, so it is cut short in
    // the middle of its rest.
    Run(0.7f);
    EXPECT_EQ(plate()->Alpha, 1);
    const Ref<SceneObject> black = NewObject("black");
    black->Add<CanvasGroup>();
    // The black screen plays the part of the film for as long as its object exists.
    black->Add<FaderIntro>()->KeepBlack();
    Run(0.6f);
    EXPECT_EQ(plate()->Alpha, 0);
    // Longer than the 3 seconds of a whole message: it must be held back, not run out unseen.
    Run(5);
    EXPECT_EQ(plate()->Alpha, 0);
    DestroyNow(black);
    // It fades in afresh, which takes 0.5 s.
    Run(0.7f);
    EXPECT_EQ(plate()->Alpha, 1);
    CelebrationBox::ClearAll();
    Run(0.1f);
    EXPECT_TRUE(CelebrationBox::Instance()->ParentPanel->Children().empty());
}

TEST_F(InPlay, AllPanelsShowTheObjective) {
    const Ref<Objective> panel = Objective::All()[0];
    const auto padding = [&] { return panel->Object()->Get<VerticalLayout>()->GetSettings().Padding; };
    const auto data = std::make_shared<QuestInstructionData>();
    Objective::SetVisibleX(true);
    Objective::SetData(data);
    // A fill above 1 is cut to 1.
    Objective::SetFillBar(true, 1.7f);
    EXPECT_EQ(panel->Object()->Get<CanvasGroup>()->Alpha, 1);
    EXPECT_EQ(panel->FillBar->FillAmount, 1);
    EXPECT_EQ(padding().Left, 24);
    EXPECT_EQ(padding().Below, 32);
    // An icon needs 52 more on the left, 24 + 52 = 76. The fill bar needs 8 more below, 32 instead
    // of the 24 that Clear brings back.
    data->Icon = std::make_shared<Sprite>();
    Objective::SetData(data);
    EXPECT_EQ(padding().Left, 76);

    // The fade is read from this group, so the panel must have one; an existing group is kept.
    Hud->HealthBarCanvas = Hud->IndicatorPanel->Object()->GetOrAdd<CanvasGroup>();
    GameplayHUD::ShowQuestInstruction();  // it makes way for four seconds, health doesn't
    Run(0.4f);
    EXPECT_LT(Hud->QuestInstructionUI->Corners()[2].y,
              Hud->BarContainer->Object()->Get<RectTransform>()->Corners()[0].y);
    EXPECT_EQ(Hud->HealthBarCanvas->Alpha, 0);
    // That makes 4.9 s since the call, enough for the four seconds and the way back.
    Run(4.5f);
    EXPECT_EQ(Hud->HealthBarCanvas->Alpha, 1);
    Objective::Clear();
    EXPECT_EQ(padding().Left, 24);
    EXPECT_EQ(padding().Below, 24);
    EXPECT_EQ(panel->Object()->Get<CanvasGroup>()->Alpha, 0);
}

TEST_F(InPlay, TheChapterClimbsAndMessagesWait) {
    std::string said;
    CelebrationBox::AddCompleted();  // three seconds, and a gap
    GameplayHUD::ShowProgression(30);
    GameplayHUD::WhenProgressionHidden({Hud.Raw(), [&said] { said += "gone "; }});
    // The message holds the queue for 3 + 0.5 seconds, so the progress is not yet up at 3.4 s but
    // is at 3.6.
    Run(3.4f);
    EXPECT_FALSE(GameplayHUD::IsProgressionBusy());
    Run(0.2f);
    ASSERT_TRUE(GameplayHUD::IsProgressionBusy());
    // Added while the progress is up, this message must stay invisible until that has gone.
    CelebrationBox::AddFailed();
    Run(3);  // in, rest, a second of climbing
    // Halfway from 0 to 30.
    EXPECT_NEAR(Hud->ProgressionSlider->Value(), 15, 2);
    EXPECT_EQ(Hud->ProgressionRect->AnchoredPosition().y, Hud->Progression_Y_Position.y);
    EXPECT_EQ(CelebrationBox::Instance()->ParentPanel->Children()[0]->Get<CanvasGroup>()->Alpha, 0);
    Run(2);
    // The panel is still up, so it climbs on to 100 and the callback from above isn't called in
    // between; it comes once, at the real end.
    GameplayHUD::ShowProgression(100);  // goes on without leaving
    Run(6);
    EXPECT_EQ(Hud->ProgressionPercentText->Get(), "100 %");
    EXPECT_EQ(said, "");
    Run(4);
    EXPECT_EQ(said, "gone ");
    EXPECT_FALSE(GameplayHUD::IsProgressionBusy());
    Run(1);
    EXPECT_EQ(CelebrationBox::Instance()->ParentPanel->Children()[0]->Get<CanvasGroup>()->Alpha, 1);
    // With nothing on show the callback runs at once, without a frame.
    GameplayHUD::WhenProgressionHidden({Hud.Raw(), [&said] { said += "now"; }});
    EXPECT_EQ(said, "gone now");
}

TEST_F(InPlay, HeGetsUpOnce) {
    // The button is offered for the first death alone. In the second round it is hidden, and
    // clicking it all the same must leave him dead.
    for (const bool first : {true, false}) {
        Hero->TakeDamage(100);
        Hud->SetDeadScreen(true);
        EXPECT_TRUE(TavroTimeManager::isInternalPaused());
        // The game is paused, but the screen must fade in regardless.
        Run(1.1f);  // in real time
        EXPECT_EQ(Hud->DeadScreen->Children()[0]->Get<CanvasGroup>()->Alpha, 1);
        EXPECT_EQ(Hud->ReviveButton->Object()->IsActive(), first);
        Hud->ReviveButton->Click();
        EXPECT_EQ(Hero->IsDead(), !first);
        Hud->SetDeadScreen(false);
        EXPECT_FALSE(TavroTimeManager::isInternalPaused());
        Run(5.2f);  // until he can be hurt again
    }
}

TEST_F(InPlay, AThumbThatStillSteersAsHeFallsChoosesNothing) {
    const Ref<SceneObject> leave = Hud->ToMainMenuButtons[0]->Object();
    // True if the leave button is the first thing found at its own centre; an empty list means
    // that nothing there takes a touch.
    const auto isUnderFinger = [&] {
        std::vector<Ref<RectTransform>> under;
        EventSystem::Under(leave->Get<RectTransform>()->ScreenArea().Center(), under);
        return !under.empty() && under[0]->Object() == leave;
    };
    Hero->TakeDamage(100);
    Hud->SetDeadScreen(true);
    // The button is there already but takes no touch until the screen has been up for a while: not
    // at 0.2 s, but at 1.1.
    Run(0.2f);
    EXPECT_FALSE(isUnderFinger()) << "nobody has read it yet";
    Run(0.9f);
    EXPECT_TRUE(isUnderFinger());
}

TEST_F(InPlay, TheLatestBossHasTheName) {
    const Ref<VyrnState> owner = Hero;
    BossHealthBar first, second, nameless;
    // The first pair is spelled out because it fixes the type of the list; the bare braces after
    // it are converted to that.
    for (const auto& [bar, name] : {std::pair(&first, "Golem"), {&second, "Founder"}, {&nameless, " "}}) {
        bar->Name = std::make_shared<Sentence>(name);
        bar->Preset = {"hud", "boss", 0};
        EXPECT_TRUE(bar->Create(owner));
    }
    // The nameless bar was made last, but a blank name doesn't displace Founder.
    EXPECT_EQ(BossHealthBar::ActiveBossName(), "Founder");
    second.SetFill(30, 0, true);
    // The bars hang here in the order they were made, so child 1 is Founder's. No frame has run
    // since SetFill.
    EXPECT_EQ(Hud->QuestTopBar->Children()[1]->Children()[3]->Get<Image>()->FillAmount, 0);
    // The name passes back to the latest bar that still has one.
    second.Destroy();
    EXPECT_EQ(BossHealthBar::ActiveBossName(), "Golem");
}

TEST_F(InPlay, CostsLittleAndAllocatesNothing) {
    // The HUD's update and the gathering of its shapes, without the rest of the engine's frame, so
    // that nothing else is counted or timed.
    const auto frame = [&] {
        Hud->LateUpdateMe();
        ShownInterface::Gather();
    };
    Run(0.5f);
    // A few rounds first, so that buffers which grow on first use don't count as allocations.
    for (int i = 0; i < 5; ++i) frame();
    {
        // The braces end the count before the printing and timing below.
        const Allocations taken;
        for (int i = 0; i < 20; ++i) frame();
        EXPECT_EQ(taken.Count(), 0);
    }
    std::printf("%d shapes\n", ShownInterface::Shown().Shapes);
    ExpectCost("the HUD's frame, laid out and painted", CostOf(50, frame), 300);
}
