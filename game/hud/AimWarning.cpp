/*
 * Marks somebody who is taking aim until a deadline in game time, which a further call of Show can
 * push back but not bring forward.
 */
#include "game/hud/AimWarning.h"

#include "engine/core/Time.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/ScreenMarker.h"

namespace game {

void AimWarning::Show(const Ref<SceneObject>& who, float seconds) {
    const Ref<AimWarning> warning = who->GetOrAdd<AimWarning>();
    // At 10 for 2 seconds this gives 12; a call at 11 for 0.5 leaves 12.
    warning->_until = std::max(warning->_until, Time::Now() + double(seconds));
}

void AimWarning::OnCreated() {
    constexpr float Chest = 1.3f;  // metres
    static const PrefabSelector Marker{"markers", "takes aim", 0};
    const Ref<SceneObject> marker = SelectorSpawner::SpawnChildSelector(Object(), Marker);
    _marker = marker ? marker->Get<ScreenMarker>() : nullptr;
    if (_marker) _marker->SetTarget(Object(), Up * Chest);
}

void AimWarning::OnFrame() {
    if (_marker) _marker->Visible = Time::Now() < _until;
}

}  // namespace game
