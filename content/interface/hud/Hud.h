#pragma once
// What the player sees in play. Each of these puts one part of it on the screen and tells the game's HUD where it is.
#include "content/interface/Panel.h"

namespace game {
class GameplayHUD;
class PauseMenuManager;
}  // namespace game

namespace content {

/// The whole of it. There is one in a scene.
engine::Ref<game::GameplayHUD> PutHud();

void PutBars(const Panel& layer, game::GameplayHUD& hud);       ///< Health and energy.
void PutObjective(const Panel& layer, game::GameplayHUD& hud);  ///< It takes the place of the bars for a while.
void FillObjective(const Panel& column, int padding);           ///< Wherever else one reads it.
void PutMap(const Panel& layer, game::GameplayHUD& hud);        ///< With the stars of the police.
void PutControls(const Panel& layer, game::GameplayHUD& hud);   ///< For fingers, or what to press on keys and pads.
void PutAim(const Panel& layer);                                ///< What his beam would hit.
void PutStopScreens(const engine::Ref<engine::SceneObject>& root, game::GameplayHUD& hud);
engine::Ref<engine::RectTransform> IndicatorTemplate();  ///< A small arrow over a place.
void PutMessages(const Panel& screen);                   ///< What was won, what to do.
void PutChapterTitle(const Panel& screen);               ///< Where a chapter of the story begins.
/// What is said, to be read; above the lower bar of films, if there is one.
/// In a film: who holds a key goes on without it.
void PutSkip(const engine::Ref<engine::SceneObject>& root);
void PutSubtitles(const engine::Ref<engine::SceneObject>& root, const engine::Ref<engine::RectTransform>& lowerBar);
void PutScreenEffects(const Panel& screen);  ///< Splashes, and the warning of the police.

void PutOffers(game::GameplayHUD& hud, game::PauseMenuManager& pause);  ///< For a short film.

bool HasFlown();  ///< The player has found out how, in whatever run.

/// A layer comes in from its edge when play begins, and goes back there when a film does.
class ComesWithPlay : public engine::Component {
public:
    engine::Vec2 From{0};  ///< Where it comes from, in canvas units.
    float After = 0;       ///< Seconds later than the first.

    static bool IsPlayed();  ///< No film, no black.

private:
    void OnCreated() override;
    void OnLateFrame() override;

    float _way = 0, _wait = 0;
};

}  // namespace content
