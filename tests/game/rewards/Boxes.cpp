// What tells of a prize.
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/rewards/RewardBox.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

TEST(RewardBoxes, ComeAndGoOnce) {
    const Ref<SceneObject> hidden = engine::NewObject("box");
    // Serves as the pattern for the copies and is never shown itself.
    hidden->SetActive(false);
    const Ref<RewardBox> made = hidden->Add<RewardBox>();
    made->FadeIn = made->FadeOut = 1;
    made->Reward = engine::NewObject("reward", hidden)->Add<LocalizedGlyvex>();
    made->CloseButton = engine::NewObject("button", hidden)->Add<Button>();
    const auto words = std::make_shared<Sentence>("credits");
    // An amount is put before the words with a space; without one nothing is.
    const Ref<RewardBox> credits = RewardBox::ShowCopy(hidden, words, words, "250"),
                         suit = RewardBox::ShowCopy(hidden, words, words);
    EXPECT_EQ(credits->Reward->pre, "250 ");
    EXPECT_EQ(suit->Reward->pre, "");

    int closed = 0;
    credits->OnClose.Add(credits.Raw(), [&] { ++closed; });
    RunFrames(5);
    const float reached = credits->Group->Alpha;
    EXPECT_NEAR(reached, 0.5f, 0.11f);
    credits->Close();
    RunFrames(5);
    // Closing fades from the alpha reached, over the whole FadeOut: half the time takes 0.5 to
    // about 0.25, not to 0.
    EXPECT_NEAR(credits->Group->Alpha, reached / 2, 0.06f);
    // A second Close must neither start the fade afresh, as the seven frames left would then be
    // too few, nor tell OnClose again.
    credits->Close();
    RunFrames(7);
    EXPECT_FALSE(credits);
    EXPECT_EQ(closed, 1);

    RunFrames(600);
    ASSERT_TRUE(suit) << "it waits for its button";
    suit->CloseButton->Click();
    RunFrames(12);
    EXPECT_FALSE(suit);
    DestroyNow(hidden);
}
