#pragma once
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/hero/VyrnState.h"

namespace game {

class RadialBlurEffect;

/// What one sees of the hero's power: speed lines, blur, sparks, splashes, wind in his cape.
class Vyrn_Visuals : public DispatchedBehaviour {
public:
    Ref<RadialBlurEffect> RadialBlur;
    float RadialBlurStrength = 0.2f;
    ValuePulseModifier RadialBlueModifier;  ///< Pulses that others add to the blur.
    float SpeedLineWeight = 0;              ///< How fast he flies; `Vyrn_Flight` writes it.
    float SpeedLineMaxEmission = 200;       ///< Lines per second at weight 1.

    void PlayFloorCrack(bool play) {}
    void LandReset() {}  ///< He touches the ground: what belongs to flight ends.
    void PlayWallCrack(bool play, Vec3 position, Vec3 normal) {}
    void PlayWaterSplash(bool play) {}
    void PlayChargePunchVFX(bool play) {}
    void Create_FlightImpactSmokeTail() {}
    void PlayLeavesOneShot() {}
    void UpdateCapeWind(VyrnState::State state) {}
    void SetSequenceWindProperties(float main, float angleX, float angleY, float turbulence) {}
    void OnAnimatorChange(Ref<Animator> animator) {}
    void SetCutsceneMode(bool on) {}
};

}  // namespace game
