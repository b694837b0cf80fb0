// Who has made the game, and where those meet who play it.
#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Script.h"
#include "game/foundation/Controls.h"
#include "game/foundation/GameVersion.h"
#include "game/menus/GenericUIComponent.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/Backend.h"

#include <algorithm>

namespace content {

using namespace engine;
using game::MainMenuManager, game::MenuScreen, game::SocialLink;

namespace {

constexpr const char* WorkOfOthers =
    "SDL, Bullet, Recast, OpenAL Soft, libsndfile, Flite, FFmpeg, FreeType, HarfBuzz, ICU, GLM, oneTBB, SQLite, curl, "
    "OpenSSL, JSON for Modern C++, Inter, Noto, WenQuanYi.";

/// A page at the left; its words count from the upper left.
Panel PutWords(const Panel& screen, MainMenuManager& menu, MenuScreen as, const char* name,
               void (MainMenuManager::*leave)()) {
    // Makes what both pages share: the entry in ExtraScreens by which the menu finds the page, the
    // shade, the cape and the way back. The button and its shortcut both call leave, which is
    // where the pages differ: "Join us" returns to "About", and "About" goes back in the menu. The
    // caller fills the returned panel.
    const auto [page, group] = PutMenuPage(screen, name);
    menu.ExtraScreens.push_back({.Screen = as, .CameraAnimation = "Menu", .Canvas = group});
    page.Plate("Shade", {L, -120, 0, 1250, All}, {.Color = Ink.WithAlpha(0.9f), .Fade = {1, 0, 1, 1}});
    PutCape(page);
    const Ref<Button> back = PutBackPrompt(page);
    back->OnClick.Wire(&menu, leave);
    back->Shortcut = game::Controls::Back;
    return Arrives::Put(page, "Words", {L, 150, -20, 1000, 760});
}

// One button for each SocialLink, laid out by the grid.
void PutJoinUs(const Panel& screen, MainMenuManager& menu) {
    const Panel words = PutWords(screen, menu, MenuScreen::JoinUs, "Join us", &MainMenuManager::OpenAboutUs);
    words.Text("Title", {TL, 0, 0, Fit, 124}, Say("about/join"), type::Title);
    const Panel places = words.Group("Places", {TL, 0, 160, 660, 560});
    // Two columns take 2 * 320 + 14 = 654 of the 660 in width. Seven rows take 7 * 64 + 6 * 14 =
    // 532 of the 560 in height, so there is room for fourteen places.
    places.Add<GridLayout>()->Set({.Cell = {320, 64}, .Spacing = {14, 14}, .Columns = 2});
    for (const SocialLink link : EnumValues<SocialLink>()) {
        // These two get no button. A value newly added to the enum gets one without a change here.
        if (link == SocialLink::None || link == SocialLink::ToMainMenu) continue;
        std::string name(EnumName(link));
        // The label is the enumerator's own name, so "Some_Place" reads "Some Place"; renaming the
        // enumerator changes what the player sees.
        std::ranges::replace(name, '_', ' ');
        PutButton(places, name, {C, 0, 0, 320, 64}, name)->Object()->Get<game::GenericUIComponent>()->Social = link;
    }
}

}  // namespace

void PutAbout(const Panel& screen, MainMenuManager& menu) {
    PutJoinUs(screen, menu);
    const Panel words = PutWords(screen, menu, MenuScreen::AboutUs, "About", &MainMenuManager::Back);
    words.Text("From", {TL, 4, 0, Fit, 46}, Concat("TAVRO Games · ", game::GameVersion), type::Label, {.Color = Gold});
    words.Text("Title", {TL, 0, 46, Fit, 124}, "Vantrel", type::Title);
    words.Text("About", {TL, 4, 186, 760, 96}, Say("about/text"), type::Body,
               {.Lines = 2, .Height = VerticalAlign::Top});
    words.Text("Thanks", {TL, 4, 320, Fit, 46}, Say("about/thanks"), type::Label);
    words.Text("Others", {TL, 4, 370, 640, 130}, WorkOfOthers, type::Small,
               {.Color = Glove.WithAlpha(0.85f), .Lines = 4, .Height = VerticalAlign::Top});
    const Panel lines = Menu(words, {TL, 0, 530, 900, 200});
    // Inside, only this line is left out: the page itself is still built, and scripts can still
    // open it as "join".
    if (!game::Backend::IsInside())  // only the game's own server knows where they meet
        MenuLine(lines, "Join us", Say("about/join"))->OnClick.Wire(&menu, &MainMenuManager::OpenJoinUs);
    // Does the same as the back prompt that PutWords has wired for this page.
    MenuLine(lines, "Okay", Say("ui/okay"))->OnClick.Wire(&menu, &MainMenuManager::Back);
    Script::Offer("about", {&menu, &MainMenuManager::OpenAboutUs});
    Script::Offer("join", {&menu, &MainMenuManager::OpenJoinUs});
}

}  // namespace content
