// Options: what values they take, how they are kept, and when they reach the game.
#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "game/language/LanguageManager.h"
#include "game/settings/GO_SettingsPage.h"
#include "game/settings/GameOptionLabels.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace game;

namespace {

// Neither is a number that a slider or a list could hold, so they stand for damaged input in the
// cases below.
constexpr float NaN = std::numeric_limits<float>::quiet_NaN(), Infinity = std::numeric_limits<float>::infinity();

// The callbacks of QUALITY and SIZE add to this one string. SetUp empties it after the page is
// built, so a test reads just what happened since then.
std::string Applied;  // "key=value " in the order in which the game heard of it

// LIGHT and NAME are given no callback and therefore leave no trace in Applied, even when they are
// loaded or reverted with the others.
class TestPage : public GO_SettingsPage {
public:
    std::string PageKey() const override { return "TEST"; }

private:
    void BuildOptions() override {
        AddChoice("QUALITY", nullptr, OptionChoiceLists::LowMediumHigh, 1,
                  [](int index) { Applied += Concat("quality=", index, " "); });
        AddSeparator();
        AddSlider(
            "SIZE", nullptr, 30, 100, 65, [](float value) { Applied += Concat("size=", value, " "); }, 5, 1,
            GO_Option::Percent, GO_Option::WholeNumber);
        AddSlider("LIGHT", nullptr, 0, 2, 0.5f);
        // QUALITY is looked up while the page is still being built, so it has to be added before
        // this row.
        AddRawChoice("NAME", nullptr, {"Ada", "Bo"}, Find("QUALITY")->Index());
    }
};

class Options : public testing::Test {
protected:
    void SetUp() override {
        Root = NewObject("options");
        Page = Root->Add<TestPage>();
        Applied.clear();
    }
    // Preferences outlast the scene, so a value left under these keys could be found by the next
    // test.
    void TearDown() override {
        DestroyNow(Root);
        for (const char* key : {"QUALITY", "SIZE", "LIGHT", "NAME"})
            Preferences::Delete(GO_SettingsPage::SaveKeyOf("TEST", key));
    }
    Ref<SceneObject> Root;
    Ref<TestPage> Page;
};

}  // namespace

TEST_F(Options, TakeTheNearestValueThatTheyCanHave) {
    struct Case {
        const char* Key;
        float Given, Taken;
        const char* Text;
    };
    for (const Case& c : {
             // Halves go to the even neighbour: 2.5 and 1.5 both become 2, and 3.5 becomes 4 and
             // is then cut to the last index, 2. SIZE does the same in steps of 5, so 47.5 gives
             // 50 but 42.5 gives 40. What isn't finite gives a choice index 0, not its default 1,
             // while a slider returns to its default 65.
             Case{"QUALITY", 2.5f, 2, "High"},
             Case{"QUALITY", 1.5f, 2, "High"},
             Case{"QUALITY", 3.5f, 2, "High"},
             Case{"QUALITY", -0.5f, 0, "Low"},
             Case{"QUALITY", NaN, 0, "Low"},
             Case{"QUALITY", Infinity, 0, "Low"},
             Case{"NAME", 0.5f, 0, "Ada"},
             Case{"NAME", 9, 1, "Bo"},
             Case{"SIZE", 47.5f, 50, "50 %"},
             Case{"SIZE", 42.5f, 40, "40 %"},
             Case{"SIZE", 12, 30, "30 %"},
             Case{"SIZE", NaN, 65, "65 %"},
             Case{"SIZE", -Infinity, 65, "65 %"},
             Case{"LIGHT", 1.2345f, 1.2345f, "1.23"},
             Case{"LIGHT", 7, 2, "2.00"},
         }) {
        const Ref<GO_Option> option = Page->Find(c.Key);
        option->SetValue(c.Given);
        EXPECT_EQ(option->Value, c.Taken) << c.Key << " " << c.Given;
        EXPECT_EQ(option->GetValueText(), c.Text);
    }
    // SetValue changes the option and its text but doesn't call the callback.
    EXPECT_EQ(Applied, "");

    const Ref<GO_Option> quality = Page->Find("QUALITY");
    // SetIndex with one argument is as silent as SetValue. Cycle does apply, and wraps at both
    // ends: from 2 forward to 0, then back to 2.
    quality->SetIndex(2);
    quality->Cycle(1);
    quality->Cycle(-1);
    EXPECT_EQ(Applied, "quality=0 quality=2 ");
    EXPECT_EQ(Page->GetValue("no such option"), 0);
}

TEST_F(Options, AreThereAfterANewStart) {
    Page->Find("QUALITY")->SetIndex(2);
    Page->Find("SIZE")->SetValue(80);
    // The values have to reach the store before it is reopened, so the frame is ended and the
    // background work finished first. The second page has the same PageKey and so reads the same
    // keys.
    Page->Save(true);
    Preferences::EndFrame();
    engine::FinishBackground();
    Preferences::Reopen();
    const Ref<TestPage> next = Root->Add<TestPage>();
    next->LoadAndApply();
    EXPECT_EQ(Applied, "quality=2 size=80 ");
    // Reverting applies the defaults but doesn't save them, which is why the Load further down
    // still finds QUALITY at 2.
    next->RevertToDefault();
    EXPECT_EQ(Applied, "quality=2 size=80 quality=1 size=65 ");

    // A stored number goes through the same limits as a given one, so 1e9 comes back as 100.
    Preferences::Set(GO_SettingsPage::SaveKeyOf("TEST", "SIZE"), 1e9f);  // somebody's own idea
    next->Load();
    EXPECT_EQ(next->GetValue("SIZE"), 100);
    EXPECT_EQ(next->GetValue("QUALITY"), 2);
}

TEST_F(Options, ReachWhatStartsAfterThem) {
    Page->LoadAndApply();
    // This drops what LoadAndApply did at once. What follows is the second round, which comes in
    // the next frame and just once.
    Applied.clear();
    engine::FrameLoop::Run(0.02);  // whoever set his own values when he started hears the player's again
    EXPECT_EQ(Applied, "quality=1 size=65 ");
    engine::FrameLoop::Run(0.02);
    EXPECT_EQ(Applied, "quality=1 size=65 ");
}

TEST_F(Options, AreAppliedBeforeThePlayersChangeIsTold) {
    const Ref<GO_Option> quality = Page->Find("QUALITY");
    quality->OnUserChanged = [](GO_Option& option) { Applied += "told "; };
    // The second flag tells OnUserChanged, the third applies the value. With both, the game hears
    // "quality=0" before "told"; with the third off, index 2 is told but not applied.
    quality->SetIndex(0, true, true);
    quality->SetIndex(2, true, false);
    EXPECT_EQ(Applied, "quality=0 told told ");

    // Building again replaces the options. The Ref held here doesn't keep the old one alive but
    // turns false.
    Page->Build(true);
    EXPECT_FALSE(quality);  // rows notice that their option is gone
}

TEST(OptionLabels, FallBackToTheirNames) {
    const GameOptionLabels labels(
        {{OptionChoice::High,
          std::make_shared<Sentence>("High", std::vector<LocalizationData>{{Language::DE, "Hoch"}})},
         {OptionChoice(500), std::make_shared<Sentence>("?")}});
    EXPECT_EQ(labels.Labels.size(), 36u);
    EXPECT_EQ(labels.GetText(OptionChoice::VeryLow), "Very low");
    EXPECT_EQ(labels.GetText(OptionChoice::FXAA), "FXAA");
    // The sentence for High has German only, so French falls back to its first text, "High". The
    // language is global, hence the return to English at the end.
    LanguageManager::SaveLanguage(Language::DE);
    EXPECT_EQ(labels.GetText(OptionChoice::High), "Hoch");
    LanguageManager::SaveLanguage(Language::FR);
    EXPECT_EQ(labels.GetText(OptionChoice::High), "High");
    LanguageManager::SaveLanguage(Language::EN);
}
