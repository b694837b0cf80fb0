/*
 * Answers events in animation clips with footsteps, smoke, the flash of a photo and the foam of a
 * swimmer. Steps, smoke and foam appear at the receiver's own object and need no pedestrian; the
 * flash needs one who holds a prop.
 */
#include "game/session/GenericEventReceiver.h"

#include "engine/scene/SceneObject.h"
#include "game/city/WaterManager.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/pooling/AudioPool.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/people/GenericPedestrian.h"

namespace game {

void GenericEventReceiver::Footstep(float pitch) {
    AudioPool* const steps = NoFootsteps ? nullptr : Vyrn_SFX::Footsteps();
    if (!steps) return;
    // The event carries an offset from normal pitch: 0 plays at 1, 0.2 at 1.2.
    if (const Ref<AudioSource> step = steps->PlayAt(Object()->Position())) step->Pitch = pitch + 1;
}

void GenericEventReceiver::Smoke() { GoreManager::SmokeImpact(Object()->Position()); }

/// Whose figure it is.
Ref<GenericPedestrian> GenericEventReceiver::Pedestrian() const {
    // Looks one level up only, so the figure has to be a direct child of the pedestrian.
    const SceneObject* const parent = Object()->Parent();
    return parent ? parent->Get<GenericPedestrian>() : nullptr;
}

void GenericEventReceiver::OnlyPed_Photo() {
    constexpr float FlashTime = 3;  // seconds
    const Ref<GenericPedestrian> pedestrian = Pedestrian();
    if (pedestrian && pedestrian->TempProp && pedestrian->ActiveProp)
        SelectorSpawner::SpawnSelector(GlobalAssets::PhotoClickVFX, pedestrian->ActiveProp->Pose(), FlashTime);
}

void GenericEventReceiver::OnlyPed_Swims() {
    static const PrefabSelector Foam{"effects", "swims", 0};
    constexpr float Lasts = 3;  // seconds
    if (const Ref<GenericPedestrian> pedestrian = Pedestrian()) pedestrian->DetatchProp();
    const Vec3 here = Object()->Position();
    // The search for water starts 1 m higher, so a surface slightly above the swimmer is found as
    // well. Only the height is replaced; the foam stays at his x and z.
    SelectorSpawner::SpawnSelector(Foam, {SetY(here, WaterManager::SurfaceBelow(here + Up)), NoRotation}, Lasts);
}

}  // namespace game
