// Cards that explain something: one after another, while the world waits.
#include "game/foundation/time/TavroTimeManager.h"
#include "game/tutorial/InstructionHolder.h"
#include "game/tutorial/InstructionPanel.h"
#include "game/tutorial/InstructionPanelManager.h"

#include "engine/scene/Scene.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

struct Cards : testing::Test {
    Cards() {
        Manager = NewObject("cards", Root)->Add<InstructionPanelManager>();
        Manager->PanelPreset = NewTemplate("card")->Add<InstructionPanel>();
        // Without fades and gaps a card comes and goes within a few frames, which is what the
        // short runs below count on.
        Manager->fadeInDuration = Manager->fadeOutDuration = Manager->timeInBetween = 0;
    }
    ~Cards() override {
        DestroyNow(Root);
        // The pause lives in the time manager, so it goes too; otherwise a paused world would be
        // handed to the next case.
        DestroyNow(TavroTimeManager::Instance()->Object());
    }
    // Looks only below the scene's root. The template was made outside it and is never taken for a
    // shown card.
    Ref<InstructionPanel> Shown() const { return Root->FirstInChildren<InstructionPanel>(); }
    void Read() {
        // There has to be a card on the screen, as the result of the search is used unchecked.
        Shown()->Dismiss();
        RunFrames(8);
    }

    // Initialised before the constructor's body runs, which already hangs the manager below it.
    Ref<SceneObject> Root = NewObject("scene");
    Ref<InstructionPanelManager> Manager;
    const std::shared_ptr<InstructionData> Card = std::make_shared<InstructionData>();
};

}  // namespace

TEST_F(Cards, AreReadOneByOneWhileTheWorldWaits) {
    // The same data three times: equal cards are queued, not merged.
    for (int i = 0; i < 3; ++i) InstructionPanelManager::Show(Card);
    RunFrames(4);
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(Shown()) << i;
        // The others wait in the queue and don't lie on top of each other.
        EXPECT_EQ(Root->InChildren<InstructionPanel>().size(), 1u);
        EXPECT_TRUE(TavroTimeManager::isInternalPaused());
        Read();
    }
    EXPECT_FALSE(Shown());
    EXPECT_FALSE(TavroTimeManager::isInternalPaused());
}

TEST_F(Cards, ThatCannotBeShownHoldNobodyUp) {
    // With its template gone no card can be made, and so nobody could ever dismiss one. The queue
    // must not keep the world paused for it.
    DestroyNow(Manager->PanelPreset->Object());
    InstructionPanelManager::Show(Card);
    RunFrames(4);
    EXPECT_FALSE(TavroTimeManager::isInternalPaused());
}

TEST_F(Cards, GoOnAfterTheirScreenWasAway) {
    for (int i = 0; i < 2; ++i) InstructionPanelManager::Show(Card);
    RunFrames(4);
    // The card on the screen is lost with its screen, and the pause has to end with it. The queue
    // survives, so the second card comes when the screen is back.
    Manager->Object()->SetActive(false);
    RunFrames(1);
    EXPECT_FALSE(TavroTimeManager::isInternalPaused());
    Manager->Object()->SetActive(true);
    RunFrames(4);
    ASSERT_TRUE(Shown()) << "the second one still waited";
    Read();
    EXPECT_FALSE(InstructionPanelManager::IsShowing());
}
