/*
 * Moves an arrow on a canvas to where a world position appears in the camera's view. The setters
 * mostly store state; UpdateUI does the placing, turning and scaling, and has to run again
 * whenever the camera or the target moves.
 */
#include "game/hud/ScreenTargetIndicator.h"

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace game {

constexpr float EdgeShare = 0.05f, EdgeScale = 0.75f;

ScreenTargetIndicator::ScreenTargetIndicator(Ref<Camera> camera, Ref<RectTransform> arrow, Ref<Canvas> canvas)
    : _camera(camera), _arrow(arrow), _canvas(canvas) {
    SetActive(false);
}

void ScreenTargetIndicator::SetActive(bool active) {
    _isActive = active;
    if (_arrow) _arrow->Object()->SetActive(active);
}

void ScreenTargetIndicator::SetTargetAndActive(Vec3 position) {
    _target = position;
    _isActive = true;
}

void ScreenTargetIndicator::UpdateUI() {
    if (!_isActive || !_arrow) return;
    const Vec3 seen = _camera->WorldToViewport(_target);
    const bool isBehind = seen.z < 0;
    // Projection mirrors what is behind the camera, so it is mirrored back: (0.3, 0.6) becomes
    // (0.7, 0.4).
    Vec2 place = isBehind ? Vec2(1) - Vec2(seen) : Vec2(seen);
    const bool isOff = isBehind || place != glm::clamp(place, 0.f, 1.f);
    _arrow->Object()->SetActive(!isOff || ClampOffScreen);
    if (isOff && !ClampOffScreen) return;

    if (isOff) place = glm::clamp(place, EdgeShare, 1 - EdgeShare);
    // Offsets count from the canvas's middle: a share of 0.95 on a width of 1000 gives 450.
    const Vec2 position = (place - 0.5f) * _canvas->Object()->Get<RectTransform>()->Size();
    _arrow->SetAnchoredPosition(position);
    if (RotateWhenOffScreen)
        _arrow->Object()->SetLocalEulerAngles({0, 0, isOff ? Degrees(std::atan2(position.y, position.x)) - 90 : 0});
    const float away = Clamp01(Distance(_camera->Object()->Position(), _target) / MaxDistance);
    // With a MaxDistance of 500, a target 250 metres away gives 0.75.
    const float size = ScaleByDistance && !isBehind ? 1 - away / 2 : isOff ? EdgeScale : 1;
    _arrow->Object()->SetLocalScale({size, size, 1});
}

}  // namespace game
