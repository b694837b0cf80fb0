/*
 * Scrolls by a single measure, how much of the content is hidden left of and below the viewport.
 * Hidden reads it from where the content stands, HiddenRange gives its limits and SetHidden moves
 * the content to match. The pointer handlers and GlideTo choose the state in `_moving`, and
 * OnLateFrame carries on from there: it glides to the goal, springs back from beyond an end or
 * coasts with the speed that the drag left.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/Time.h"

namespace engine {
namespace {

constexpr float Slowing = 3.5f;  // how much of its speed it loses each second
constexpr float Gliding = 14;    // how much of the remaining way it closes each second
constexpr float Holding = 12;    // how much of it is forgotten each second while the finger rests
constexpr float Give = 0.4f;     // how far it follows a finger beyond its ends
constexpr float Margin = 12;     // shown beside a revealed element

// The share of a way to close in this frame, so that the pace doesn't depend on the frame rate: 14
// a second at 1/60 s gives 1 - exp(-0.233), about 0.21.
Vec2 Share(float perSecond) { return Vec2(1 - std::exp(-perSecond * Time::UnscaledDelta())); }

}  // namespace

const RectTransform& ScrollView::Window() const { return Viewport ? *Viewport : *Object()->Get<RectTransform>(); }

/// What of the content lies left of and below the viewport.
Vec2 ScrollView::Hidden() const {
    // Both sides count from the viewport's pivot, which holds only while the content hangs right
    // below it. Without `Horizontal` x stays 0, so the shift that `Lean` causes doesn't pass for
    // scrolling.
    const Vec2 hidden = Window().Area().Min - (Vec2(Content->Object()->LocalPosition()) + Content->Area().Min);
    return {Horizontal ? hidden.x : 0, hidden.y};
}

/// Content that fits stands at the left and upper end.
Rect ScrollView::HiddenRange() const {
    const Vec2 over = Content->Size() - Window().Size();
    // Content 1000 high in a viewport of 300 gives 0 to 700, with 700 at the upper end. Content
    // 200 high gives -100 for both, which leaves the gap below it.
    return {{0, std::min(over.y, 0.f)}, {std::max(over.x, 0.f), over.y}};
}

void ScrollView::SetHidden(Vec2 hidden) {
    // The content goes the opposite way: for more to be hidden below, it must move down.
    const Vec2 way = Hidden() - hidden;
    const Vec2 allowed(Horizontal ? way.x : 0, Vertical ? way.y : 0);
    if (allowed != Vec2(0)) Content->SetAnchoredPosition(Content->AnchoredPosition() + allowed);
    KeepToSlope();
}

/// Its middle stands where a slope through the viewport's middle leads.
void ScrollView::KeepToSlope() {
    if (Lean == 0) return;
    const Vec2 way = Vec2(Content->Object()->LocalPosition()) + Content->Area().Center() - Window().Area().Center();
    const float aside = Lean * way.y - way.x;
    if (std::fabs(aside) > 0.01f) Content->SetAnchoredPosition(Content->AnchoredPosition() + Vec2(aside, 0));
}

Vec2 ScrollView::NormalizedPosition() const {
    const Rect range = HiddenRange();
    const Vec2 hidden = Hidden(), way = range.Size();
    return {way.x > 0 ? Clamp01(hidden.x / way.x) : 0, way.y > 0 ? Clamp01((hidden.y - range.Min.y) / way.y) : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    StopMovement();
    SetHidden(glm::mix(HiddenRange().Min, HiddenRange().Max, position));
}

void ScrollView::StopMovement() {
    _speed = Vec2(0);
    // A drag goes on; only a glide is ended.
    if (_moving == Moving::ToGoal) _moving = Moving::Freely;
}

void ScrollView::GlideTo(Vec2 hidden) {
    if (_moving == Moving::WithPointer) return;
    const Rect range = HiddenRange();
    _goal = glm::clamp(hidden, range.Min, range.Max);
    _speed = Vec2(0);
    _moving = Moving::ToGoal;
}

void ScrollView::Reveal(const Ref<RectTransform>& element) {
    const RectTransform& window = Window();
    const Rect area = element->ScreenArea(), shown = window.Area();
    const Vec2 min = window.FromScreen(area.Min) - Margin, max = window.FromScreen(area.Max) + Margin;
    // An element whose upper side, margin included, lies 32 above the viewport's gives 32, and
    // that much more gets hidden below. One that shows already gives 0 and starts no glide.
    const Vec2 way = glm::max(max - shown.Max, Vec2(0)) + glm::min(min - shown.Min, Vec2(0));
    if (way != Vec2(0)) GlideTo(Hidden() + way);
}

void ScrollView::OnLateFrame() {
    if (!Content) return;
    KeepToSlope();
    if (_moving == Moving::WithPointer) {
        // OnDrag moves the content; here the speed only fades, so a finger that rests before it
        // lets go doesn't fling.
        _speed *= Vec2(1) - Share(Holding);
        return;
    }
    const Vec2 hidden = Hidden();
    if (_moving == Moving::ToGoal) {
        SetHidden(glm::mix(hidden, _goal, Share(Gliding)));
        if (glm::distance(hidden, _goal) < 0.5f) StopMovement();
        return;
    }
    const Rect range = HiddenRange();
    const Vec2 within = glm::clamp(hidden, range.Min, range.Max);
    if (within != hidden) {  // let go beyond an end
        // Closing a share of the way never quite arrives, so the last half unit is jumped.
        SetHidden(glm::distance(hidden, within) < 0.5f ? within : glm::mix(hidden, within, Share(Gliding)));
        _speed = Vec2(0);
    } else if (_speed != Vec2(0)) {
        SetHidden(glm::clamp(hidden + _speed * Time::UnscaledDelta(), range.Min, range.Max));
        _speed *= Vec2(1) - Share(Slowing);
        if (glm::length(_speed) < 5) _speed = Vec2(0);
    }
}

// ---- pointers ----

bool ScrollView::TakesDrag(Vec2 way) const { return std::fabs(way.x) > std::fabs(way.y) ? Horizontal : Vertical; }

void ScrollView::OnDragBegin(const PointerEvent& event) {
    StopMovement();
    _moving = Moving::WithPointer;
    _grabbed = Hidden();
    _grabbedAt = Window().FromScreen(event.Position);
}

void ScrollView::OnDrag(const PointerEvent& event) {
    // Counted from where the drag began and not from the last event, so the slack beyond an end
    // doesn't add up. With an end at 700, a wanted 750 shows as 700 + 50 * 0.4 = 720.
    const Vec2 before = Hidden(), wanted = _grabbed + _grabbedAt - Window().FromScreen(event.Position);
    const Rect range = HiddenRange();
    const Vec2 within = glm::clamp(wanted, range.Min, range.Max);
    SetHidden(within + (wanted - within) * Give);
    // Averages with the earlier speed to even out jerky events, and skips frames without time,
    // which would divide by zero.
    if (const float time = Time::UnscaledDelta(); time > 0) _speed = glm::mix(_speed, (Hidden() - before) / time, 0.5f);
}

void ScrollView::OnDragEnd(const PointerEvent&) { _moving = Moving::Freely; }

void ScrollView::OnScroll(const PointerEvent&, float notches) {
    const Vec2 way = Vertical ? Vec2(0, notches * WheelStep) : Vec2(-notches * WheelStep, 0);
    // Adds to the goal while still gliding, so two quick notches of 100 lead 200 far and not just
    // 100 from wherever the content is by then.
    GlideTo((_moving == Moving::ToGoal ? _goal : Hidden()) + way);
}

}  // namespace engine
