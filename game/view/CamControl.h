#pragma once
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/view/CamCollider.h"
#include "game/view/CamRoom.h"
#include "game/view/CameraAnimationPlayer.h"
#include "game/view/FOVModifier.h"

#include <optional>

namespace engine {
class Animator;
}

namespace game {

class MobileBlurEffects;
class Opponent;
class ShakeTransform;
class TAVROGraphicsEnhancer;
class VyrnController;
class VyrnState;

/// The camera that follows the hero. It stands on a rig: below it `ShakeTransform`, then the part that `CameraAnimator`
/// moves, then the main camera. The player turns the rig; what the hero does chooses how far behind him it hangs.
class CamControl : public Component, public OnlyOne<CamControl> {
public:
    /// How the hero is seen while he does something. The camera glides from one view to the next.
    struct ViewProperties {
        std::string name;
        Vec3 offset{0};  ///< Metres to the right, up, and behind him.
        float smooth = 0;
        float fov = 60;                       ///< Degrees.
        float fov_velocity_multiplier = 0;    ///< Degrees more for each 20 m/s.
        std::vector<float> additionalValues;  ///< What they mean depends on the view, see `View`.
    };
    /// Places in `properties`, and their additional values.
    enum View : int {
        OnFoot,  ///< Smoothness of a skid; metres behind him standing, running, in the air.
        Hovering,
        /// Metres behind him at rest; at full speed; the part of his velocity that is full speed; metres above him;
        /// metres nearer while he snatches somebody; metres behind him at least.
        Flying,
        TakingOff,
        InBuilding,   ///< Metres behind him at rest, and at 20 m/s.
        FiringLaser,  ///< Metres above him on foot, and in the air.
        ChargingPunch,
        Trapped,  ///< Degrees off his back, and up or down.
        ViewCount
    };

    // ---- set in content ----

    std::vector<ViewProperties> properties;  ///< One for each `View`.
    Vec2 pitchClamp{-35, 40};                ///< Degrees up and down that the player may look.
    float sensitive = 5;                     ///< Degrees for each unit of the look stick.
    float autoAimWeight = 0.5f;
    float combatOffset = 2;  ///< Metres farther off in a fight,
    float combatAside = 0;   ///< and to the right: his back must not hide whom he strikes.
    static constexpr float OfHouses = 1.6f;
    float awning = OfHouses;  ///< Metres before him that open with a wall behind him; 0: only what hangs on it does.
    CamCollider collision;
    Ref<ShakeTransform> CameraShake;
    Ref<Animator> CameraAnimator;  ///< Its layer 1 trembles with speed.

    // ---- pulses that anybody may add ----

    FOVModifier fovModifier;  ///< Degrees.
    ValuePulseModifier vignetteModifier, brightnessModifier, distanceModifier;
    float baseVignette = 0.1f;
    Ref<MobileBlurEffects> BlurEffects() const { return _blurEffects; }

    // ---- leading it ----

    CameraAnimationPlayer CamAnimPlayer;
    Ref<Transform> LockInTarget;  ///< It keeps turning there.
    Ref<game::VyrnController> VyrnController;

    void MakeCenter() { _centerRequested = true; }  ///< Swings behind the hero.
    void SuddenCenter();                            ///< Is behind him at once.
    void SetYawPitch(float yaw, float pitch, bool sudden);
    void LookTowards(Vec3 place, float pitch, bool sudden);  ///< In the direction in which it lies for the hero.
    Vec3 Look() const;  ///< Where the player wants to look outside: a tunnel levels the view, which turns back late.
    void SuddenSmooth(float value);  ///< Stays behind for a moment: the hero shoots ahead.
    void AutoAim(Vec3 position);     ///< Turns there a little; to be called in every frame.
    /// Turns there while the player leaves the view alone, by degrees a second; to be called in every frame.
    void LeadView(Vec3 point, float speed);
    void LerpActionShake(float target, float speed);
    float CameraActionShakeWeight = 0;

    // ---- sequences ----

    void ChangeParent(Ref<Transform> parent);
    /// Glides from where a sequence left it back to the hero; `speed` is the share of the way per second.
    void CaptureCutsceneMode(float speed);

    static inline float ExtraFOV = 0;  ///< Degrees that the player wants to see more, an option.
    /// The camera stands where it will be seen from: time to place what follows points on the screen.
    static inline Event<> OnPostCameraUpdate;

    ViewProperties currentProperties;

private:
    struct CameraPose {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
        float fieldOfView = 60;
        float speed = 0;  // weight lost per second
        float weight = 0;
    };
    /// Where the view glides to in this frame, and how fast: offset and field of view, of the way per second.
    struct Goal {
        const std::string* Name = nullptr;
        Vec3 Offset{0};
        float Smooth = 0, Fov = 0, FovByVelocity = 0;
        Vec2 Rates{0};
        void Take(const ViewProperties& view, Vec2 rates);
    };

    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override;
    void TurnByStick();
    void ApplyPulses();

    void KeepHimInView();
    bool IsBehindLimbs(Vec3 hero, Vec3 eye) const;
    void ShowHero(float share);

    void UpdateView();
    void FollowFlight(Goal& goal, float velocity);
    void FollowOnFoot(Goal& goal);
    void FollowAction(Goal& goal, float velocity);
    bool HasOpponent();
    void FollowOpponent(Goal& goal);
    void BlendViewProperties(const Goal& goal);
    float HeroParameter(Name parameter) const;  // of his animator

    void TurnYawToward(float strength, float yawOffset = 0, Vec3 direction = Vec3(0));
    void PitchToward(float speed, float pitchOffset);
    void LookAtPoint(Vec3 point, float strength);

    Vec3 TargetPosition() const;
    Quat ComputeRotation(bool sudden) const;
    Vec3 ComputePosition();
    float ComputeFOV();
    void RecordCutscenePose();

    Ref<VyrnState> _state;
    Ref<Camera> _mainCamera;
    Ref<TAVROGraphicsEnhancer> _graphicsEnhancer;
    Ref<MobileBlurEffects> _blurEffects;
    Ref<Opponent> _giant;  // whom he faces

    float _yaw = 0, _pitch = 0;  // degrees
    /// The player's own view, while a tunnel holds it straight and level.
    struct Own {
        float Yaw, Pitch, Turned = 0;
        double TurnedAt = 0;                                  // game time
        bool Turns() const { return std::abs(Turned) > 15; }  // degrees
    };
    std::optional<Own> _own;
    float _currentFOV = 60;
    float _smoothedVelocity = 0;
    float _suddenSmooth = 0;  // how much it still hangs back at the pivot
    Vec3 _suddenSmoothPivot{0};
    bool _centerRequested = false, _skipInputOnce = false, _autoAiming = false;
    double _lookedAt = -1;             // game time: the player turned the view himself
    double _fellAt = -1;               // game time: the view sank by itself
    std::optional<float> _beforeFall;  // its pitch, to which it rises when he has landed
    double _struckAt = -9;             // game time
    double _foughtAt = -9;             // game time: somebody was there to be struck

    CamRoom _room;
    float _heroShown = 1;  // 0: he has faded

    CameraPose _captureBlend, _cutscenePose;
    int64_t _cutscenePoseFrame = -1;
};

}  // namespace game
