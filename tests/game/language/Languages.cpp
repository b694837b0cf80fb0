// Texts as the player sees them when he changes the language.
#include "content/interface/LanguageList.h"
#include "engine/FrameLoop.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LanguageSelectorScreen.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/language/LocalizedTextTMP.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// The texts of a test hang below Root and go with it. The chosen language is kept outside the
// scene and would last into the next test, so it is put back to English.
class Languages : public testing::Test {
protected:
    void SetUp() override { Root = NewObject("texts"); }
    void TearDown() override {
        DestroyNow(Root);
        LanguageManager::SaveLanguage(Language::EN);
        // Comes after SaveLanguage, so that nothing stored by that call stays behind.
        Preferences::Delete(LanguageManager::LANG_KEY);
    }

    template <class T>
    Ref<T> Display(std::shared_ptr<Sentence> sentence, TextAlign align = TextAlign::Left) {
        const Ref<SceneObject> object = NewObject("text", Root);
        object->Add<RectTransform>();
        // The text has its alignment before the display is added, as that is the one to return to
        // after a language that runs from right to left.
        object->Add<Text>()->Align = align;
        const Ref<T> display = object->Add<T>();
        display->SetSentence(std::move(sentence));
        return display;
    }
    static std::string Shown(const Ref<LocalizedText>& display) { return display->Object()->Get<Text>()->Get(); }
    static TextAlign AlignOf(const Ref<LocalizedText>& display) { return display->Object()->Get<Text>()->Align; }

    Ref<SceneObject> Root;
};

// Holds the awkward entries: German twice, an English one that differs from the sentence itself,
// and a code that is no language. French is left out.
std::shared_ptr<Sentence> Go() {
    return std::make_shared<Sentence>("Go", std::vector<LocalizationData>{{Language::DE, "Los"},
                                                                          {Language::DE, "Geh"},
                                                                          {Language::EN, "Went"},
                                                                          {Language(99), "?"},
                                                                          {Language::AR, "انطلق"}});
}

}  // namespace

TEST_F(Languages, SentencesHaveAPlaceForEachLanguage) {
    const std::shared_ptr<Sentence> go = Go();
    EXPECT_EQ(go->Translations.size(), 29u);  // 28 and the second German one
    struct Case {
        Language In;
        const char *Kept, *Shown;
    };
    // GetSentence gives what is kept, ToShow what a player sees. The first German entry wins, and
    // English is the sentence itself, not "Went". French has an empty place, so the English is
    // shown. For an unknown code GetSentence marks the text with the number, but ToShow doesn't.
    for (const Case& c : {Case{Language::EN, "Go", "Go"}, Case{Language::DE, "Los", "Los"},
                          Case{Language::FR, "", "Go"}, Case{Language(99), "[99] Go", "Go"}}) {
        EXPECT_EQ(go->GetSentence(c.In), c.Kept);
        EXPECT_EQ(go->ToShow(c.In), c.Shown);
    }
    // Without any places even a real language counts as missing and is marked with its name.
    go->Translations.clear();
    EXPECT_EQ(go->GetSentence(Language::FR), "[FR] Go");
}

TEST_F(Languages, DisplaysFollowTheLanguage) {
    const Ref<LocalizedText> plain = Display<LocalizedTextTMP>(Go()), left = Display<LocalizedGlyvex>(Go()),
                             centred = Display<LocalizedGlyvex>(Go(), TextAlign::Center),
                             justified = Display<LocalizedGlyvex>(Go(), TextAlign::Justified);
    // The variable has the type of the base, so the tail is reached by way of the object.
    left->Object()->Get<LocalizedGlyvex>()->tail = "!";
    struct Case {
        Language To;
        const char* Text;
        TextAlign Left, Justified;
    };
    // Arabic and Hebrew swap the sides: left becomes right, justified becomes left, and centred
    // stays. Hebrew does so even though it shows the English text, so the language decides and not
    // the words. French comes after them to prove that the first alignment returns.
    for (const Case& c : {Case{Language::DE, "Los", TextAlign::Left, TextAlign::Justified},
                          Case{Language::AR, "انطلق", TextAlign::Right, TextAlign::Left},
                          Case{Language::HE, "Go", TextAlign::Right, TextAlign::Left},
                          Case{Language::FR, "Go", TextAlign::Left, TextAlign::Justified}}) {
        LanguageManager::SaveLanguage(c.To);
        // No frame has run: the displays change within SaveLanguage.
        EXPECT_EQ(Shown(plain), c.Text);
        EXPECT_EQ(Shown(left), std::string(c.Text) + "!");
        EXPECT_EQ(AlignOf(left), c.Left);
        EXPECT_EQ(AlignOf(centred), TextAlign::Center);
        EXPECT_EQ(AlignOf(justified), c.Justified);
    }

    left->Object()->SetActive(false);  // it catches up when it is shown again
    LanguageManager::SaveLanguage(Language::DE);
    EXPECT_EQ(Shown(left), "Go!");
    left->Object()->SetActive(true);
    EXPECT_EQ(Shown(left), "Los!");
}

TEST_F(Languages, AFirstStartSpeaksAsTheSystemDoes) {
    // The language alone decides; country, encoding and anything after an @ are ignored, so pt_PT
    // gets the one Portuguese there is. A code can have three letters, as fil does. What isn't on
    // offer, or is empty, becomes English.
    for (const auto& [locale, language] : {std::pair("de_AT.UTF-8", Language::DE),
                                           {"pt_PT", Language::PT_BR},
                                           {"zh_TW.UTF-8", Language::ZH_CN},
                                           {"fil_PH", Language::TL},
                                           {"ro_RO@euro", Language::RO},
                                           {"nb_NO.UTF-8", Language::EN},
                                           {"C.UTF-8", Language::EN},
                                           {"", Language::EN}})
        EXPECT_EQ(LanguageInfo::ForLocale(locale), language) << locale;
}

TEST_F(Languages, TheFirstLetterStandsOut) {
    struct Case {
        const char *Pre, *Text, *Tail, *Shown;
    };
    // If there is a prefix, its first letter takes the colour and the text stays as it is.
    // Otherwise the colour goes inside the opening tag, round the first visible letter, so the
    // tags stay whole. A space gets no colour.
    for (const Case& c : {Case{"x", "<b>Go</b>", "!", "<color=yellow>x</color><b>Go</b>!"},
                          Case{"", "<b>Go</b>", "", "<b><color=yellow>G</color>o</b>"},
                          Case{"", "क्षमा", "", "<color=yellow>क्ष</color>मा"},  // nine bytes are one letter
                          Case{"", "<b></b>", "", "<color=yellow><</color>b></b>"}, Case{"", " ", "", " "}}) {
        const Ref<LocalizedGlyvex> text = Display<LocalizedGlyvex>(std::make_shared<Sentence>(c.Text));
        text->pre = c.Pre;
        text->tail = c.Tail;
        text->modifier = TextAccent::FirstCharRed;
        // The fields were set after the sentence had been shown, so the text has to be put
        // together again.
        text->RefreshText(Language::EN);
        EXPECT_EQ(Shown(text), c.Shown);
    }
}

TEST_F(Languages, TheNextSceneSpeaksTheChosenOne) {
    const Ref<LocalizedText> text = Display<LocalizedTextTMP>(Go());
    // Written past the LanguageManager, which therefore knows nothing of it until it reads the key
    // itself.
    Preferences::Set(LanguageManager::LANG_KEY, int(Language::DE));  // by an earlier run
    const Ref<LanguageManager> manager = NewObject("first", Root)->Add<LanguageManager>();
    const Ref<LanguageManager> second = NewObject("second", Root)->Add<LanguageManager>();
    // In this frame the first manager applies the stored language to a text that already exists,
    // and the second one gives way.
    engine::FrameLoop::Run(0.02);
    EXPECT_EQ(Shown(text), "Los");
    // A Ref to something destroyed tests as false.
    EXPECT_TRUE(manager && !second);
    EXPECT_EQ(LanguageManager::Instance(), manager);
}

TEST_F(Languages, TheListTellsWhatIsPickedAndCloses) {
    // The journal is shared and may hold notes from elsewhere.
    Journal.clear();
    const auto list = Instantiate(content::LanguageListTemplate(), Root);
    list->OnLanguageSelect.Add(list.Raw(), [](Language code) { Note(Concat("everybody hears ", EnumName(code))); });
    list->OnClose.Add(list.Raw(), [] { Note("closed"); });
    // The callback given to Open is heard before the listeners of OnLanguageSelect, and closing
    // comes last.
    const auto ask = [&] {
        list->Open(Language::TH, [](Language code) { Note(Concat("asked for ", EnumName(code))); });
    };
    ask();
    EXPECT_EQ(list->Codes().size(), 29u);
    // The list opens with the language it was given already selected.
    EXPECT_EQ(EventSystem::Selected()->Name, "Language TH");
    // With 29 entries the last is 28, so this is one too far: it leaves no note and doesn't close
    // the list. The 7 after it is German.
    list->Select(29);
    list->Select(7);
    EXPECT_EQ(TakeJournal(), "asked for DE, everybody hears DE, closed");
    EXPECT_FALSE(list->Object()->IsActive());

    list->CloseOnSelect = false;
    ask();
    // Still 29: opening the list again must not add the entries a second time.
    EXPECT_EQ(list->Codes().size(), 29u);
    list->Select(Language::JA);
    // While the list stays open, picking the same language again is reported again.
    list->Select(Language::JA);
    EXPECT_EQ(TakeJournal(), "asked for JA, everybody hears JA, asked for JA, everybody hears JA");
}
