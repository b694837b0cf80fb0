// What the game's authors have to say, as the city's paper prints it.
#include "content/interface/Arrives.h"
#include "content/interface/Pieces.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/notices/TAVRO_Notice.h"

namespace content {

using namespace engine;

namespace {

/// Who opens the page has read it.
class ReadWithPage : public Component {
    // Looks the notice up at each opening; where there is none, nothing is marked.
    void OnEnabled() override {
        if (const auto notice = game::TAVRO_Notice::Instance()) notice->MarkSeen();
    }
};

/// Its picture, its headline, what happened.
void PutArticle(const Panel& words, game::TAVRO_Notice& notice) {
    const Panel article = words.Column("Article", {C, 0, 0, Fit, Fit}, {.Spacing = 14, .Across = 0, .Stretches = true});
    // The notice gets handles to the pieces, which have no picture and no words yet. The whole
    // article is one object, so it can be shown or hidden at once.
    notice.Announcement = article.Object();
    // The picture is 500 by 281, which is 16 to 9. Its frame has a group of its own and can fade
    // while the place around it keeps its 296 in the column.
    const Panel place = article.Group("Picture", {C, 0, 0, 800, 296}), frame = place.Group("Frame", {});
    notice.mediaPlace = place.Object();
    notice.mediaImage = frame.Picture("Image", {TL, 26, 0, 500, 281}, nullptr);
    notice.mediaFrame = frame.Add<CanvasGroup>();
    notice.titleText = Localized(article.Text("Title", {C, 0, 0, Fit, Fit}, "", type::Heading, {.Lines = 3}));
    notice.contentText = Localized(article.Text("Text", {C, 0, 0, Fit, Fit}, "", type::Body, {.Lines = 9}));
}

}  // namespace

void PutNotice(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "Notice");
    // The manager gets this page through its list of extra screens, so the entry carries what it
    // needs: the screen's name, the camera's clip and the group to fade.
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::Notice, .CameraAnimation = "Menu", .Canvas = group});
    // An object of its own, not below the page: the main menu asks it for news while this page is
    // closed.
    const auto notice = NewObject("Notices")->Add<game::TAVRO_Notice>();
    page.Plate("Shade", {L, -120, 0, 1250, All}, {.Color = Ink.WithAlpha(0.9f), .Fade = {1, 0, 1, 1}});
    page.Add<ReadWithPage>();
    PutCape(page);

    const Panel words = Arrives::Put(page, "Words", {L, 150, 0, 800, 900})
                            .Column("Column", {}, {.Spacing = 18, .Along = 0.5f, .Across = 0, .Stretches = true});
    const Panel head = words.Row("Head", {C, 0, 0, Fit, 46}, {.Spacing = 28});
    head.Text("Paper", {C, 0, 0, Fit, 46}, Say("notice/paper"), type::Label, {.Color = Gold});
    notice->timeText = head.Text("Day", {C, 0, 0, Fit, 46}, "", type::Small, {.Color = Glove.WithAlpha(0.85f)});
    PutArticle(words, *notice);
    // Given as an object and not as a text, since its words stay the same and it only comes and
    // goes.
    notice->noAnnouncement =
        words.Text("Nothing", {C, 0, 0, Fit, Fit}, Say("notice/none"), type::Heading, {.Lines = 2})->Object();

    // With the column's spacing of 18 on both sides, these 20 make a distance of 56 before the
    // lines.
    words.Group("Gap", {C, 0, 0, 0, 20});
    const Panel lines = Menu(words, {C, 0, 0, Fit, Fit});
    notice->actionButton = MenuLine(lines, "More", "…");
    notice->actionButtonText = notice->actionButton->Object()->FirstInChildren<game::LocalizedGlyvex>(true);
    // Starts switched off, after its label has been found. The notice holds both the button and
    // the label, and so can bring it out with other words than the dots.
    notice->actionButton->Object()->SetActive(false);
    // It may have opened by itself: whoever presses on goes on, and doesn't read it again.
    MenuLine(lines, "Read", Say("ui/okay"))->OnClick.Wire(&menu, &game::MainMenuManager::Back);
    notice->refresh = MenuLine(lines, "Again", Say("notice/refresh"));
    // The same way in as the button of the main menu, offered to scripts under a name.
    Script::Offer("news", {&menu, &game::MainMenuManager::OpenNotice});
    PutBackPrompt(page)->OnClick.Wire(&menu, &game::MainMenuManager::Back);
}

}  // namespace content
