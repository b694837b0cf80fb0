/*
 * Makes the checker for the network and hands it all it shows: two messages, a text, a button to
 * try again, the screen and a loader. Screen and loader hang under the checker's object, so they
 * live as long as it does. Both start switched off, and the text starts empty, until the checker
 * needs them.
 */
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/scenes/start/StartScene.h"
#include "content/texts/Texts.h"
#include "engine/ui/Canvas.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/online/InternetChecker.h"

namespace content {

using namespace engine;

void AddNetworkWatch() {
    const auto checker = NewObject("Network")->Add<game::InternetChecker>();
    checker->_offlineMessage = Say("network/offline");
    checker->_checkFailedMessage = Say("network/failed");

    const Panel screen = Panel::Screen("No network", int(Order::Loading), checker->Object());
    screen.Veil(0.86f);
    PutCape(screen);
    const Panel words = screen.Group("Words", {L, 200, 0, 1200, 260});
    words.Icon("Sign", {TL, 0, 0, 76, 76}, "cloud");
    checker->_debug = Localized(words.Text("What", {TL, 0, 90, 1200, 76}, "", type::Heading));
    checker->_retryButton = MenuLine(Menu(words, {BL, 0, 0, 1200, 76}), "Again", Say("network/retry"));
    checker->_noInternet = screen.Object();
    screen.Object()->SetActive(false);

    checker->_loading = Instantiate(LoaderTemplate(), checker->Object());
    checker->_loading->SetActive(false);
}

}  // namespace content
