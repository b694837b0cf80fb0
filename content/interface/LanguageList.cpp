/*
 * Builds the screen with the list of languages once, as a template with a single entry button, and
 * opens copies of it. OpenLanguageList starts its copy at the present language and writes the
 * player's pick to the settings, for texts and for subtitles alike.
 */
#include "content/interface/LanguageList.h"

#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/texts/Texts.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/language/LanguageManager.h"
#include "game/language/LanguageSelectorScreen.h"
#include "game/settings/GO_GameSettings.h"

namespace content {

using namespace engine;
using game::Language, game::LanguageSelectorScreen;

static Ref<LanguageSelectorScreen> MakeList() {
    const Ref<SceneObject> root = NewTemplate("Languages");
    const auto list = root->Add<LanguageSelectorScreen>();
    const Panel screen = Panel::Screen("Screen", int(Order::Lessons), root);
    screen.Veil(1);
    PutCape(screen);
    screen.Icon("Sign", {TL, 64, 36, 76, 76}, "sign");
    screen.Text("Title", {TL, 172, 34, 1200, 80}, Say("start/language"), type::Heading);

    const Panel grid = screen.Group("List", {C, 30, 30, 1420, 780});
    // Three cells of 460 and two gaps of 20 make the 1420 of the list. Ten rows take 10 * 60 + 9 *
    // 18 = 762 of its 780, so 30 languages fit.
    grid.Add<GridLayout>()->Set({.Cell = {460, 60}, .Spacing = {20, 18}, .Columns = 3});
    const Panel entry = grid.Row("Language", {C, 0, 0, 460, 60});
    const auto name = entry.Text("Name", {C, 0, 0, Fit, 60}, "", type::Label);
    entry.Add<Image>()->Color = Transparent;
    const auto seat = entry.Add<CapeSeat>();
    seat->Of = name->Object()->Get<RectTransform>();
    seat->Left = 40;
    seat->Right = 44;
    list->Template = MakeButton(entry);
    list->BackButton = PutBackPrompt(screen);
    list->BackButton->Shortcut = game::Controls::Back;
    return list;
}

Ref<LanguageSelectorScreen> LanguageListTemplate() {
    static const Ref<LanguageSelectorScreen> made = MakeList();
    return made;
}

void OpenLanguageList() {
    const auto list = Instantiate(LanguageListTemplate());
    // The copy serves this one opening; the template stays for the next.
    list->DestroyOnClose = true;
    list->Open(game::LanguageManager::CurrentLanguage(), [](Language language) {
        game::GO_GameSettings::Set_TextLanguageValue(language);
        game::GO_GameSettings::Set_SubtitleLanguageValue(language);
    });
}

}  // namespace content
