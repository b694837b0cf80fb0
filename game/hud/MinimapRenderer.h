#pragma once
#include "engine/core/Bounds.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Camera;
class RawImage;
class RectTransform;
class RenderTarget;
struct Touch;
}  // namespace engine

namespace game {

class MapMarker;
class PauseMenuManager;
class ScreenMarker;
class VyrnInsideCheck;

/// Draws the map with a camera of its own. In play it looks down on the hero and turns with the player's view. On the
/// map's page of the pause menu one moves and zooms it, and taps it: on a marker, or on a place to go to. It also
/// brings all markers up to date, those on the map and those on the screen.
class MinimapRenderer : public Component, public OnlyOne<MinimapRenderer> {
public:
    Ref<Camera> _minimapCamera;                      ///< It makes both itself, this one
    std::shared_ptr<RenderTarget> _minimapTexture;   ///< and its picture.
    LayerMask m_layerMask = 0;                       ///< What the map shows.
    Ref<SceneObject> _minimapGroup;                  ///< Things that are only on the map.
    PrefabSelector PlayerIndicator, WaypointMarker;  ///< With a `MapMarker`, the second also with a `ScreenMarker`.
    AudioSelector WaypointPlaceAudio, MarkerClickAudio;

    float _fov = 60;        ///< Degrees.
    float _offset = 400;    ///< How high the camera is, in metres.
    float RoofHeight = 0;   ///< Metres up to which the map has something to show.
    bool _miniMode = true;  ///< Else it is the full map.

    // ---- the full map ----

    float _zoomOut = 0;              ///< 0..1.
    Vec2 _zoomMinMax{0};             ///< How much higher the camera is then, in metres, at 0 and at 1.
    Vec3 _rotationOffset{90, 0, 0};  ///< How it looks when it is near, in degrees; from afar it looks straight down.
    Vec3 _positonOffset{0};          ///< Where it is then, from the hero.
    Vec3 _pan{0};                    ///< How far the player has moved it.
    Bounds panBounds{Vec3(0), {50, 0, 0}};  ///< What it may show of the world.
    float panThreshold = 10;                ///< Pixels that a finger may move in a tap.
    float zoomSpeed = 5, panSpeed = 0.1f;
    bool Interactable = true;                        ///< There is a signal.
    bool dontControl = false;                        ///< Nobody moves it.
    std::vector<Ref<RectTransform>> ExcludeRegions;  ///< What lies over it on the screen.
    Ref<PauseMenuManager> _pauseMenu;

    void SwitchMode(bool mini);
    static void SwitchMiniMode(bool mini) {
        if (Instance()) Instance()->SwitchMode(mini);
    }
    bool IsPointerOverMinimapViewport(Vec2 screenPosition) const;
    /// Chooses the marker there, or the place to go to. In shares of the picture, from its lower left.
    void TapAt(Vec2 share);

    // ---- markers ----

    static void RegisterMarker(Ref<MapMarker> marker);
    static void UnRegisterMarker(Ref<MapMarker> marker);
    static void RegisterMarker2D(Ref<ScreenMarker> marker);
    static void UnRegisterMarker2D(Ref<ScreenMarker> marker);
    void UpdateMaker();    ///< Those on the map.
    void UpdateMaker2D();  ///< Those on the screen.

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;

    void MakeCamera();
    void PutMarkers();
    Vec3 LookAround(Vec3 place);
    void BeginAboveRoofs(float height);
    void FollowTouches();
    void Zoom();
    void Pan();
    void KeepPanInBounds();
    void Tap();
    void PlaceWaypoint(Vec3 place);
    void ClearWaypoint();

    Ref<Transform> _hero, _view;
    Ref<RawImage> _mapImage;
    Ref<MapMarker> _playerMarker, _waypointMarker;
    Ref<Transform> _waypoint;
    Ref<VyrnInsideCheck> _arrival;
    float _dropHeight = 0;
    bool _isTouched = false, _isPinching = false, _isPanning = false;  // on the full map
    Vec2 _touchStart{0};
};

}  // namespace game
