#pragma once
#include "engine/animation/WindZone.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/hero/VyrnState.h"
#include "game/view/shake/ShakeTransform.h"

namespace game {

class CamControl;
class RadialBlurEffect;

/// What one sees of the hero's power: speed lines, blur, sparks, splashes, wind in his cape. Stands on an object below
/// the hero that looks his way. Whatever it starts fades by itself when it ends.
class Vyrn_Visuals : public DispatchedBehaviour {
public:
    /// What the ground does under a skid, by its tag.
    struct FloorCrackPrefab {
        Ref<ParticleSystem> Prefab;
        std::string Tag;
        bool MultipleTags = false;  ///< Any of `TagList` instead.
        std::vector<std::string> TagList;

        /// The tag by which it fits this ground; empty: it does not.
        std::string_view Match(const SceneObject& ground) const;
    };
    /// Of the cape's wind in sequences.
    struct WindProperties {
        float Main = 5, AngleX = 0, AngleY = 0, Turbulence = 1;
    };

    Ref<RadialBlurEffect> RadialBlur;  ///< Found at the camera.
    float RadialBlurStrength = 0.2f;
    ValuePulseModifier RadialBlueModifier;  ///< Pulses that others add to the blur.
    Ref<ParticleSystem> SpeedLines;
    float SpeedLineWeight = 0;         ///< How fast he flies; `Vyrn_Flight` writes it.
    float SpeedLineMaxEmission = 200;  ///< Lines per second at weight 1.
    std::shared_ptr<ShakeTransformLoopData> CrashLandShake;

    // Those that are part of him are children of this object; the others are templates.
    Ref<ParticleSystem> FlightImpactSmokeTrail, VegetationLeaves, BoostWind;
    Ref<ParticleSystem> WallCrack, ChargePunchVFX;
    std::vector<FloorCrackPrefab> FloorCracks;  ///< The first that fits counts.
    PrefabSelector WaterSplash;
    Ref<WindZone> localWind;

    void PlayFloorCrack(bool play);
    void LandReset();  ///< He touches the ground: what belongs to flight ends.
    void PlayWallCrack(bool play, Vec3 position, Vec3 normal);
    void PlayWaterSplash(bool play);
    void PlayChargePunchVFX(bool play);
    void Create_FlightImpactSmokeTail();  ///< He burst through a room.
    void PlayLeavesOneShot();
    void Drip();  ///< He comes out of the water.

    void UpdateCapeWind(VyrnState::State state);
    void SetSequenceWindProperties(float main, float angleX, float angleY, float turbulence);
    void OnAnimatorChange(Ref<Animator> animator);
    void SetCutsceneMode(bool on);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void UpdateMe() override;
    void OnDisabled() override;

    void OnStateChange(VyrnState::State state);
    void UpdateSpeed();
    float CrashLandShakeGoal() const;
    void FollowFloorCrack();
    void PlaceFloorCrack();
    void FadeSmokeTrail();
    void PlayBoostWind(bool play);
    Routine FadeInWallCrack(Ref<AudioSource> sound);

    Ref<VyrnState> _state;
    Ref<VyrnController> _controller;
    Ref<CamControl> _camera;
    std::shared_ptr<ShakeTransform::ShakeLoop> _crashLandLoop;
    Ref<WindZone> _sequenceWind;
    WindProperties _sequenceWindProperties;

    Ref<ParticleSystem> _floorCrack, _floorCrackTemplate, _wallCrack, _splash, _chargePunch;
    std::string _floorCrackTag;
    RoutineHandle _wallCrackFadeIn;
    Fresh<float> _smokeTime{0.f};  // seconds since he burst out
    Fresh<bool> _isSplashing{false}, _isBoosting{false};
};

}  // namespace game
