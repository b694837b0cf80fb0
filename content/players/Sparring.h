#pragma once
#include "content/foes/Figure.h"

namespace content {

/// Fights a foe ten times, with the hands of a player, and logs how long each fight took and what it cost him.
/// He walks up, strikes, and gets out of the way of what is announced: marks on the ground, things that fly at him. One
/// who only stands there shows what the foe can do.
void Spar(const foes::Callable& foe, bool onlyStands);
/// Fights one who is already there, once. He loses his health as a player would, and goes on when he has got up.
void FightBack(const engine::Ref<engine::SceneObject>& foe, bool onlyStands);

}  // namespace content
