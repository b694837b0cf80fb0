#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/hero/HeroAbility.h"
#include "game/hero/laser/ILaserInstance.h"
#include "game/hero/laser/LaserType.h"
#include "game/view/shake/ShakeTransform.h"

namespace game {

struct LookPriority;
class ShakeTransformLoopData;

/// The hero's eyes and breath. As long as he fires he looks where the player looks; a beam hits the first thing there,
/// a breath all that is on its way. What is seen of it is `VFX`, a copy of what the chosen projectile brings.
class Vyrn_Laser : public HeroAbility {
public:
    Ref<ILaserInstance> VFX;
    std::shared_ptr<VyrnProjectile> ActiveProjectile;
    LayerSelector _LayerMask{"Laser"};
    std::shared_ptr<ShakeTransformLoopData> LaserShake;
    float LaserStartTime = 0.5f;         ///< Seconds until it hurts.
    Ref<Transform> CutsceneLaserTarget;  ///< What he aims at in a sequence.
    bool CustomLaserMode = false;        ///< Fires by itself at `CustomLaserTarget`, for free.
    Ref<Transform> CustomLaserTarget;

    void UpdateState(VyrnState::State) { UpdateLaser(); }
    void SetCutsceneMode(bool on) override;

    /// Without `force` one that he has already stays.
    void LoadProjectile(const std::shared_ptr<VyrnProjectile>& projectile, bool force);
    void ForceLoadProjectile(int index);  ///< Of the catalogue.
    void ForceLoadSavedProjectile();      ///< The one that the player has chosen.
    void TakeBeam();                      ///< Instead of a breath, until the saved one is loaded again.

    bool IsAiming() const { return _firing && !CustomLaserMode && !CutsceneLaserTarget; }
    Vec3 AimedAt() const { return _aim; }  ///< What the beam meets, or would meet if it were there already.
    float Readiness() const;               ///< 1: it is there.

private:
    void Prepare() override;

    void UpdateLaser();
    void FireInSequence();
    bool WantsToFire() const;
    void Fire(bool custom);
    void BeginFiring(bool custom);
    void StopLaser(bool clearFace);
    void UpdateEyeVeins(bool active);
    void VFXUpdate();

    void FireBeam(Vec3 target, bool custom);
    void AimAlong(Vec3 target);
    Hit FirstOn(Vec3 direction, float reach) const;
    void ShootRay(Vec3 target, Vec3 direction, float reach);
    void Breathe(Vec3 direction, float reach);
    bool HandleBeamHit(const Hit& hit, LaserType type);
    void CutWall(const Hit& hit);
    bool BurnScenery(const Hit& hit);
    void BlowHits(const std::vector<Ref<Collider>>& colliders, Vec3 origin, Vec3 direction, LaserType type);
    /// Some things are not hit in every frame: all of them share one pause.
    bool MayHit(double pause);

    Ref<Transform> _camera;
    bool _firing = false;  // it is seen
    std::shared_ptr<LookPriority> _lookTarget;
    std::shared_ptr<ShakeTransform::ShakeLoop> _shakeLoop;
    std::shared_ptr<ValuePulseModifier::PulseEvent> _vignettePulse;
    double _fireStartTime = 0, _nextHitTime = 0;  // game time
    Vec3 _aim{0};
    std::vector<Ref<Collider>> _found;
};

}  // namespace game
