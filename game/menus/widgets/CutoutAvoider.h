#pragma once
#include "engine/core/Bounds.h"
#include "engine/platform/Display.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <optional>

namespace engine {
class Canvas;
class RectTransform;
}  // namespace engine

namespace game {

/// Pushes an element away from cameras and notches that the display has in its picture.
class CutoutAvoider : public Component {
public:
    enum class MoveDirection { Up, Down, Left, Right };

    MoveDirection moveDirection = MoveDirection::Right;
    float padding = 10;  ///< Pixels between the two.

    void Refresh();

private:
    void OnCreated() override;
    void OnFrame() override;
    Vec2 ShiftFrom(const Rect& cutout, const Rect& element) const;

    Ref<RectTransform> _rect;
    Ref<Canvas> _canvas;
    Vec2 _home{0};                  // where it is without any cutout
    std::optional<Rect> _safeArea;  // for which it was placed
    Orientation _orientation{};
};

}  // namespace game
