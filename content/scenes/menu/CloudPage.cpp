// Where the player is known: his account, and when his progress last went up.
#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "engine/ui/Canvas.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/Backend.h"
#include "game/online/cloud/AuthManager.h"
#include "game/online/cloud/CloudSaveManager.h"

namespace content {

using namespace engine;

void PutCloudPage(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "Cloud");
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::LoginPage, .CameraAnimation = "Menu", .Canvas = group});
    const Ref<SceneObject> object = NewObject("Account");
    object->Add<game::CloudSaveManager>();
    const auto account = object->Add<game::AuthManager>();
    // Else the end of an evening would be missing on his other machine.
    account->AutoSaveCooldownHours = account->ManualSaveCooldownHours = 0;
    page.Plate("Shade", {L, -120, 0, 1150, All}, {.Color = Ink.WithAlpha(0.88f), .Fade = {1, 0, 1, 1}});
    PutCape(page);

    // In the menu its sign tells whether he is connected.
    account->SaveCloudIcon = menu.MainMenuBottomBar->Object()->Find("More/cloud/Icon")->Get<Graphic>();
    account->LinkedColor = Gold;
    account->UnlinkedColor = Glove;

    const Panel words = Arrives::Put(page, "Words", {L, 150, -20, 900, 760});
    account->SaveCloudStatus = Localized(words.Text("Status", {TL, 4, 0, Fit, 46}, "", type::Label, {.Color = Gold}));
    const bool isCopy = game::Backend::IsInside();  // there is no server, so all that he can have is a second copy here
    words.Text("Title", {TL, 0, 46, Fit, 124}, Say(isCopy ? "cloud/copy" : "cloud/title"), type::Title);
    words.Text("About", {TL, 4, 186, 700, 96}, Say(isCopy ? "cloud/copy/about" : "cloud/about"), type::Body,
               {.Lines = 2, .Height = VerticalAlign::Top});
    const WordsLook soft{.Color = Glove.WithAlpha(Soft)};
    const Panel who = words.Row("Who", {TL, 4, 310, Fit, 50}, {.Spacing = 18});
    account->NameLabel = Localized(who.Text("Name", {C, 0, 0, Fit, 50}, "", type::Label));
    if (!isCopy)  // whoever keeps the server finds him by it
        account->SaveCloudId = Localized(who.Text("Id", {C, 0, 0, Fit, 44}, "", type::Small, soft));
    account->ManualSaveTimestamp =
        Localized(words.Text("Last", {TL, 4, 360, Fit, 44}, Say("cloud/last"), type::Small, soft));

    const Panel lines = Menu(words, {TL, 0, 440, 900, 200});
    account->ManualSaveButton = MenuLine(lines, "Save", Say("cloud/save"));
    account->ManualSaveButton->Object()->Add<TakesKeys>();  // who has just signed in doesn't want to sign out
    account->LoginOutButton = MenuLine(lines, "Sign in", Say("cloud/sign_in"));
    account->LoginOutLabel = account->LoginOutButton->Object()->FirstInChildren<game::LocalizedGlyvex>(true);

    account->ConnectedSentence = Say(isCopy ? "cloud/here" : "cloud/connected");
    account->NotLinkedSentence = Say("cloud/not_connected");
    account->GuestSentence = std::make_shared<game::Sentence>("");  // he has no id
    account->LocalSaveSentence = Say("cloud/here");
    account->LoginSentence = Say("cloud/sign_in");
    account->LogoutSentence = Say("cloud/sign_out");
    account->BackButton = PutBackPrompt(page);
    Script::Offer("cloud", {account, &game::AuthManager::OpenLoginScreen});
}

}  // namespace content
