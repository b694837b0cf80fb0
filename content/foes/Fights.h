#pragma once
// The giants of the story, put where they wait for the hero. A fight is switched off; it begins when `All` goes on, and
// may be taken away at any moment. From the last blow on it can't be lost any more, though the giant tells his end only
// when one has seen it.
//
//     const Fight<game::Nullem> fight = PutGolem({{-900, 25, 898}, FromEuler(0, 180, 0)});
//     fight.Foe->OnDead.Add(this, &Chapter4Nullem::HasWon);
//     fight.All->SetActive(true);
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace game {
class InfantBoss;
class LarvaBunch;
class Nullem;
class SuperMutant;
}  // namespace game

namespace content {

template <class Boss>
struct Fight {
    engine::Ref<engine::SceneObject> All;
    engine::Ref<Boss> Foe;
};

/// He floats over walkable ground.
Fight<game::SuperMutant> PutMutant(const engine::Pose& at);
/// He walks on such ground.
Fight<game::Nullem> PutGolem(const engine::Pose& at);
/// In the sea. He crawls so many metres from his place. Below him is a `Director` without pictures, the time that the
/// hero has: it stands still when the infant is beaten.
Fight<game::InfantBoss> PutInfant(const engine::Pose& at, float territory);
/// In space, round somebody who hovers there.
Fight<game::LarvaBunch> PutLarvae(engine::Vec3 at);

/// On the map, and by an arrow at the edge of the picture, until `ends`: whoever has lost sight of him finds him again.
/// From `plain` metres on, the sign stands over him, too.
void MarkFoe(const engine::Ref<engine::SceneObject>& foe, engine::Vec3 middle, engine::Event<>& ends,
             float plain = 120);

engine::Ref<engine::SceneObject> FightPutLast();  ///< For scripts that win it.

}  // namespace content
