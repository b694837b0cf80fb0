#pragma once
#include "engine/core/Maths.h"
#include "engine/core/Ref.h"
#include "game/Game.h"

namespace engine {
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace game {

/// A small arrow over a place of the world. The HUD makes it and moves it; see `GameplayHUD::CreateAeroIndicator`.
class ScreenTargetIndicator {
public:
    bool ClampOffScreen = true;       ///< Out of sight it waits near the edge; else it hides.
    bool RotateWhenOffScreen = true;  ///< There it points to the place.
    bool ScaleByDistance = false;     ///< Half as large at `MaxDistance` metres.
    float MaxDistance = 500;

    ScreenTargetIndicator(Ref<Camera> camera, Ref<RectTransform> arrow, Ref<Canvas> canvas);
    void SetActive(bool active);
    void SetTarget(Vec3 position) { _target = position; }
    void SetTargetAndActive(Vec3 position);  ///< It shows from the next frame on.
    void UpdateUI();

private:
    Ref<Camera> _camera;
    Ref<RectTransform> _arrow;
    Ref<Canvas> _canvas;
    Vec3 _target{0};
    bool _isActive = false;
};

}  // namespace game
