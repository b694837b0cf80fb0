#pragma once
// The scene in which the game is played. Each of these adds one subject to it and has a file of its own here.
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"

namespace game {
class CamControl;
class GameLoadManager;
class GameplayHUD;
class PauseMenuManager;
class VyrnController;
}  // namespace game

namespace content {

using engine::Ref, engine::SceneObject, engine::Vec3;

engine::Routine BuildGame();

inline constexpr Vec3 HeroStart{75, 0, -126};  ///< On the square in the middle of the city; he looks north.

Ref<game::GameLoadManager> AddSession();                  ///< Modes of play: story, free mode.
void AddSky(const Ref<game::VyrnController>& hero = {});  ///< Hour, weather, light. Rain comes towards him.
// The city comes from content/city/CityScene.h.
Ref<game::VyrnController> AddHero(Vec3 place = HeroStart);
Ref<game::CamControl> AddCamera(const Ref<game::VyrnController>& hero);  ///< With the ears.
engine::Routine AddPopulation();                                         ///< People, traffic and birds round the hero.
void AddAmbience();                                                      ///< What the city sounds like.
void AddPlayArea();                                                      ///< Its edge holds the hero.
void AddRestorePoints();                                                 ///< First aid, for credits.
void AddIncidents(game::GameLoadManager& session);                       ///< What happens in the city and needs him.
/// What the player sees over the city, and the menu for which the game stops.
struct Interface {
    Ref<game::GameplayHUD> Hud;
    Ref<game::PauseMenuManager> Pause;
};
Interface AddHud();
/// Their menu opens in that one. What is below the returned object is there in free mode only.
Ref<SceneObject> AddRaces(game::GameLoadManager& session, game::PauseMenuManager& pause);
void AddArena(const Ref<SceneObject>& parent, const game::GameplayHUD& hud);  ///< A hundred bats.
void AddDebugMenu();                                                          ///< F4.
// So that nothing stutters in play:
void LoadSounds();                ///< What the hero does, hits and breaks is heard at once.
engine::Routine DrawInAdvance();  ///< What compiles at its first draw.

}  // namespace content
