#pragma once
// Groups line up the rectangles below them. Each child gets the size that its content asks for, or its own when it has
// none; what is left over goes to flexible ones, what is missing is taken from those that can be smaller.
#include "engine/ui/RectTransform.h"

namespace engine {

struct Padding {
    float Left = 0, Right = 0, Above = 0, Below = 0;
};

class LayoutGroup : public Component, public LayoutContent {
protected:
    struct Child {
        RectTransform* Rect;
        Extent Along;  ///< What it asks for along the line that is being divided.
        Vec2 Size;
    };
    /// The active children that take part, in their order. Good until the next call.
    std::span<Child> Children();
    void MarkChanged();

    // What only a rectangle and its group may do.
    static Extent WidthOf(const Child& child) { return child.Rect->AskedWidth(); }
    static Extent HeightOf(const Child& child) { return child.Rect->AskedHeight(child.Size.x); }
    static void Place(const Child& child, Vec2 corner) { child.Rect->SetBoxInGroup(corner, child.Size); }

private:
    friend class RectTransform;
    virtual void Arrange(Vec2 size) = 0;
    void OnEnabled() override { MarkChanged(); }
    void OnDisabled() override { MarkChanged(); }

    std::vector<Child> _children;
};

/// One line: a `HorizontalLayout` begins at the left, a `VerticalLayout` above.
class LineLayout : public LayoutGroup {
public:
    struct Settings {
        engine::Padding Padding;
        float Spacing = 0;
        float Along = 0;  ///< Where children stand in a line longer than they need: 0 at its beginning, 1 at its end.
        float Across = 0.5f;     ///< And across it: 0 left or below, 1 right or above.
        bool Stretches = false;  ///< Children are as thick as the line.
        bool Reversed = false;   ///< The last child comes first.
        float Lean = 0;          ///< What a child that stands higher stands further right, so that it follows a slope.
    };
    const Settings& GetSettings() const { return _settings; }
    void Set(const Settings& settings);

    Extent AskedWidth() override;
    Extent AskedHeight(float width) override;

protected:
    explicit LineLayout(int along) : _along(along) {}

private:
    void Arrange(Vec2 size) override;
    std::span<Child> ChildrenWithin(float width);
    float Spacings(size_t children) const;
    float AcrossSize(const Extent& asked, float room) const;
    Extent Around(std::span<const Child> children, int axis) const;

    Settings _settings;
    int _along;  // 0: x, 1: y
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(0) {}
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(1) {}
};

/// Rows of equal cells, from the upper left.
class GridLayout : public LayoutGroup {
public:
    struct Settings {
        engine::Padding Padding;
        Vec2 Cell{100};
        Vec2 Spacing{0};
        int Columns = 0;   ///< 0: as many as its width holds.
        float Across = 0;  ///< Where the rows stand: 0 left, 1 right.
        float Lean = 0;    ///< As in a line.
    };
    const Settings& GetSettings() const { return _settings; }
    void Set(const Settings& settings);

    Extent AskedWidth() override;
    Extent AskedHeight(float width) override;

private:
    void Arrange(Vec2 size) override;
    int ColumnsIn(float width) const;
    Vec2 SizeOf(int columns, int rows) const;

    Settings _settings;
};

/// What its rectangle asks of the group above it, instead of what its content asks for.
class LayoutElement : public Component {
public:
    static constexpr float AsContent = -1;

    struct Settings {
        Vec2 Least{AsContent}, Preferred{AsContent};
        Vec2 Flexible{0};      ///< Shares of the room that is left over.
        bool Ignored = false;  ///< The group leaves it alone; its anchors hold it.
    };
    const Settings& GetSettings() const { return _settings; }
    void Set(const Settings& settings);
    void SetFlexible(Vec2 shares);

private:
    friend class RectTransform;
    void Override(Extent& asked, int axis) const;
    void OnEnabled() override;
    void OnDisabled() override;

    Settings _settings;
};

}  // namespace engine
