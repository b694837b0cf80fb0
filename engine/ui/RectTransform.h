#pragma once
// Where things of the interface are. Distances are canvas units, x to the right and y up; left and right are sides of
// the screen in every language.
#include "engine/core/Bounds.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <optional>

namespace engine {

/// What an element asks of the layout group above it, along one axis.
struct Extent {
    float Least = 0;  ///< Where there is too little room for all.
    float Preferred = 0;
    float Flexible = 0;  ///< Its share of what is left over.
};

/// Has a size that its content asks for: a text, a sprite, a layout group.
class LayoutContent {
public:
    virtual ~LayoutContent() = default;
    virtual Extent AskedWidth() = 0;
    virtual Extent AskedHeight(float width) = 0;
};

/// A rectangle that its parent's rectangle holds by anchors, or that a layout group places.
///
/// Its object stands where its pivot is: the layout writes that position, drawing reads it. So the game may move the
/// object as well; from then on the anchors hold it there. Scale and rotation are the object's own and touch no other
/// rectangle. In the world one unit is a pixel of the window.
class RectTransform : public Component {
public:
    struct Place {
        Vec2 AnchorMin{0.5f}, AnchorMax{0.5f};       ///< Shares of the parent's rectangle.
        Vec2 Pivot{0.5f};                            ///< Share of its own; it scales and turns about it.
        Vec2 Position{0};                            ///< From the anchors to the pivot.
        Vec2 Size{0};                                ///< What it is larger than its anchors are apart.
        bool FitsWidth = false, FitsHeight = false;  ///< As large as its content asks for, whatever `Size` says.
    };

    Event<> OnResized;        ///< After the layout in which it got another size.
    Event<> OnParentChanged;  ///< At the layout after it, or something above it, was hung elsewhere or reordered.

    const Place& GetPlace();
    void SetPlace(const Place& place);

    Vec2 AnchoredPosition() { return GetPlace().Position; }
    void SetAnchoredPosition(Vec2 position);  ///< Costs no layout.
    Vec2 AnchorMin() const { return _place.AnchorMin; }
    Vec2 AnchorMax() const { return _place.AnchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 Pivot() const { return _place.Pivot; }
    void SetPivot(Vec2 pivot);
    void SetSize(Vec2 size);  ///< Whatever its anchors are; from then on it grows with them.

    Vec2 Size() const { return _size; }                                                      ///< As of the last layout.
    Rect Area() const { return {-_place.Pivot * _size, (Vec2(1) - _place.Pivot) * _size}; }  ///< From its pivot.

    // In the window, in pixels from the lower left.
    std::array<Vec2, 4> Corners() const;  ///< Lower left, upper left, upper right, lower right.
    Rect ScreenArea() const;              ///< The upright box around them.
    Vec2 FromScreen(Vec2 point) const;    ///< From its pivot, in its own units.
    bool Contains(Vec2 screenPoint) const;

    /// What it holds asks for another size now. Components of the engine say so themselves.
    void MarkChanged();
    /// Lays out what changed at and below it, now. Unchanged parts are not even entered.
    void Rebuild();

private:
    friend class Canvas;
    friend class LayoutGroup;

    void OnEnabled() override;
    void OnDisabled() override;

    RectTransform* Above() const;
    bool IsInGroup() const;
    Vec2 AnchorPoint() const;
    void Notice();
    void MarkPath();
    void MarkAllBelow();
    static void NoticeParents();

    Extent AskedWidth();
    Extent AskedHeight(float width);
    void Follow(Vec2 parentSize);
    void SetBox(Vec2 corner, Vec2 size);
    void SetBoxInGroup(Vec2 corner, Vec2 size);
    void Arrange();

    Place _place;
    Vec2 _size{0};
    Vec2 _written{0};          // the object's position as this class left it
    Ref<SceneObject> _parent;  // below which it did
    std::optional<Extent> _askedWidth, _askedHeight;
    float _askedFor = 0;  // the width for which that height is
    bool _changed = true, _changedBelow = true, _resized = true;
};

}  // namespace engine
