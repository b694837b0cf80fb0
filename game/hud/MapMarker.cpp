/*
 * Keeps a 3D sign, a ring or both at a target's place for the map's camera. Parts are spawned once
 * at the start; from then on `MinimapRenderer`, where the marker registers while it is enabled,
 * calls `UpdateMarker` to place, scale, turn and colour them. Visibility and selection may be
 * changed before the start: they are kept as flags and take effect when the parts exist.
 */
#include "game/hud/MapMarker.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/MinimapRenderer.h"
#include "game/hud/ScreenMarker.h"

#include <cmath>
#include <glm/gtx/component_wise.hpp>

namespace game {

namespace {

const PropertyId SignColor = "SignColor", RingExpansion = "Expansion", RingSpeed = "Speed";
constexpr float Lowest = -75, Highest = 100;  // metres; above them a sign would hide the map
constexpr float PulseTime = 2;                // real seconds

}  // namespace

// ---- its life ----

void MapMarker::OnEnabled() {
    ShowParts(Visible);
    MinimapRenderer::RegisterMarker(this);
}

void MapMarker::OnDisabled() {
    ShowParts(false);
    MinimapRenderer::UnRegisterMarker(this);
}

void MapMarker::OnDestroyed() {
    if (_sign) Destroy(_sign);
    if (_ring) Destroy(_ring);
}

void MapMarker::OnStarted() {
    const Ref<MinimapRenderer> map = MinimapRenderer::Instance();
    // Without a map camera the marker never counts as started, and `UpdateMarker` and most of
    // `Highlight` do nothing.
    if (!map || !map->_minimapCamera) return;
    _camera = map->_minimapCamera->Object();
    _ownScale = Object()->WorldScale().x;
    // Deliberately the opposite, so that the first `UpdateMarker` sees a change and switches the
    // new parts on or off.
    _isShown = !Visible;
    if (UseMarker3D) PutSign();
    if (UseBlinker) PutRing();
    if (Selectable) {
        ShowScreenMarker(isSelected);
        if (isSelected) _highlightStart = Time::UnscaledNow();
    }
    _isStarted = true;
    UpdateMarker();
}

void MapMarker::PutSign() {
    _sign = SelectorSpawner::SpawnSelector(Marker3D, {Object()->Position(), NoRotation}, Object());
    if (!_sign) return;
    _signRenderer = _sign->FirstInChildren<MeshRenderer>(true);
    ShowColor(MarkerColor);
    if (!Selectable || !_signRenderer || !_signRenderer->Mesh) return;
    const Bounds& bounds = _signRenderer->Mesh->Bounds();
    _touched = _sign->Add<SphereCollider>();
    _touched->SetTrigger(true);
    _touched->SetCenter(bounds.Center);
    // The largest half side of the mesh, so the sphere reaches at least to its farthest face.
    _touched->SetRadius(glm::compMax(bounds.Extents));
}

void MapMarker::PutRing() {
    _ring = SelectorSpawner::SpawnSelector(Blinker, {Object()->Position(), NoRotation});
    if (!_ring) return;
    _ring->SetParent(Object());
    if (const Ref<MeshRenderer> renderer = _ring->FirstInChildren<MeshRenderer>(true)) {
        PropertyBlock block;
        block.Set(RingExpansion, BlinkerExpansion);
        block.Set(RingSpeed, BlinkerSpeed);
        renderer->SetBlock(block);
        renderer->IsEndless = true;  // it grows far out of its mesh
    }
}

void MapMarker::ShowParts(bool shown) {
    if (_sign) _sign->SetActive(shown);
    if (_ring) _ring->SetActive(shown);
}

// ---- following its target ----

void MapMarker::UpdateMarker() {
    if (!_isStarted) return;
    if (Visible != _isShown) {
        _isShown = Visible;
        // A marker that goes out of sight also loses its selection, and with it the
        // `ScreenMarker`.
        if (!Visible) Highlight(false);
        ShowParts(Visible);
    }
    if (!Visible || !Target) return;

    Vec3 place = Target->ToWorld(Offset);
    place.y = std::clamp(place.y, Lowest, Highest);
    // Distance along the camera's line of sight, not straight to it, so signs at equal depth get
    // equal size.
    const float depth = glm::dot(place - _camera->Position(), _camera->Forward());
    // The sign is a child, so the marker's own scale is divided out. At 10 m, 0.05 a metre gives
    // 0.5; under an own scale of 2 that is 0.25 locally. At 30 m, 1.5 is cut to 1 by the default
    // clamp.
    const float scale = std::clamp(depth * BaseScale, ScaleClamp.x, ScaleClamp.y) / _ownScale;
    if (_sign) {
        _sign->SetPosition(place);
        _sign->SetLocalScale(scale);
        TurnSign(*_camera);
        if (isSelected) Pulse();
        if (_touched) _touched->SetEnabled(!MinimapRenderer::Instance()->_miniMode);
    }
    if (_ring) _ring->SetPosition(place);
}

void MapMarker::TurnSign(const Transform& camera) {
    if (YRotation) {
        // Only the yaw is kept after the offset is applied, so a target that tilts doesn't tip its
        // sign.
        const float yaw = ToEuler(Target->Rotation() * FromEuler(YXZ_RotationOffset)).y;
        _sign->SetRotation(FromEuler(0, yaw + YRotationOffset, 0));
    } else if (MinimapRotation) {
        _sign->SetRotation(FromEuler(0, camera.EulerAngles().y, 0));
    }
}

// ---- being chosen ----

void MapMarker::Highlight(bool highlight) {
    if (!Selectable) return;
    isSelected = highlight;
    // Before the start only the flag is kept; `OnStarted` then shows the marker and starts the
    // clock.
    if (!_isStarted) return;
    if (highlight)
        _highlightStart = Time::UnscaledNow();
    else
        ShowColor(MarkerColor);
    ShowScreenMarker(highlight);
}

void MapMarker::Pulse() {
    const float since = float(std::fmod(Time::UnscaledNow() - _highlightStart, PulseTime));
    // The weight runs 1, 0, 1 over two seconds: `SelectedColor` at 0 s, `MarkerColor` at 1 s, and
    // back. So a tap is answered with the full colour at once.
    ShowColor(Lerp(MarkerColor, SelectedColor, std::abs(since - PulseTime / 2)));
}

void MapMarker::ShowColor(const Color& color) {
    if (!_signRenderer) return;
    _block.Set(SignColor, color);
    _signRenderer->SetBlock(_block);
}

void MapMarker::ShowScreenMarker(bool shown) {
    if (const Ref<ScreenMarker> marker = Object()->Get<ScreenMarker>()) marker->Visible = shown;
}

}  // namespace game
