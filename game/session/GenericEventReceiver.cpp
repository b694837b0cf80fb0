#include "game/session/GenericEventReceiver.h"

#include "engine/scene/SceneObject.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/pooling/AudioPool.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/people/GenericPedestrian.h"

namespace game {

void GenericEventReceiver::Footstep(float pitch) {
    AudioPool* const steps = NoFootsteps ? nullptr : Vyrn_SFX::Footsteps();
    if (!steps) return;
    if (const Ref<AudioSource> step = steps->PlayAt(Object()->Position())) step->Pitch = pitch + 1;
}

void GenericEventReceiver::Smoke() { GoreManager::SmokeImpact(Object()->Position()); }

void GenericEventReceiver::OnlyPed_Photo() {
    constexpr float FlashTime = 3;  // seconds
    const SceneObject* const parent = Object()->Parent();
    const Ref<GenericPedestrian> pedestrian = parent ? parent->Get<GenericPedestrian>() : nullptr;
    if (pedestrian && pedestrian->TempProp && pedestrian->ActiveProp)
        SelectorSpawner::SpawnSelector(GlobalAssets::PhotoClickVFX, pedestrian->ActiveProp->Pose(), FlashTime);
}

}  // namespace game
