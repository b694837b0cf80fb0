#pragma once
#include "engine/render/ShaderValues.h"
#include "engine/scene/Component.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class MeshRenderer;
class SphereCollider;
}  // namespace engine

namespace game {

/// Shows on the map where something is: as a sign that keeps its size on the picture, as a ring that runs out from it,
/// or both. Only the map's camera sees them. A selectable one can be tapped on the full map; it then pulses, and the
/// `ScreenMarker` beside it shows.
class MapMarker : public Component {
public:
    Ref<Transform> Target;
    Vec3 Offset{0};  ///< In the target's own space.
    bool Visible = true;

    float BaseScale = 0.05f;  ///< For each metre in front of the map's camera.
    Vec2 ScaleClamp{0.1f, 1};

    bool UseMarker3D = false;
    PrefabSelector Marker3D;
    Color MarkerColor{1, 0, 0};
    bool YRotation = false;  ///< It turns with its target, and these stand between them, in degrees.
    float YRotationOffset = 0;
    Vec3 YXZ_RotationOffset{0};
    bool MinimapRotation = false;  ///< Else it stays upright on the picture.

    bool UseBlinker = false;
    PrefabSelector Blinker;
    float BlinkerExpansion = 10, BlinkerSpeed = 1;  ///< Metres; rings a second.

    bool Selectable = false;  ///< Needs `UseMarker3D`.
    bool isSelected = false;
    Color SelectedColor = White;

    /// No offset: it has none from now on.
    void SetTarget(Ref<Transform> target, Vec3 offset) {
        Target = target;
        Offset = Approximately(offset, Vec3(0)) ? Vec3(0) : offset;
    }
    void Highlight(bool highlight);
    void ToggleHighlight() { Highlight(!isSelected); }
    void UpdateMarker();  ///< Once the map's camera has moved.

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    void PutSign();
    void PutRing();
    void ShowParts(bool shown);
    void TurnSign(const Transform& camera);
    void Pulse();
    void ShowColor(const Color& color);
    void ShowScreenMarker(bool shown);

    Ref<Transform> _sign, _ring, _camera;
    Ref<MeshRenderer> _signRenderer;
    Ref<SphereCollider> _touched;  // on the full map only: in play it would hang in the air
    PropertyBlock _block;
    float _ownScale = 1;
    double _highlightStart = 0;  // real time
    bool _isShown = false, _isStarted = false;
};

}  // namespace game
