/*
 * Puts the menu scene together in a fixed order: manager and stage, then the city, then the pages
 * on one screen. Later steps use what earlier ones left in the manager or returned, such as the
 * first line, which goes to the hero.
 */
#include "content/scenes/menu/MenuScene.h"

#include "content/city/CityScene.h"
#include "content/interface/Screens.h"
#include "content/scenes/Services.h"
#include "content/scenes/menu/MenuHero.h"
#include "content/story/Chapters.h"
#include "game/language/LanguageManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/StorageNotice.h"

namespace content {

MenuPage PutMenuPage(const Panel& screen, std::string name) {
    const Panel page = screen.Group(std::move(name), {});
    return {page, page.Add<engine::CanvasGroup>()};
}

engine::Routine BuildMenu() {
    ForgetScripts();
    engine::NewObject("Language")->Add<game::LanguageManager>();
    const auto menu = engine::NewObject("Main menu")->Add<game::MainMenuManager>();
    const Ref<MenuHero> hero = AddMenuStage(*menu);
    co_await AddCity();

    // Nothing waits from here to the last line, so no frame sees half a menu. The news point of
    // the main menu relies on it: the notice it asks is made some calls later.
    const Panel screen = Panel::Screen("Menu", int(Order::Pause));
    AddServices();
    PutTitle(screen, *menu);
    hero->FirstLine = PutMainMenu(screen, *menu);
    PutPlayScreen(screen, *menu);
    PutGifts(screen, *menu);
    PutDraw(screen, *menu);
    PutRedeem(screen, *menu);
    PutPrize(screen, *menu, *hero);
    PutCloudPage(screen, *menu);
    PutNotice(screen, *menu);
    PutAbout(screen, *menu);
    PutEvents(screen);
    PutGreetings();
    PutMenuOptions(screen, *menu);
    // Takes the options from the manager, so it must come after them.
    PutFirstSetup(screen, *menu);
    PutLoadingScreen(*menu);
    engine::NewObject("Storage notice")->Add<game::StorageNotice>();
    co_await engine::NextFrame();  // its first picture takes long enough
}

}  // namespace content
