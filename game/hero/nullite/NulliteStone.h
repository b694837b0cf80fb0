#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// A crystal that weakens the hero around it, until he smashes it. It stands on an object with a `VyrnCombatTarget` and
/// a `PropDestruction`.
class NulliteStone : public Component {
public:
    Event<Ref<NulliteStone>> OnStoneDestroyed;  ///< Once, whatever broke it.
    float radius = 5;                           ///< Metres.
    Ref<Transform> Crystal;                     ///< Grows out of the ground,
    float crystalAnimationDuration = 1;         ///< in so many seconds.
    float audioFadeOutDuration = 0.35f;         ///< Of its sound, at the end.

    void UpdateValues();  ///< Needed after it was moved or its radius changed.
    float SqrRadius() const { return _sqrRadius; }
    Vec3 CachedPosition() const { return _cachedPosition; }

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    Routine RiseCrystal();
    void HandleDead();
    void TellOfEnd();

    float _sqrRadius = 0;
    Vec3 _cachedPosition{0};
    Fresh<bool> _destroyed{false};
};

}  // namespace game
