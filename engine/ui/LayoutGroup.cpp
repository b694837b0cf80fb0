/*
 * Measures the children of a group and gives each its box. Measuring and arranging share one
 * order: widths are settled first, because the height of a child may depend on its width, and
 * heights follow. Lines divide their length among the children by what these ask for, while grids
 * give out equal cells. Boxes are placed by their lower left corner with y upwards, so whatever
 * begins above is counted down from the top. A change of settings only marks the rectangle as
 * changed and moves nothing by itself.
 */
#include "engine/ui/LayoutGroup.h"

namespace engine {
namespace {

void MarkRect(const SceneObject* object) {
    if (const Ref<RectTransform> rect = object ? object->Get<RectTransform>() : Ref<RectTransform>())
        rect->MarkChanged();
}

/// Divides the room along one axis: preferred sizes where they fit, what is over to the flexible, what is missing from
/// those that can be smaller.
template <class Child>
void Divide(std::span<Child> children, float room, int axis) {
    // Too little room: two children of least 50 and preferred 100 in 150 lack 50 of the 100 they
    // can give up, so `kept` is 0.5 and both get 75. Below the sum of the least sizes, `kept`
    // stays 0 and the children stick out. Too much room: 60 left over with shares 1 and 2 become
    // 20 and 40.
    float least = 0, preferred = 0, flexible = 0;
    for (const Child& child : children) {
        least += child.Along.Least;
        preferred += child.Along.Preferred;
        flexible += child.Along.Flexible;
    }
    const float over = room - preferred;
    // When nobody can shrink, the difference of preferred and least is 0; the second test keeps it
    // from being a divisor.
    const float kept = over >= 0 || preferred <= least ? 1 : std::max(0.f, 1 + over / (preferred - least));
    for (Child& child : children) {
        float& size = child.Size[axis];
        size = child.Along.Least + (child.Along.Preferred - child.Along.Least) * kept;
        if (over > 0 && flexible > 0) size += over * child.Along.Flexible / flexible;
    }
}

}  // namespace

// ---- groups ----

void LayoutGroup::MarkChanged() { MarkRect(Object()); }

// Refills the one list of this group, so a span from an earlier call must not be used after it.
// `Along` and `Size` start afresh and are for the caller to fill.
std::span<LayoutGroup::Child> LayoutGroup::Children() {
    _children.clear();
    for (SceneObject* object : Object()->Children())
        if (object->IsActive())
            if (const Ref<RectTransform> rect = object->Get<RectTransform>(); rect && rect->IsInGroup())
                _children.push_back({rect.Raw(), {}, {}});
    return _children;
}

// ---- lines ----

void LineLayout::Set(const Settings& settings) {
    _settings = settings;
    MarkChanged();
}

// Three children with a spacing of 10 have 20 between them. Without the test, no children would
// make the unsigned count wrap around to a huge number.
float LineLayout::Spacings(size_t children) const { return children > 1 ? _settings.Spacing * float(children - 1) : 0; }

/// What holds them all, padding included.
Extent LineLayout::Around(std::span<const Child> children, int axis) const {
    Extent all;
    for (const Child& child : children) {
        // Along the line sizes add up; across it the largest child decides.
        const bool along = axis == _along;
        all.Least = along ? all.Least + child.Along.Least : std::max(all.Least, child.Along.Least);
        all.Preferred = along ? all.Preferred + child.Along.Preferred : std::max(all.Preferred, child.Along.Preferred);
    }
    const Padding& padding = _settings.Padding;
    const float more = (axis == 0 ? padding.Left + padding.Right : padding.Above + padding.Below) +
                       (axis == _along ? Spacings(children.size()) : 0);
    return {all.Least + more, all.Preferred + more};
}

/// The children with the widths that they get in a group of this width.
std::span<LayoutGroup::Child> LineLayout::ChildrenWithin(float width) {
    // `AskedHeight` and `Arrange` both start here, so a height is asked for with the same width
    // that the child gets later. In a horizontal line `Divide` replaces the widths set in the
    // loop.
    const std::span<Child> children = Children();
    const float room = width - _settings.Padding.Left - _settings.Padding.Right;
    for (Child& child : children) {
        child.Along = WidthOf(child);
        child.Size.x = AcrossSize(child.Along, room);
    }
    if (_along == 0) Divide(children, room - Spacings(children.size()), 0);
    return children;
}

// A child that asks for 40 to 100 gets 70 in a room of 70, 100 in one of 200 and 40 in one of 20,
// where it sticks out. The inner maximum keeps the limits in order, which `std::clamp` requires.
float LineLayout::AcrossSize(const Extent& asked, float room) const {
    return _settings.Stretches ? room : std::clamp(room, asked.Least, std::max(asked.Least, asked.Preferred));
}

Extent LineLayout::AskedWidth() {
    const std::span<Child> children = Children();
    for (Child& child : children) child.Along = WidthOf(child);
    return Around(children, 0);
}

Extent LineLayout::AskedHeight(float width) {
    const std::span<Child> children = ChildrenWithin(width);
    // Overwrites what was asked for the width. That is no longer needed, as the result is already
    // in `Size.x`.
    for (Child& child : children) child.Along = HeightOf(child);
    return Around(children, 1);
}

void LineLayout::Arrange(Vec2 size) {
    const Padding& padding = _settings.Padding;
    const std::span<Child> children = ChildrenWithin(size.x);
    const float high = size.y - padding.Above - padding.Below;
    for (Child& child : children) {
        child.Along = HeightOf(child);
        child.Size.y = AcrossSize(child.Along, high);
    }
    if (_along == 1) Divide(children, high - Spacings(children.size()), 1);

    float used = Spacings(children.size());
    for (const Child& child : children) used += child.Size[_along];
    const Vec2 room(size.x - padding.Left - padding.Right, high);
    // Where the first child begins: with 300 of room, 200 used and `Along` 0.5, at 50. If the
    // children need more than there is, this is negative for an `Along` above 0, and they stick
    // out at the beginning too.
    float at = (room[_along] - used) * _settings.Along;
    // Must run once for each child in the order shown, since it moves `at` on to the next. In a
    // vertical line `at` counts down from the top: in a room 300 high, a first child of 50 with
    // `at` 0 has its corner 250 above the lower padding.
    const auto place = [&](const Child& child) {
        const Vec2 left = room - child.Size;
        Vec2 corner(padding.Left, padding.Below);
        if (_along == 0)
            corner += Vec2(at, left.y * _settings.Across);
        else
            corner += Vec2(left.x * _settings.Across, left.y - at);
        // Measured from the middle of the group to the middle of the child: with a lean of 0.1, a
        // child 100 above the middle moves 10 to the right.
        if (_along == 1) corner.x += _settings.Lean * (corner.y + child.Size.y / 2 - size.y / 2);
        Place(child, corner);
        at += child.Size[_along] + _settings.Spacing;
    };
    if (_settings.Reversed)
        std::for_each(children.rbegin(), children.rend(), place);
    else
        std::for_each(children.begin(), children.end(), place);
}

// ---- grids ----

void GridLayout::Set(const Settings& settings) {
    _settings = settings;
    MarkChanged();
}

int GridLayout::ColumnsIn(float width) const {
    if (_settings.Columns > 0) return _settings.Columns;
    // n columns have only n - 1 spacings, so one more is added before dividing: 320 wide with
    // cells of 100 and a spacing of 10 gives 330 / 110 = 3. The hundredth keeps a rounding error
    // from costing a column that just fits. At least one column remains, because callers divide by
    // the result.
    const float room = width - _settings.Padding.Left - _settings.Padding.Right + _settings.Spacing.x;
    return std::max(1, ToInt((room + 0.01f) / (_settings.Cell.x + _settings.Spacing.x)));
}

Vec2 GridLayout::SizeOf(int columns, int rows) const {
    const Vec2 count(columns, rows);
    return count * _settings.Cell + glm::max(count - 1.f, Vec2(0)) * _settings.Spacing;
}

Extent GridLayout::AskedWidth() {
    const int count = int(Children().size());
    const Padding& padding = _settings.Padding;
    // With fixed columns, fewer children ask for fewer columns. Otherwise the grid would like a
    // single row but can shrink to one cell, as it then breaks into more rows.
    const float width =
        SizeOf(_settings.Columns > 0 ? std::min(_settings.Columns, count) : count, 1).x + padding.Left + padding.Right;
    return {_settings.Columns > 0 ? width : _settings.Cell.x + padding.Left + padding.Right, width};
}

Extent GridLayout::AskedHeight(float width) {
    // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows, and no children need none.
    const int columns = ColumnsIn(width), rows = (int(Children().size()) + columns - 1) / columns;
    const float height = SizeOf(columns, rows).y + _settings.Padding.Above + _settings.Padding.Below;
    return {height, height};
}

void GridLayout::Arrange(Vec2 size) {
    const Padding& padding = _settings.Padding;
    const int columns = ColumnsIn(size.x);
    // The block counts all columns, including those that the children don't reach.
    const float left = padding.Left + (size.x - padding.Left - padding.Right - SizeOf(columns, 1).x) * _settings.Across;
    int index = 0;
    for (Child& child : Children()) {
        child.Size = _settings.Cell;
        const Vec2 at = Vec2(index % columns, index / columns) * (_settings.Cell + _settings.Spacing);
        Vec2 corner(left + at.x, size.y - padding.Above - at.y - _settings.Cell.y);
        corner.x += _settings.Lean * (corner.y + _settings.Cell.y / 2 - size.y / 2);
        Place(child, corner);
        ++index;
    }
}

// ---- elements ----

void LayoutElement::Set(const Settings& settings) {
    _settings = settings;
    MarkRect(Object());
}

void LayoutElement::SetFlexible(Vec2 shares) {
    // Setting the same shares again costs no new layout.
    if (shares == _settings.Flexible) return;
    _settings.Flexible = shares;
    MarkRect(Object());
}

void LayoutElement::OnEnabled() { MarkRect(Object()); }
void LayoutElement::OnDisabled() { MarkRect(Object()); }

// The order matters. A preferred size below what the content needs at least pulls the least size
// down with it: content of 80 to 120 with a preferred 50 ends at 50 for both. A least size that is
// set wins over the preferred one: 60 against 50 gives 60.
void LayoutElement::Override(Extent& asked, int axis) const {
    if (_settings.Preferred[axis] != AsContent) asked.Preferred = _settings.Preferred[axis];
    asked.Least = _settings.Least[axis] != AsContent ? _settings.Least[axis] : std::min(asked.Least, asked.Preferred);
    asked.Preferred = std::max(asked.Preferred, asked.Least);
    asked.Flexible = _settings.Flexible[axis];
}

}  // namespace engine
