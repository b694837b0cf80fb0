#pragma once
#include "engine/physics/Physics.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/OnlyOne.h"
#include "game/view/CameraFeel.h"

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
/// left. The first who asks makes it. What is static here asks for blows and rewards from anywhere; where the scene
/// lacks what would show them, nothing happens. Who only shakes the camera needs no more than `CameraFeel`.
class GameManager : public DispatchedBehaviour, public OnlyOne<GameManager>, public CameraFeel {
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

    // ---- blows on the city ----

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
