/*
 * Draws the map with a camera of its own into a texture that both the small map in play and the
 * full one in the menu show. `SwitchMode` changes between them and gives the texture a new size.
 * Each late frame puts the camera above the hero and then updates the map markers; those on the
 * screen follow the main camera's own update instead. Markers of both kinds sign in and out by
 * themselves through the static lists.
 */
#include "game/hud/MinimapRenderer.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/render/Shader.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/TextureUtils.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace game {

namespace {

constexpr int MiniSize = 256;                              // pixels
constexpr float FullShare = 0.75f;                         // of the window
constexpr float MiniPlayer = 0.075f, FullPlayer = 0.025f;  // his marker's scale
constexpr float NearPlane = 0.3f;                          // metres
constexpr float DropHeight = 50, DropSpeed = 5;            // metres; the camera comes down when the map changes

std::vector<Ref<MapMarker>> MapMarkers;
std::vector<Ref<ScreenMarker>> ScreenMarkers;

}  // namespace

// ---- its life ----

void MinimapRenderer::OnCreated() {
    ScreenMarker::RefreshScreenMetrics();
    MakeCamera();
}

void MinimapRenderer::MakeCamera() {
    TextureUtils::EnsureRenderTexture(_minimapTexture, MiniSize, MiniSize, TextureFormat::Rgba8,
                                      RenderTarget::DepthKind::Float32);
    _minimapCamera = NewObject("Map camera", Object())->Add<Camera>();
    _minimapCamera->DrawOrder = -20;
    _minimapCamera->Clear = Camera::Ground::Color;
    _minimapCamera->Target = _minimapTexture;
    _minimapCamera->Far = 3000;
    _minimapCamera->Object()->Add<AntiAliasing>()->IsFast = Rendering::IsSoftware();
}

void MinimapRenderer::OnStarted() {
    if (!_pauseMenu) _pauseMenu = Scene::First<PauseMenuManager>();
    // The manager, its `VyrnController` and its `MainCamera` must exist by now, as they are used
    // without a test.
    const Ref<GameManager> game = GameManager::Instance();
    _hero = game->VyrnController->Object();
    _view = game->MainCamera->Object();
    _minimapCamera->Layers = m_layerMask;
    // Clears this one layer's bit and leaves the others, so the main view doesn't show the map's
    // signs.
    game->MainCamera->Layers &= ~(1u << Layers::OnMap);
    PutMarkers();
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance()) _mapImage = hud->MapMenu;
    // Screen markers depend on where the main camera looks, so they wait until it has moved in
    // this frame.
    CamControl::OnPostCameraUpdate.Add(this, &MinimapRenderer::UpdateMaker2D);
    SwitchMode(true);
}

void MinimapRenderer::PutMarkers() {
    // An empty object for the waypoint's marker to follow. The marker stays hidden until someone
    // makes it visible.
    _waypoint = NewObject("Waypoint");
    const Pose here{Object()->Position(), NoRotation};
    if (const Ref<SceneObject> player = SelectorSpawner::SpawnSelector(PlayerIndicator, here)) {
        _playerMarker = player->Get<MapMarker>();
        _playerMarker->SetTarget(_hero, Vec3(0));
    }
    if (const Ref<SceneObject> waypoint = SelectorSpawner::SpawnSelector(WaypointMarker, here)) {
        _waypointMarker = waypoint->Get<MapMarker>();
        GameManager::SetMarkerTarget(waypoint, _waypoint, Vec3(0));
        _waypointMarker->Visible = false;
    }
}

void MinimapRenderer::SwitchMode(bool mini) {
    if (!_minimapTexture) return;
    _miniMode = mini;
    _zoomOut = 0;
    _pan = Vec3(0);
    // Starts the camera 50 m too high; `OnLateFrame` brings it down.
    _dropHeight = DropHeight;
    _minimapCamera->Near = NearPlane;
    _minimapCamera->Object()->Get<AntiAliasing>()->SetEnabled(!mini);
    // A window of 1920 by 1080 gives a full map of 1440 by 810; the small one is always 256
    // square.
    const Vec2 full = Vec2(Rendering::WindowSize()) * FullShare;
    // A new one: the last frame's interface is yet to be shown, with the old one in it.
    _minimapTexture = RenderTarget::Create(mini ? MiniSize : RoundToInt(full.x), mini ? MiniSize : RoundToInt(full.y));
    _minimapCamera->Target = _minimapTexture;
    _minimapCamera->SetEnabled(false);  // so it draws in this frame
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud) return;
    for (const Ref<RawImage>& picture : {hud->GameplayMinimap, hud->MapMenu})
        if (picture) picture->Texture = _minimapTexture;
}

// ---- every frame ----

void MinimapRenderer::OnLateFrame() {
    // The hero's height is dropped, so jumps and stairs don't move the map: (12, 7, −3) becomes
    // (12, 0, −3) before the pan and the camera's height are added.
    Vec3 place = _hero->Position() * Vec3(1, 0, 1) + _pan + Up * _offset;
    const bool isFilmed = VyrnState::Instance()->cutsceneMode;
    if (_playerMarker) {
        // Set in every frame, so the player's sign follows a change of mode without being told.
        _playerMarker->BaseScale = _miniMode ? MiniPlayer : FullPlayer;
        _playerMarker->Visible = !isFilmed;
    }
    if (_miniMode) {
        _minimapCamera->FieldOfView = _fov;
        // Straight down, turned with the main view, so that up on the small map is the way the
        // player looks.
        _minimapCamera->Object()->SetRotation(FromEuler(90, _view->EulerAngles().y, 0));
    } else if (_pauseMenu && _pauseMenu->isInMapView()) {
        place = LookAround(place);
    }
    // It aims at −1, not 0, because a step by shares would never quite reach its aim. At 0.02 s
    // the share is 0.1, so 50 becomes 44.9; near the ground the value falls below 0 and is cut to
    // 0, which ends the drop.
    if (_dropHeight > 0) _dropHeight = std::max(0.f, Lerp(_dropHeight, -1, Time::UnscaledDelta() * DropSpeed));
    _minimapCamera->Object()->SetPosition(place + Up * _dropHeight);
    // The small one is drawn in every second frame, and keeps its picture in between. No sequence shows it.
    _minimapCamera->SetEnabled(!_miniMode || (!_minimapCamera->IsEnabled() && !isFilmed));
    if (_minimapGroup) _minimapGroup->SetActive(true);
    static const PropertyId time("MapTime");
    Shader::Globals().Set(time, float(Time::UnscaledNow()));
    // Comes after the camera is placed, since the markers take their size from their depth before
    // it.
    UpdateMaker();
}

// ---- markers ----

// Backwards, since a marker may go while it is brought up to date.

void MinimapRenderer::UpdateMaker() {
    // The index is tested again in the loop, as an update may remove several markers and leave it
    // past the end. One that is added meanwhile stands behind the index and has its turn in the
    // next frame.
    for (size_t i = MapMarkers.size(); i-- > 0;)
        if (i < MapMarkers.size() && MapMarkers[i]) MapMarkers[i]->UpdateMarker();
}

void MinimapRenderer::UpdateMaker2D() {
    // Once for all of them, and before the first marker is placed.
    ScreenMarker::RefreshScreenMetrics();
    for (size_t i = ScreenMarkers.size(); i-- > 0;)
        if (i < ScreenMarkers.size() && ScreenMarkers[i]) ScreenMarkers[i]->UpdateMarker();
}

void MinimapRenderer::RegisterMarker(Ref<MapMarker> marker) {
    // A marker may sign in twice; a second entry would update it twice in each pass.
    if (!std::ranges::count(MapMarkers, marker)) MapMarkers.push_back(marker);
}
void MinimapRenderer::UnRegisterMarker(Ref<MapMarker> marker) { std::erase(MapMarkers, marker); }
void MinimapRenderer::RegisterMarker2D(Ref<ScreenMarker> marker) {
    if (!std::ranges::count(ScreenMarkers, marker)) ScreenMarkers.push_back(marker);
}
void MinimapRenderer::UnRegisterMarker2D(Ref<ScreenMarker> marker) { std::erase(ScreenMarkers, marker); }

}  // namespace game
