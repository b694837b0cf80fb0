// The map's page of the pause menu: moving, zooming and tapping the map.
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/MapMarker.h"
#include "game/hud/MinimapRenderer.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>

namespace game {

constexpr float WaypointRadius = 30;  // metres: there he has arrived
constexpr float TapReach = 2000, TapLoudness = 0.4f;
constexpr float PanPerDegree = 0.05f;

/// Where the camera is now, by what the player has done before this frame.
Vec3 MinimapRenderer::LookAround(Vec3 place) {
    // With out at 0 the camera keeps its own tilt and the whole of _positonOffset; at 1 it looks
    // straight down and the offset is gone. Both are read before the touches are followed, so a
    // pinch shows in the next call.
    const float out = Clamp01(_zoomOut), near = 1 - out;
    _minimapCamera->Object()->SetRotation(
        FromEuler(Lerp(_rotationOffset.x, 90, out), _rotationOffset.y, _rotationOffset.z));
    _minimapCamera->FieldOfView = _fov;
    place += _positonOffset * near + Up * LerpUnclamped(_zoomMinMax.x, _zoomMinMax.y, out);

    if (Interactable) FollowTouches();
    if (_isTouched && !dontControl && Interactable) {
        // Zoom and Pan set _isPinching and _isPanning, which Tap then reads. In this order a
        // finger lifted after a drag or a pinch isn't taken for a tap.
        Zoom();
        Pan();
        Tap();
    }
    // A pinch lasts until no finger is left. Otherwise the finger that stays down after it would
    // start to pan, or count as a tap when lifted.
    if (Input::Touches().empty()) _isPinching = false;
    BeginAboveRoofs(place.y);
    return place;
}

/// Taps begin at the camera's near plane and reach only so far. So it lies right above the roofs, however high the
/// camera.
void MinimapRenderer::BeginAboveRoofs(float height) {
    const float down = Radians(_minimapCamera->Object()->EulerAngles().x);
    // How far its lower edge is below the camera, for each metre that it lies ahead.
    const float lower = std::sin(down) + std::cos(down) * std::tan(Radians(_fov / 2));
    _minimapCamera->Near = std::max(1.f, (height - RoofHeight) / lower);
}

/// Who begins beside the map doesn't move it, wherever the finger goes.
void MinimapRenderer::FollowTouches() {
    // The answer is settled when the first touch begins and kept until no touch is left. With a
    // single touch, front and back are the same one and the middle is its own position.
    const std::span<const Touch> touches = Input::Touches();
    if (touches.empty())
        _isTouched = false;
    else if (touches[0].Phase == TouchPhase::Began) {
        // Two that begin at once are the wheel, far left and right of the pointer.
        _isTouched = IsPointerOverMinimapViewport((touches.front().Position + touches.back().Position) / 2.f);
        if (!_isTouched) _isPanning = false;
    }
}

// An excluded region wins over the map, but only while its object is active. After that only the
// first thing found counts, so whatever comes before the map there takes the touch.
bool MinimapRenderer::IsPointerOverMinimapViewport(Vec2 screenPosition) const {
    if (!_mapImage) return false;
    const bool isExcluded = std::ranges::any_of(ExcludeRegions, [&](const Ref<RectTransform>& region) {
        return region && region->Object()->IsActive() && region->Contains(screenPosition);
    });
    if (isExcluded) return false;
    static std::vector<Ref<RectTransform>> found;  // keeps its memory
    EventSystem::Under(screenPosition, found);
    return !found.empty() && found[0]->Object()->IsBelow(*_mapImage->Object());
}

void MinimapRenderer::Zoom() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.size() == 2) {
        _isPinching = true;
        const Vec2 apart = touches[0].Position - touches[1].Position;
        // The distance before this frame is worked out from the deltas. Fingers at x 100 and 400
        // that moved by -10 and +10 are 300 apart now and were 280 before; those 20 lower
        // _zoomOut, which brings the camera nearer.
        const float before = glm::length(apart - (touches[0].Delta - touches[1].Delta));
        _zoomOut -= (glm::length(apart) - before) * Time::UnscaledDelta() * zoomSpeed;
    }
    _zoomOut = Clamp01(_zoomOut);
}

void MinimapRenderer::Pan() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.size() != 1 || _isPinching) return;
    const Touch& touch = touches[0];
    if (touch.Phase == TouchPhase::Began) {
        _touchStart = touch.Position;
        _isPanning = false;
    }
    if (touch.Phase != TouchPhase::Moved) return;
    // Measured from where the finger began, so a slow drag gets there too. Once set, _isPanning
    // stays through the whole touch, even if the finger comes back to its start.
    if (glm::distance(touch.Position, _touchStart) > panThreshold) _isPanning = true;
    if (!_isPanning) return;
    // Both axes are divided by the window's height, so equal finger ways give equal map ways. With
    // panSpeed 1, 100 pixels of 1000, seen from a height of 200 with a field of view of 40, move
    // the map by 0.1 * 200 * 40 * 0.05 = 40.
    const Vec2 way = touch.Delta / float(Rendering::WindowSize().y) * panSpeed *
                     _minimapCamera->Object()->Position().y * _minimapCamera->FieldOfView * PanPerDegree;
    _pan -= Vec3(way.x, 0, way.y);
    KeepPanInBounds();
}

void MinimapRenderer::KeepPanInBounds() {
    const float size = _minimapCamera->OrthographicSize;
    const Vec2 window(Rendering::WindowSize());
    // _pan counts from the hero, so the bounds are shifted by his position and narrowed by half of
    // what is seen. With a bound at -1000, 100 seen to each side and the hero at 300, the least
    // pan is -1200.
    const Vec3 hero = _hero->Position(), seen(size * window.x / window.y, 0, size);
    const Vec3 least = panBounds.Min() + seen - hero, most = panBounds.Max() - seen - hero;
    for (const int axis : {0, 2}) {
        if (_pan[axis] < least[axis])
            _pan[axis] = least[axis];
        else if (_pan[axis] > most[axis])
            _pan[axis] = most[axis];
    }
}

// ---- going somewhere ----

void MinimapRenderer::Tap() {
    const std::span<const Touch> touches = Input::Touches();
    if (touches.empty() || _isPanning || _isPinching || touches[0].Phase != TouchPhase::Ended) return;
    const Ref<RectTransform> rect = _mapImage->Object()->Get<RectTransform>();
    // TapAt wants shares of the picture, not pixels. A picture without width or height gives 0, 0
    // instead of a division by zero.
    const Vec2 size = rect->Size(), point = rect->FromScreen(touches[0].Position) - rect->Area().Min;
    TapAt(size.x > 0 && size.y > 0 ? point / size : Vec2(0));
}

void MinimapRenderer::TapAt(Vec2 share) {
    const Ray ray = _minimapCamera->ViewportRay(share);
    // The mask lets the ray meet the OnMap layer alone. The marker is looked for on the parent of
    // the object that has the collider; a hit without one goes on to the ground below.
    const Hit hit = Physics::CastRay(ray.Origin, ray.Direction, TapReach, 1u << Layers::OnMap);
    const SceneObject* const holder = hit ? hit.Collider->Object()->Parent() : nullptr;
    if (const Ref<MapMarker> marker = holder ? holder->Get<MapMarker>() : nullptr) {
        marker->ToggleHighlight();
        // Comes after the toggle, so the waypoint's own marker ends without its highlight
        // whichever way the toggle went.
        if (marker == _waypointMarker) ClearWaypoint();
        AudioPlayer::PlayAudioUnpausable(MarkerClickAudio, TapLoudness);
        return;
    }
    const Vec3 ground = TavroChunksGlobal::WaypointCollision(ray);
    // The zero vector stands for no ground found, so such a tap leaves the present waypoint where
    // it is.
    if (!Approximately(ground, Vec3(0))) PlaceWaypoint(ground);
}

void MinimapRenderer::PlaceWaypoint(Vec3 place) {
    if (!_waypointMarker) return;
    _waypoint->SetPosition(place);
    _waypointMarker->Visible = true;
    _waypointMarker->Highlight(true);
    AudioPlayer::PlayAudioUnpausable(WaypointPlaceAudio, TapLoudness);
    // The check of the former waypoint has to go first, or reaching that place would clear the new
    // one.
    if (_arrival) Destroy(_arrival->Object());
    _arrival = GameManager::CreateVyrnCheckRadius(_waypoint, WaypointRadius, Vec3(0));
    if (!_arrival) return;
    // Leaving the radius is ignored. Entering it clears the waypoint, and the check with it.
    _arrival->OnInsideStateChanged.Add(this, [this](bool isInside) {
        if (!isInside) return;
        ClearWaypoint();
        AudioPlayer::PlayAudio("menu", "marker-reached", 0, TapLoudness);
    });
}

void MinimapRenderer::ClearWaypoint() {
    if (_arrival) Destroy(_arrival->Object());
    _arrival = nullptr;
    if (!_waypointMarker) return;
    _waypointMarker->Highlight(false);
    _waypointMarker->Visible = false;
}

}  // namespace game
