/*
 * Turns anchors, pivots and sizes into boxes and writes these to the objects as local positions. A
 * change that needs a layout only sets flags: MarkChanged marks the rectangle, the groups that
 * depend on it and the path above them, and Rebuild later walks down along these marks through
 * Arrange. A box comes from Follow, by anchors, or from SetBoxInGroup, and both end in SetBox.
 * `_written` keeps the position last written or noticed, so that Notice can tell a move by the
 * game from the layout's own. Events are told after the walk.
 */
#include "engine/ui/RectTransform.h"

#include "engine/ui/LayoutGroup.h"

namespace engine {
namespace {

/// Events wait until a layout is done, since their listeners change rectangles.
class WaitingEvents {
public:
    explicit WaitingEvents(Event<> RectTransform::*event) : _event(event) {}
    void Add(RectTransform& rect) { _rects.push_back(Ref<RectTransform>(&rect)); }
    void Tell() {
        if (_telling) return;  // a listener lays out: the call that it is in goes on with these
        _telling = true;
        // Goes by index and asks for the size each time, since a listener may lay out and append
        // while this runs. The Ref is copied for the same reason: the vector may move its memory.
        for (size_t i = 0; i < _rects.size(); ++i)
            if (const Ref<RectTransform> rect = _rects[i]) (*rect.*_event)();
        _rects.clear();
        _telling = false;
    }

private:
    Event<> RectTransform::*_event;
    std::vector<Ref<RectTransform>> _rects;
    bool _telling = false;
};
WaitingEvents Resized(&RectTransform::OnResized), Reparented(&RectTransform::OnParentChanged);

MoveWatch& Watch() {
    static MoveWatch watch;
    return watch;
}

// Takes null, so callers can pass the parent of a root. A group that is switched off counts as
// none, and its children follow their anchors again.
LayoutGroup* GroupOn(const SceneObject* object) {
    const Ref<LayoutGroup> group = object ? object->Get<LayoutGroup>() : Ref<LayoutGroup>();
    return group && group->IsEnabled() ? group.Raw() : nullptr;
}

/// A plate with a group on it is as large as the group asks for.
LayoutContent* ContentOn(const SceneObject& object) {
    LayoutGroup* group = GroupOn(&object);
    return group ? group : object.Get<LayoutContent>().Raw();
}

template <class F>
void EachBelow(const SceneObject& object, F call) {
    // Goes one level down. A child without a RectTransform is passed over with all that hangs
    // below it, just as Above ends at such a parent.
    for (SceneObject* child : object.Children())
        if (child->IsActive())
            if (const Ref<RectTransform> rect = child->Get<RectTransform>()) call(*rect);
}

}  // namespace

// ---- place ----

void RectTransform::OnEnabled() {
    Watch().Add(*Object());
    Notice();
    MarkChanged();
}

void RectTransform::OnDisabled() {
    Watch().Remove(*Object());
    Notice();  // it may have been hung below something that is off
    MarkChanged();
}

RectTransform* RectTransform::Above() const {
    const SceneObject* parent = Object()->Parent();
    return parent ? parent->Get<RectTransform>().Raw() : nullptr;
}

/// Where its anchors would hold its pivot, from its parent's pivot.
Vec2 RectTransform::AnchorPoint() const {
    const RectTransform* above = Above();
    if (!above) return Vec2(0);
    // With a parent 200 wide, its pivot at 0.5 and both anchors at 1, this gives (1 - 0.5) * 200 =
    // 100, the parent's right side.
    return (glm::mix(_place.AnchorMin, _place.AnchorMax, _place.Pivot) - above->_place.Pivot) * above->_size;
}

/// The game may have moved the object, or hung it elsewhere.
void RectTransform::Notice() {
    const Vec2 now(Object()->LocalPosition());
    const bool elsewhere = Object()->Parent() != _parent.Raw();
    if (elsewhere) {
        // The former parent is marked too, since a group on it has to close the gap.
        if (const Ref<RectTransform> before = _parent ? _parent->Get<RectTransform>() : Ref<RectTransform>())
            before->MarkChanged();
        _parent = Object()->Parent();
    }
    if (now == _written) return;
    // Below a new parent the old difference means nothing, so the position is counted afresh from
    // the new anchors. Otherwise only the move is added: from 10 to 15 adds 5, whatever the
    // anchors are.
    if (elsewhere)
        _place.Position = now - AnchorPoint();
    else
        _place.Position += now - _written;
    _written = now;
}

const RectTransform::Place& RectTransform::GetPlace() {
    Notice();
    return _place;
}

void RectTransform::SetPlace(const Place& place) {
    // Comes first, or a move that the game made before this call would later be added to the new
    // place.
    Notice();
    _resized |= place.Pivot != _place.Pivot;  // what hangs below counts from it
    _place = place;
    MarkChanged();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
    Notice();
    // Moves by the same difference as the position, so the next Notice sees no move by the game.
    // Nothing is marked, because neither this size nor what hangs below depends on it.
    _written += position - _place.Position;
    _place.Position = position;
    Object()->SetLocalPosition(Vec3(_written, Object()->LocalPosition().z));
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (min == _place.AnchorMin && max == _place.AnchorMax) return;
    Place place = GetPlace();
    place.AnchorMin = min;
    place.AnchorMax = max;
    SetPlace(place);
}

void RectTransform::SetPivot(Vec2 pivot) {
    if (pivot == _place.Pivot) return;
    Place place = GetPlace();
    place.Pivot = pivot;
    SetPlace(place);
}

void RectTransform::SetSize(Vec2 size) {
    const RectTransform* above = Above();
    const Vec2 ofAnchors = above ? (_place.AnchorMax - _place.AnchorMin) * above->_size : Vec2(0);
    if (_place.Size == size - ofAnchors) return;
    // Below a parent 200 wide with anchors at 0 and 1, a wanted width of 150 is kept as -50, and
    // Follow gets back 200 - 50 = 150. The parent's size is that of its last layout.
    _place.Size = size - ofAnchors;
    MarkChanged();
}

std::array<Vec2, 4> RectTransform::Corners() const {
    const Rect area = Area();
    const Mat4& toWorld = Object()->ToWorldMatrix();
    const auto corner = [&](float x, float y) { return Vec2(TransformPoint(toWorld, Vec3(x, y, 0))); };
    return {corner(area.Min.x, area.Min.y), corner(area.Min.x, area.Max.y), corner(area.Max.x, area.Max.y),
            corner(area.Max.x, area.Min.y)};
}

Rect RectTransform::ScreenArea() const {
    const auto corners = Corners();
    Rect area{corners[0], corners[0]};
    for (const Vec2& corner : corners) area = {glm::min(area.Min, corner), glm::max(area.Max, corner)};
    return area;
}

Vec2 RectTransform::FromScreen(Vec2 point) const {
    // Takes the object's own depth, so the point lies in the rectangle's plane. Contains therefore
    // also holds for turned and scaled rectangles.
    return Vec2(Object()->ToLocal(Vec3(point, Object()->Position().z)));
}
bool RectTransform::Contains(Vec2 screenPoint) const { return Area().Contains(FromScreen(screenPoint)); }

// ---- what changed ----

void RectTransform::MarkChanged() {
    RectTransform* changed = this;
    const auto mark = [](RectTransform& rect) {
        rect._changed = true;
        rect._askedWidth.reset();
        rect._askedHeight.reset();
    };
    mark(*this);
    // A group places its children anew, and asks for another size itself if it fits them.
    for (RectTransform* above = Above(); above && GroupOn(above->Object()); above = above->Above()) {
        mark(*above);
        changed = above;
        // A group that fits neither axis keeps its size whatever its children ask for, so nothing
        // above it needs a new layout. It is still marked itself, as it must place its children
        // again.
        if (!above->_place.FitsWidth && !above->_place.FitsHeight) break;
    }
    changed->MarkPath();
}

void RectTransform::MarkPath() {
    // Stops at the first one already marked and relies on the path above that being marked too.
    // Arrange keeps this up by clearing a rectangle's marks only after its children are done.
    for (RectTransform* above = Above(); above && !above->_changedBelow; above = above->Above())
        above->_changedBelow = true;
}

void RectTransform::MarkAllBelow() {
    _changed = _changedBelow = _resized = true;
    _askedWidth.reset();
    _askedHeight.reset();
    EachBelow(*Object(), [](RectTransform& child) { child.MarkAllBelow(); });
}

bool RectTransform::IsInGroup() const {
    if (!GroupOn(Object()->Parent())) return false;
    const Ref<LayoutElement> element = Object()->Get<LayoutElement>();
    return !element || !element->GetSettings().Ignored;
}

// ---- layout ----

void RectTransform::NoticeParents() {
    for (const MoveWatch::News& news : Watch().Take()) {
        if (!(news.What & MoveWatch::Reparented)) continue;
        RectTransform& rect = *news.Object->Get<RectTransform>();
        rect.Notice();
        rect.MarkChanged();
        Reparented.Add(rect);
    }
}

void RectTransform::Rebuild() {
    // Has to come before the flags are read, since it sets some. It takes the news of all watched
    // rectangles, not just of those below this one.
    NoticeParents();
    // In a group the box is the group's to give, so only the inside is laid out here.
    if (_changed && !IsInGroup()) Follow(Above() ? Above()->_size : Vec2(0));
    if (_changed || _changedBelow || _resized) Arrange();
    // Told when the walk is over and its flags are cleared, so what listeners change is marked for
    // another layout and not wiped by this one.
    Reparented.Tell();
    Resized.Tell();
}

Extent RectTransform::AskedWidth() {
    if (_askedWidth) return *_askedWidth;
    Extent asked{_place.Size.x, _place.Size.x};
    if (_place.FitsWidth)
        if (LayoutContent* content = ContentOn(*Object())) asked = content->AskedWidth();
    if (const Ref<LayoutElement> element = Object()->Get<LayoutElement>()) element->Override(asked, 0);
    return *(_askedWidth = asked);
}

Extent RectTransform::AskedHeight(float width) {
    // The height is kept for one width only, as content such as wrapped text grows taller when it
    // gets narrower.
    if (_askedHeight && _askedFor == width) return *_askedHeight;
    Extent asked{_place.Size.y, _place.Size.y};
    if (_place.FitsHeight)
        if (LayoutContent* content = ContentOn(*Object())) asked = content->AskedHeight(width);
    if (const Ref<LayoutElement> element = Object()->Get<LayoutElement>()) element->Override(asked, 1);
    _askedFor = width;
    return *(_askedHeight = asked);
}

/// By its anchors.
void RectTransform::Follow(Vec2 parentSize) {
    Notice();
    Vec2 size = parentSize * (_place.AnchorMax - _place.AnchorMin) + _place.Size;
    if (_place.FitsWidth) size.x = AskedWidth().Preferred;
    // The width must be settled first, because the height is asked for it.
    if (_place.FitsHeight) size.y = AskedHeight(size.x).Preferred;
    const Vec2 anchor = parentSize * glm::mix(_place.AnchorMin, _place.AnchorMax, _place.Pivot);
    // With a parent 200 wide, anchors at 0 and 1, `Size` -20, pivot 0.5 and position 0, the width
    // is 180, the anchor lies at 100 and the corner at 100 - 90 = 10.
    SetBox(anchor + _place.Position - _place.Pivot * size, size);
}

/// The corner counts from the parent's lower left.
void RectTransform::SetBox(Vec2 corner, Vec2 size) {
    const RectTransform* above = Above();
    const Vec2 position = corner + _place.Pivot * size - (above ? above->_place.Pivot * above->_size : Vec2(0));
    if (position != _written) {
        // Noted along with the write, or the next Notice would take it for a move by the game and
        // add it to the position.
        _written = position;
        Object()->SetLocalPosition(Vec3(position, Object()->LocalPosition().z));
    }
    if (size == _size) return;
    _size = size;
    _resized = true;
    Resized.Add(*this);
}

void RectTransform::SetBoxInGroup(Vec2 corner, Vec2 size) {
    Notice();
    SetBox(corner, size);
    // Keeps the anchored position true to where the group put it, so it stays there if the group
    // lets go of it while the parent keeps its size.
    _place.Position = _written - AnchorPoint();
}

void RectTransform::Arrange() {
    LayoutGroup* const group = GroupOn(Object());
    if (group && (_changed || _resized)) group->Arrange(_size);
    EachBelow(*Object(), [&](RectTransform& child) {
        // A new size or pivot here moves every child that hangs by anchors; otherwise only the
        // changed ones follow. Follow may set the child's `_resized`, which the next line reads to
        // go further down.
        if ((_resized || child._changed) && (!group || !child.IsInGroup())) child.Follow(_size);
        if (child._changed || child._changedBelow || child._resized) child.Arrange();
    });
    // Cleared last, since the loop above still reads `_resized`.
    _changed = _changedBelow = _resized = false;
}

}  // namespace engine
