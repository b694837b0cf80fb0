#pragma once
// What the machines that fight the hero are beside their models: templates, and what one sees of what they will do.
#include "content/foes/Tells.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Line;
}
namespace game {
class VyrnCombatTarget;
}

namespace content::foes {

// Each with what it leaves behind.
std::vector<game::PrefabHolder::Container> MakeDrones();
std::vector<game::PrefabHolder::Container> MakeMechs();
std::vector<game::PrefabHolder::Container> MakeTurrets();
std::vector<game::PrefabHolder::Container> MakeCarriers();
std::vector<game::PrefabHolder::Container> MakeOrderlies();

/// It starts steeply, turns quickly to its target, and flies straight on when it is near: one gets out of its way late.
engine::Ref<engine::SceneObject> MakeHomingMissile();
inline const game::PrefabSelector HomingMissile{"machines", "missile", 0};

const modelling::Surfaces& Coat();  ///< What all machines are painted with.

/// The hero can strike it, and burn it every so many seconds. It needs a collider.
engine::Ref<game::VyrnCombatTarget> AddTarget(engine::SceneObject& object, float health, float burnsEvery);
void AddDetail(engine::SceneObject& object, float seenFrom);  ///< Metres.

/// A thread of light that finds the hero before a shot.
engine::Ref<engine::Line> AddThread(const engine::Ref<engine::SceneObject>& on);
void ShowThread(engine::Line& thread, Vec3 gun, float aimed);  ///< 0..1; unseen when the shot has come.

/// Cars, lamps and benches near a blow burst.
void Wreck(Vec3 place, float radius);

}  // namespace content::foes
