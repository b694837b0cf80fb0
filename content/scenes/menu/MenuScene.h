#pragma once
// The scene of the main menu: the hero over the evening city, and the screens before him. Each of these adds one
// subject to it and has a file of its own here.
#include "content/interface/Pieces.h"
#include "engine/core/RoutineHandle.h"
#include "engine/ui/Canvas.h"

namespace game {
class LoadingScreenManager;
class MainMenuManager;
}  // namespace game

namespace content {

using engine::Ref;
class MenuHero;

engine::Routine BuildMenu();

/// Camera, light and the hero himself; the city comes after them.
Ref<MenuHero> AddMenuStage(game::MainMenuManager& menu);
/// Where the camera stands for a screen, by the name of its clip. What is put into the world for it counts from there.
engine::Pose MenuView(std::string_view shot);
void PutTitle(const Panel& screen, game::MainMenuManager& menu);
/// Returns its first line.
Ref<engine::Button> PutMainMenu(const Panel& screen, game::MainMenuManager& menu);
void PutMenuOptions(const Panel& screen, game::MainMenuManager& menu);
void PutFirstSetup(const Panel& screen, game::MainMenuManager& menu);  ///< Needs the options.
void PutGifts(const Panel& screen, game::MainMenuManager& menu);
void PutDraw(const Panel& screen, game::MainMenuManager& menu);
void PutRedeem(const Panel& screen, game::MainMenuManager& menu);
void PutPrize(const Panel& screen, game::MainMenuManager& menu, MenuHero& hero);
void PutCloudPage(const Panel& screen, game::MainMenuManager& menu);
void PutNotice(const Panel& screen, game::MainMenuManager& menu);
void PutAbout(const Panel& screen, game::MainMenuManager& menu);
void PutEvents(const Panel& screen);
void PutGreetings();
void PutPlayScreen(const Panel& screen, game::MainMenuManager& menu);
Ref<game::LoadingScreenManager> PutLoadingScreen(game::MainMenuManager& menu,
                                                 Ref<engine::SceneObject> parent = nullptr);

/// The keys come to it as soon as it shows.
class TakesKeys : public engine::Component {
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        if (!_isDue || !Object()->Get<engine::Button>()->IsReachable()) return;
        _isDue = false;
        engine::EventSystem::Select(Object());
    }
    bool _isDue = false;
};

/// A screen as the menu wants it: it fades, and grows into its place.
struct MenuPage {
    Panel Page{nullptr};
    Ref<engine::CanvasGroup> Group;
};
MenuPage PutMenuPage(const Panel& screen, std::string name);

}  // namespace content
