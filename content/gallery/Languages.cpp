// One text that goes through all languages; each card keeps what it said there. And all languages for scripts.
#include "content/gallery/Gallery.h"
#include "content/interface/Panel.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "engine/ui/text/TextLanguage.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/settings/GO_GameSettings.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageInfo, game::LanguageManager;

namespace {

// Label alone is tied to a text key. The tour changes the language, reads what the label says now
// and copies it to that language's card. This counts on the label having its new words as soon as
// SaveLanguage returns.
class LanguageTour : public Component {
public:
    Ref<Text> Label;
    std::vector<Ref<Text>> Cards;  ///< In the order of the languages.

private:
    void OnStarted() override { StartRoutine(Travel()); }

    Routine Travel() {
        // Read before the loop saves its first language, and put back after the last one.
        const Language home = LanguageManager::LoadLanguage();
        for (const Language language : LanguageInfo::AllCodes()) {
            LanguageManager::SaveLanguage(language);
            // The language's value is the index, so the values must count up from 0 in the order
            // of AllCodes, in which Build adds the cards.
            Cards[size_t(language)]->Set(Label->Get());
            // Copied as well, since a language such as Arabic can turn the label to the other
            // side.
            Cards[size_t(language)]->Align = Label->Align;
            co_await RealSeconds(0.1);
        }
        LanguageManager::SaveLanguage(home);
    }
};

Routine Build() {
    const Panel screen = Panel::Screen("Languages", 0);
    screen.Plate("Back", {}, PlateLook{.Color = Ink, .Lean = 0});
    const Ref<LanguageTour> tour = screen.Add<LanguageTour>();
    tour->Label = screen.Text("Label", {T, 48, 24, All, 90}, Say("subtitle/people/struggle/3"), type::Heading);

    const Panel columns = screen.Group("Columns", {B, 32, 24, All, 930});
    columns.Add<HorizontalLayout>()->Set({.Spacing = 14, .Stretches = true});
    constexpr size_t InColumn = 6;
    // Only a start value; the first language, with value 0, replaces it by a real column.
    Panel column = columns;
    for (const Language language : LanguageInfo::AllCodes()) {
        // Languages 0 to 5 fill the first column, 6 to 11 the second, and so on.
        if (size_t(language) % InColumn == 0) {
            column = columns.Column("Column", {}, {.Spacing = 12, .Stretches = true});
            // The same share for each column, so they divide the width evenly.
            column.Add<LayoutElement>()->SetFlexible({1, 0});
        }
        const std::string code(LanguageInfo::TextCode(language));
        const Panel card(column.Plate(code, {C, 0, 0, 0, 144}, {.Color = Glove.WithAlpha(0.1f), .Lean = 0})->Object());
        card.Text("Name", {T, 16, 2, All, 56}, LanguageInfo::ToNativeName(language), type::Label)->SetLanguage(code);
        tour->Cards.push_back(card.Text("Words", {T, 16, 56, All, 84}, "", type::Small, {.Color = Gold, .Lines = 2}));
        // Fixed to the card's own language, so the words stay as they are while the tour goes on.
        tour->Cards.back()->SetLanguage(code);
    }
    // Nothing is awaited here, and without this the function would be no coroutine.
    co_return;
}

const GalleryScene Added{"Languages", Build};

/// For scripts: `2 call in de`, `3 call in ar`.
const struct Translator : Referable {
    // Runs when the program starts, since Offered is a global object, so the words are there
    // whichever scene is shown. Each function keeps its own copy of the language, because the
    // loop's variable is gone by the time a script calls it.
    Translator() {
        for (const Language language : LanguageInfo::AllCodes())
            Script::Offer(Concat("in ", LanguageInfo::TextCode(language)),
                          {this, [language] { game::GO_GameSettings::Set_TextLanguageValue(language); }});
    }
} Offered;

}  // namespace
}  // namespace content
