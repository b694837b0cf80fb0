#pragma once
// The menu for which the game stops. Each of its pages has a file of its own here.
#include "content/interface/Icons.h"
#include "content/interface/Panel.h"

namespace game {
class GameOptionsManager;
class GameplayHUD;
class OutfitMenuManager;
class PauseMenuManager;
class SkillMenuManager;
class SuitCustomRenderer;
class TraversalChallengeManager;
class TutorialMenuManager;
class VyrnMenuManager;
}  // namespace game

namespace content {

/// The whole of it, closed. `hud` shows the same map.
engine::Ref<game::PauseMenuManager> PutPauseMenu(game::GameplayHUD& hud);

void PutMapPage(const Panel& page, game::GameplayHUD& hud, game::PauseMenuManager& menu);
/// What places are called, over the map, and what its signs mean.
void PutMapNames(const Panel& page, const engine::Ref<engine::RawImage>& map);
engine::Ref<game::OutfitMenuManager> PutSuitsPage(const Panel& page,
                                                  const engine::Ref<game::SuitCustomRenderer>& stage);
engine::Ref<game::SkillMenuManager> PutSkillsPage(const Panel& page,
                                                  const engine::Ref<game::SuitCustomRenderer>& stage);
engine::Ref<game::VyrnMenuManager> PutPowersMenu(const Panel& screen);
/// All cards that explain how something is done.
engine::Ref<game::TutorialMenuManager> PutLessonsPage(const Panel& page);
/// Opens where a race begins.
void PutRaceMenu(game::PauseMenuManager& menu, game::TraversalChallengeManager& races);
/// Also a page of the main menu. `leave` closes it.
engine::Ref<game::GameOptionsManager> PutOptionsPage(const Panel& page, engine::Delegate<void()> leave);

// ---- what pages have in common ----

inline constexpr WordsLook Secondary{.Color = Glove.WithAlpha(Soft)};

/// A number with the coin before it.
engine::Ref<engine::Text> PutPrice(const Panel& panel, const Spot& spot);

/// What the game colours and fills to say something, and nobody sees.
class Signal : public engine::Image {
    void Paint(engine::Painter&, engine::Vec2) override {}
};

/// A tile that the game colours: it keeps its own look, and other parts say what the colour means.
class Tile : public Plate {
public:
    Tile() { Opens = true; }

private:
    void Paint(engine::Painter& painter, engine::Vec2 size) override {
        const content::Color given = std::exchange(Color, Quiet.Color);
        Plate::Paint(painter, size);
        Color = given;
    }
};

/// Coming to a button by keys is choosing it, and the page shows what it stands for; the mouse has to click. Who
/// chooses it again means it.
class LooksAt : public engine::Component {
public:
    engine::Delegate<void()> OnChosenAgain;

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void Follow();
    void Confirm();

    bool _looks = false;     // it clicks because it was selected
    double _selectedAt = 0;  // real time
};

}  // namespace content
