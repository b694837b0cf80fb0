#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/hud/ScreenMarkerSettings.h"

#include <string_view>

namespace engine {
class Camera;
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

class Marker2D_Blinker;

/// On the template of a marker that tells how far it is to a place that isn't near.
class MarkerDistance : public Component {
public:
    Ref<RectTransform> Plate;
    Ref<Text> Metres;
    void Show(float metres, bool isHighUp);  ///< There it hangs below the icon.

private:
    int _shown = -1;
};

/// Shows on the screen where something is, with an arrow at the edge when it is out of sight. It can fill up, blink,
/// and be a button.
class ScreenMarker : public Component {
public:
    Ref<Transform> Target;
    Vec3 Offset{0};  ///< In the target's own space.
    bool Visible = true;
    std::shared_ptr<ScreenMarkerSettings> Settings;

    /// No offset: it keeps the one that it has.
    void SetTarget(Ref<Transform> target, Vec3 offset = Vec3(0)) {
        Target = target;
        if (!Approximately(offset, Vec3(0))) Offset = offset;
    }
    void UpdateMarker();  ///< Once the camera has moved.

    /// From now on fingers can press it for a named input.
    void AddButton(std::shared_ptr<const Sprite> icon, std::string_view input);
    void SwitchIcon(std::shared_ptr<const Sprite> icon);  ///< Of the button, like the next.
    void SetIconScale(float scale);
    void SetFill(float share);
    void Blink() { BlinkDelayed(0); }
    void BlinkDelayed(float delay);  ///< Real seconds after it shows.
    bool IsOnScreen() const { return _isShown; }

    // ---- the room that markers have, in pixels ----

    static constexpr float BOUNDS = 45;  ///< Canvas units that they keep off the window's edges.
    static inline Vec3 SCREEN_CENTER{0}, SCREEN_BOUNDS{0};
    static inline float SCREEN_EDGE = BOUNDS;
    static void RefreshScreenMetrics();

private:
    static Vec2 BesideHud(Vec2 place, bool isInSight);
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void Show(bool shown);
    void ShowArrow(bool shown);
    void FadeNearMiddle(Vec2 place, bool isInSight);
    void TellDistance(Vec2 place);
    Routine BlinkWhenShown(float delay);

    Ref<SceneObject> _root, _arrow;  // on the HUD
    Ref<CanvasGroup> _group;
    Ref<Image> _icon, _fill, _button;
    Ref<MarkerDistance> _distance;
    Ref<Marker2D_Blinker> _blinker;
    Ref<Camera> _camera;
    std::shared_ptr<const Sprite> _buttonIcon;
    bool _isShown = false, _isArrowShown = false, _blinksWhenShown = false, _hasButton = false;
};

}  // namespace game
