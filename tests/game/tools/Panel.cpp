// The debug panel: what its buttons do in which order, and how it slides.
#include "content/interface/DebugPanel.h"
#include "engine/FrameLoop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/sky/CloudSpawner.h"
#include "game/tools/panel/DebugUIManager.h"
#include "game/tools/panel/VantrelDebugMenu.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class DebugPanel : public testing::Test {
protected:
    void SetUp() override { Panel = content::PutDebugPanel(); }
    // Destroys from the root downwards, because the panel can hang below other objects, and at
    // once, because a panel that lived on would stay the instance and the next case's panel would
    // have to give way to it.
    void TearDown() override { DestroyNow(Ref<SceneObject>(Panel->Object()->Root())); }
    // Reads the newest entry of the container, so it has to be called right after a button was
    // added and before anything else is.
    Ref<Button> LastButton() const { return Panel->buttonContainer->Object()->Children().back()->Get<Button>(); }
    static std::string TextOf(const Ref<Button>& button) {
        return button->Object()->FirstInChildren<Text>(true)->Get();
    }

    Ref<DebugUIManager> Panel;
};

}  // namespace

TEST_F(DebugPanel, EachPressDoesTheNextThingAndSaysWhich) {
    std::string done;
    const auto cycle = Panel->AddSimpleButton(
        "one", [&] { done += "1"; }, "Speed");
    cycle->AddAction("two", [&] { done += "2"; });
    cycle->AddAction("three", nullptr);
    const Ref<Button> button = LastButton();
    // Each label is what the button shows before that press. It names the action done last, or the
    // first one while nothing was done, hence "one" twice. The presses do 1, 2, nothing, 1 and 2,
    // which makes "1212"; an action that is null still takes its turn and shows its label.
    for (const char* label : {"one", "one", "two", "three", "one"}) {
        EXPECT_TRUE(TextOf(button).starts_with("Speed") && TextOf(button).ends_with(label)) << TextOf(button);
        button->OnClick();
    }
    EXPECT_EQ(done, "1212");
    // After this the button still exists and can be pressed, but no action may run any more.
    cycle->Cleanup();
    button->OnClick();
    EXPECT_EQ(done, "1212");
}

TEST_F(DebugPanel, SlidesInAndOutByItsWidth) {
    const auto run = [] {
        for (int i = 0; i < 60; ++i) engine::FrameLoop::Run(1 / 60.);
    };
    run();
    const float width = Panel->debugPanel->Size().x;
    EXPECT_NEAR(Panel->debugPanel->AnchoredPosition().x, -width - 2, 0.1f);
    DebugUIManager::ToggleDebugMenu();
    engine::FrameLoop::Run(1 / 60.);
    // One frame covers a third of the way, so two thirds of the hidden offset, width plus 2, are
    // left.
    EXPECT_NEAR(Panel->debugPanel->AnchoredPosition().x, -(width + 2) * 2 / 3, 0.5f);
    run();
    EXPECT_NEAR(Panel->debugPanel->AnchoredPosition().x, 0, 0.1f);
}

TEST_F(DebugPanel, TheFirstOneStays) {
    const Ref<DebugUIManager> second = NewObject("second")->Add<DebugUIManager>();
    engine::FrameLoop::Run(1 / 60.);
    // A Ref turns false when its object is destroyed, so this shows that the newcomer removed
    // itself within one frame.
    EXPECT_FALSE(second);
    EXPECT_EQ(DebugUIManager::Instance(), Panel);
}

TEST_F(DebugPanel, TheMenuOffersWhatTheSceneHas) {
    const Ref<SceneObject> hero = NewObject("hero"), sky = NewObject("sky");
    hero->Add<CharacterCapsule>();
    const auto controller = hero->Add<VyrnController>();
    GameManager::Instance()->VyrnController = controller;
    const auto clouds = sky->Add<CloudSpawner>();
    // Two presets give the cloud button three states: hidden, preset 0 and preset 1.
    clouds->presets.resize(2);
    Panel->Object()->Add<VantrelDebugMenu>()->CloudSpawner = clouds;
    engine::FrameLoop::Run(1 / 60.);

    std::vector<Ref<Button>> buttons = Panel->buttonContainer->Object()->InChildren<Button>(true);
    ASSERT_EQ(buttons.size(), 4);  // flight, clouds, destruction, shadows
    // There are more entries than buttons, since the container also holds some that cannot be
    // pressed.
    EXPECT_EQ(Panel->buttonContainer->Object()->Children().size(), 6);
    // Four speeds in a ring: the fifth press comes back to the first.
    for (const float speed : {65, 85, 120, 150, 65}) {
        buttons[0]->OnClick();
        EXPECT_EQ(controller->Flight.FlightSpeed.y, speed);
    }
    const struct {
        bool Hidden;
        int Preset;
    } looks[] = {{true, 0}, {false, 0}, {false, 1}, {true, 0}};
    // The first press hides the clouds, the next two show one preset each, and the fourth hides
    // them again and sets the index back to 0.
    for (const auto& look : looks) {
        buttons[1]->OnClick();
        EXPECT_EQ(clouds->cull, look.Hidden);
        EXPECT_EQ(clouds->currentPresetIndex, look.Preset);
    }
    for (const Ref<SceneObject>& object : {hero, sky, Ref<SceneObject>(GameManager::Instance()->Object())})
        DestroyNow(object);
    // The state may not have been made in this case, so it is asked for before it is destroyed.
    if (VyrnState::Instance()) DestroyNow(VyrnState::Instance()->Object());
}
