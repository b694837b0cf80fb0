#pragma once
// What makes the hero seen and heard, apart from how he moves.
#include "content/figures/Person.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/hero/skills/SkillData.h"
#include "game/hero/suits/SuitData.h"

namespace game {
class VyrnController;
class VyrnInteractionData;
class VyrnProjectile;
}  // namespace game

namespace content {

/// Steps, wind, cape, blows and voice.
void AddHeroSounds(const engine::Ref<engine::SceneObject>& hero);
/// Speed lines, sparks, broken ground. `feet` stands below the hero where his soles are.
void AddHeroEffects(const engine::Ref<engine::SceneObject>& feet);
/// A sign on the wall that he flies at: whether it will open for him.
void AddWallAhead(const engine::Ref<engine::SceneObject>& hero);
/// The air that he tears along when he dashes at somebody.
engine::Ref<engine::ParticleSystem> AddDashTrail(const engine::Ref<engine::SceneObject>& feet);
/// Violet stone that he has to break.
void AddHoldingStone(const engine::Ref<engine::SceneObject>& hero);
/// How he holds what he lifts, and the markers over what he could lift.
void AddGrips(game::VyrnController& hero);
/// The suit that the player has chosen, and lips that move to the voice. The body's own meshes go when he is dressed.
void AddHeroSuits(const engine::Ref<engine::SceneObject>& hero, const Person& body);

/// The wake of somebody who flies right over the water. Sounds too.
engine::Ref<engine::SceneObject> MakeSkimming();

/// What the catalogue offers.
std::vector<std::shared_ptr<game::SuitData>> MakeSuits();
std::shared_ptr<game::SuitData> SuitCalled(std::string_view name);  ///< "stone-head".
std::vector<std::shared_ptr<game::SkillGroupData>> MakeSkillGroups();
std::vector<std::shared_ptr<game::VyrnProjectile>> MakeProjectiles();
std::vector<std::shared_ptr<game::VyrnInteractionData>> MakeGoodDeeds(), MakeEvilDeeds();

}  // namespace content
