#pragma once
#include "engine/physics/Physics.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/view/shake/ShakeTransform.h"

namespace engine {
class Camera;
}

namespace game {

class CamControl;
class CityLighting;
class CloudSpawner;
class FaderIntro;
class MinimapRenderer;
class ScreenShockwaveManager;
class SubtitleData;
class VyrnController;
class VyrnInsideCheck;
class VyrnResource;
class Vyrn_Visuals;

/// What the game scene is as a whole: where its camera, its hero and its sky are found, how it opens and how it is
/// left. The first who asks makes it. What is static here asks for effects, blows and rewards from anywhere; where the
/// scene lacks what would show them, nothing happens.
class GameManager : public DispatchedBehaviour, public OnlyOne<GameManager> {
public:
    static Ref<GameManager> Instance();  ///< None while the scene is left.
    static bool IsInitiated();           ///< Whether there is one; makes none.

    // ---- what the scene has; none for what it lacks ----
    Ref<CamControl> CameraController;
    Ref<Camera> MainCamera;
    Ref<game::VyrnController> VyrnController;
    Ref<Vyrn_Visuals> VyrnVisuals;
    Ref<CloudSpawner> CloudRenderer;
    Ref<game::CityLighting> CityLighting;
    Ref<game::MinimapRenderer> MinimapRenderer;
    static inline Ref<SceneObject> VFX_PARENT;  ///< Effects lie below it.
    Ref<ScreenShockwaveManager> shockwaveManager;
    /// Turns with the hero and goes a tenth of his way: particles below it trail off slowly.
    static inline Ref<SceneObject> VyrnParticleParent;
    LayerMask groundMask = 0;
    static inline Ref<VyrnResource> Resource;
    Ref<FaderIntro> introFader;
    bool fadingToMenu = false;

    /// What building shaders read of the tunnels through a wall.
    struct HoleShaderIds {
        static inline const PropertyId HOLE_CENTER = "HoleCenters", HOLE_COUNT = "HoleCount", STRAIN = "Strain";
    };

    Vec3 VyrnPosition() const;
    void FadeToMainMenu(float speed);  ///< Black comes, `speed` times a second; then the menu.

    // ---- the camera shakes ----

    using ShakeEvent = std::shared_ptr<ShakeTransform::ShakeEvent>;  // none when there is no such shake
    using ShakeLoop = std::shared_ptr<ShakeTransform::ShakeLoop>;

    static ShakeEvent CameraShake(std::shared_ptr<const ShakeTransformEventData> data);
    /// Weaker with the distance, down to nothing at `radius` metres.
    static ShakeEvent CameraShake(std::shared_ptr<const ShakeTransformEventData> data, Vec3 position, float radius);
    static ShakeEvent CameraShake(std::string_view name);
    static ShakeEvent CameraShake(std::string_view category, std::string_view container, int index);
    static ShakeLoop CameraShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data);

    // ---- pulses of what the camera shows ----
    // Timed ones rise evenly to their amplitude or follow a curve over 0..1 of their seconds. One that is named only is
    // its caller's to steer, for as long as the scene lasts.

    using PulseEvent = std::shared_ptr<ValuePulseModifier::PulseEvent>;

    static PulseEvent CamDistanceModifier(std::string name);
    static void FOVModifier(float amplitude, float duration, std::string name);

    static void VignetteModifier(float amplitude, float duration, std::string name);
    static void VignetteModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent VignetteModifier(std::string name);

    static void BrightnessModifier(float amplitude, float duration, std::string name);
    static void BrightnessModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent BrightnessModifier(std::string name);

    static void BlurModifier(float amplitude, float duration, std::string name);
    static void BlurModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent BlurModifier(std::string name);

    static void RadialBlurModifier(float weight, float duration, std::string name);
    static void RadialBlurModifier(float weight, float duration, Curve curve, std::string name);

    static void SetBlur(bool value);  ///< The blur stays; else it fades away.

    // ---- blows on the city ----

    /// A ring that bends the picture, with a flash and a blur unless `onlyWave`.
    static void ShockWave(Vec3 from, float speed, bool onlyWave);
    static void CrackGround(Vec3 from);                   ///< Where ground is less than 0.7 m below.
    static void CrackGround(const Hit& hit, bool crack);  ///< Without a crack: only dust.
    static bool isBuildingOrGround(const Ref<SceneObject>& gameObject);
    static void DestroyBuildingRadius(Vec3 from, float radius);
    /// Whom it kills counts as his victim, unless it isn't `byVyrn`.
    static void ExplodeRadius(Vec3 from, float radius, bool vehicle, bool npc, bool prop, bool byVyrn = true);

    // ---- what the hero notices and says ----

    /// Tells when he is within `radius` metres of a point of the world; (0, 0, 0): of `parent`.
    static Ref<VyrnInsideCheck> CreateVyrnCheckRadius(Ref<Transform> parent, float radius, Vec3 position);
    /// Points a marker of the map, of the screen, or both at something.
    static void SetMarkerTarget(const Ref<SceneObject>& marker, Ref<Transform> target, Vec3 offset);
    static void Vyrn_PlayVoice(std::shared_ptr<SubtitleData> voice);
    static void Vyrn_PlayVoice(std::shared_ptr<SubtitleData> voice, float delay);  ///< Seconds of game time.
    static void SetTimeOfDayAuto(bool advances);

    // ---- what he earns ----
    // By a key of the tables of `VyrnResource`, or as it is. While a chapter is replayed no credits come or go.

    static void ReputationLookup(std::string_view key, bool showMessage);
    static void ReputationLookup(int value, bool showMessage);
    static void CreditsLookup(std::string_view key, bool showMessage);
    static bool CreditsLookup(int value, bool showMessage);  ///< Negative: he pays. False: nothing has changed.

    void UpdateMe() override;

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void FindServices();  ///< Those that have come since.

    void ShowWhatMatters();
    Routine StartUpRoutine();
    void StartSession();
    void ShowFailedQteNotice();
    Routine FadeToMainMenuRoutine(float speed);
};

}  // namespace game
