/*
 * Hands an ability its hero and his transform before `Prepare` runs, which may therefore use both.
 */
#include "game/hero/HeroAbility.h"

#include "game/hero/VyrnController.h"

namespace game {

void HeroAbility::Initialize(Ref<VyrnController> controller) {
    _hero = controller;
    _transform = controller->Object();
    controller->onCutscene.Add(this, &HeroAbility::SetCutsceneMode);
    Prepare();
}

}  // namespace game
