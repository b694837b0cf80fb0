#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/laser/ILaserInstance.h"

namespace game {

class ShakeTransformLoopData;

/// The hero's eyes and breath.
class Vyrn_Laser : public Part {
public:
    Ref<ILaserInstance> VFX;
    std::shared_ptr<VyrnProjectile> ActiveProjectile;
    LayerSelector _LayerMask{"Laser"};
    std::shared_ptr<ShakeTransformLoopData> LaserShake;
    float LaserStartTime = 0.5f;         ///< Seconds until it hurts.
    Ref<Transform> CutsceneLaserTarget;  ///< What he aims at in a sequence.
    bool CustomLaserMode = false;        ///< Fires by itself at `CustomLaserTarget`, for free.
    Ref<Transform> CustomLaserTarget;

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    void LoadProjectile(const std::shared_ptr<VyrnProjectile>& projectile, bool force) {}
    void ForceLoadProjectile(int index) {}  ///< Of the catalogue.
    void ForceLoadSavedProjectile() {}      ///< The one that the player has chosen.
};

}  // namespace game
