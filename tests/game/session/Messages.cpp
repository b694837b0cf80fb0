/*
 * Opens message boxes, lets frames pass and checks how they look, which answer they report and
 * when they are gone.
 */
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedText.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/message/MessageBoxInstance.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

TEST(MessageBox, OpensInAPauseAndIsAnsweredOnce) {
    Journal.clear();
    // Nothing moves in scaled time now, so the box has to open and close by real time.
    Time::Scale = 0;
    RunFrames(1, 0.05f);  // in which the box begins to open
    const Ref<MessageBoxInstance> box =
        MessageBoxInstance::CreateMessageBox(VyrnResource::Data()->PurchaseConfirmMessage);
    // The plus turns the lambda into a plain function pointer.
    box->OnOkayClick = +[] { Note("bought"); };
    box->OnCancleClick = +[] { Note("kept"); };
    RunFrames(1, 0.05f);
    EXPECT_NEAR(box->Panel->Alpha, 0.5f, 1e-4f);
    EXPECT_NEAR(box->Panel->Object()->LocalScale().x, 1.1f, 1e-4f);
    RunFrames(2);
    EXPECT_EQ(box->Panel->Alpha, 1);

    box->OkayButton->Click();
    // Both calls come after the click has already answered, so they must add nothing to the
    // journal.
    box->Okay();
    box->Cancle();
    RunFrames(1);
    // The closing takes a few frames: the box still exists after one, but its button is dead.
    EXPECT_TRUE(box && !box->OkayButton->Interactable);
    RunFrames(3);
    EXPECT_FALSE(box);
    EXPECT_EQ(TakeJournal(), "bought");
    Time::Scale = 1;
}

TEST(MessageBox, LeavesOutWhatHasNoText) {
    const auto data = std::make_shared<MessageBoxData>();
    data->Content = std::make_shared<Sentence>("The city sleeps.");
    data->OnlyOkayButton = data->ClickOkayForURL = true;
    data->URL = " \t";
    const Ref<MessageBoxInstance> box = MessageBoxInstance::CreateMessageBox(data);
    // No title was given, and `OnlyOkayButton` takes the other button away.
    EXPECT_FALSE(box->Title->Object()->IsActive() || box->CancleButton->Object()->IsActive());
    EXPECT_TRUE(box->Content->Object()->IsActive() && box->OkayButton->Object()->IsActive());
    box->Okay();
    RunFrames(4);
    EXPECT_FALSE(box);
    EXPECT_FALSE(MessageBoxInstance::CreateMessageBox(MessageSelector()));
}
