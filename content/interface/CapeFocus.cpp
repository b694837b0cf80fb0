#include "content/interface/CapeFocus.h"

#include "content/interface/Palette.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Selectable.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

// Seconds of edges that move outward, and of those that move inward.
constexpr float Lead = 0.12f, Follow = 0.15f, FollowsAfter = 0.05f;
constexpr float FarAway = 2.5f;                                         // of its own size: there it unrolls anew
constexpr float LongFlight = 0.35f;                                     // from the hero's shoulders
constexpr float PressTime = 0.06f, ReturnTime = 0.12f, PressDepth = 4;  // canvas units
constexpr float FlightWind = 2, WindFades = 0.3f;
constexpr float BeyondWindow = 60;  // canvas units, for what comes from its edge

float Ease(float t) {
    const float rest = 1 - Clamp01(t);
    return 1 - rest * rest * rest;
}

/// Where the cape is on its way. Its four edges run alone, so it stretches over both places for a moment.
class Flight {
public:
    Rect Shown;
    bool IsShown = false;

    void Update(const Ref<RectTransform>& target, const Rect& to, bool pressed, float unit) {
        if (target != _target || !IsShown) Begin(target, to);
        _time += Time::UnscaledDelta() * _pace;
        Shown = _unrolls ? Rect{to.Min, {Lerp(to.Min.x, to.Max.x, Ease(_time / Lead)), to.Max.y}}
                         : Rect{{Edge(_from.Min.x, to.Min.x, -1), Edge(_from.Min.y, to.Min.y, -1)},
                                {Edge(_from.Max.x, to.Max.x, 1), Edge(_from.Max.y, to.Max.y, 1)}};
        _pressed = MoveTowards(_pressed, pressed ? 1 : 0, Time::UnscaledDelta() / (pressed ? PressTime : ReturnTime));
        const Vec2 depth(PressDepth * _pressed * unit);
        Shown = {Shown.Min + depth, Shown.Max - depth};
    }
    /// The next flight begins there, however far it is, and takes its time.
    void ComeFrom(const Rect& place) {
        Shown = place;
        IsShown = _comesFromAfar = true;
    }
    float Wind() const { return FlightWind * (1 - Clamp01(_time / WindFades)); }

private:
    void Begin(const Ref<RectTransform>& target, const Rect& to) {
        const Vec2 way = glm::abs(to.Min - Shown.Min), size = to.Size() * FarAway;
        _unrolls = !IsShown || (!_comesFromAfar && (way.x > size.x || way.y > size.y));
        _pace = _comesFromAfar ? Lead / LongFlight : 1;
        _target = target;
        _from = Shown;
        _time = 0;
        IsShown = true;
        _comesFromAfar = false;
    }
    float Edge(float from, float to, float outward) const {
        const bool leads = (to - from) * outward >= 0;
        return Lerp(from, to, leads ? Ease(_time / Lead) : Ease((_time - FollowsAfter) / Follow));
    }

    Ref<RectTransform> _target;
    Rect _from;
    float _time = 0, _pace = 1, _pressed = 0;
    bool _unrolls = false, _comesFromAfar = false;
} Cloth;

std::vector<CapeFocus*> Grounds;
Ref<RectTransform> Held, Target;  // Target: what it lies behind in this frame
Ref<Canvas> MarkedCanvas;

void Mark(const Ref<Canvas>& canvas, const Canvas::Highlight& place) {
    if (MarkedCanvas && MarkedCanvas != canvas) MarkedCanvas->Marked = {};
    MarkedCanvas = canvas;
    if (canvas) canvas->Marked = place;
}

Ref<RectTransform> FindTarget() {
    if (Held) return Held->Object()->IsActive() ? Held : Ref<RectTransform>();
    const Ref<SceneObject> selected = EventSystem::Selected();
    const Ref<Selectable> element = selected ? selected->Get<Selectable>() : Ref<Selectable>();
    // What a page that has just opened has chosen for itself counts, whatever lay there before.
    const bool counts = element && (Selectable::HaveCome() ? element->IsInteractable() : element->IsReachable());
    return counts ? selected->Get<RectTransform>() : Ref<RectTransform>();
}

/// What was selected lately, the latest last. The player finds his place again when a box closes or a screen returns.
class Memory {
public:
    void Keep(const Ref<SceneObject>& element) {
        if (!_places.empty() && _places.back() == element) return;
        std::erase(_places, element);
        if (_places.size() == Most) _places.erase(_places.begin());
        _places.push_back(element);
    }
    Ref<Selectable> Latest() const {
        for (size_t i = _places.size(); i-- > 0;) {
            const Ref<Selectable> element = _places[i] ? _places[i]->Get<Selectable>() : Ref<Selectable>();
            if (element && element->IsActiveAndEnabled() && element->IsReachable()) return element;
        }
        return {};
    }
    void Forget() { _places.clear(); }

private:
    static constexpr size_t Most = 64;  // more than the rows of the longest list
    std::vector<Ref<SceneObject>> _places;
} Places;

/// A row that is being scrolled out of its list takes the cape with it.
Rect WithinLists(Rect place, const RectTransform& target) {
    const float middle = place.Center().y;
    for (const SceneObject* object = target.Object()->Parent(); object; object = object->Parent()) {
        if (!object->Get<Mask>()) continue;
        const Rect list = object->Get<RectTransform>()->ScreenArea();
        place.Min.y = std::clamp(place.Min.y, list.Min.y, list.Max.y);
        place.Max.y = std::clamp(place.Max.y, list.Min.y, list.Max.y);
    }
    const Vec2 aside((place.Center().y - middle) * Slope, 0);  // its sides go on in the same line
    return {place.Min + aside, place.Max + aside};
}

/// In window pixels; `unit` is a canvas unit there.
Rect SeatOf(const RectTransform& target, const CapeSeat* seat, float unit) {
    const RectTransform& of = seat && seat->Of ? *seat->Of : target;
    Rect place = of.ScreenArea();
    if (seat) {
        place.Min -= Vec2(seat->Left, seat->Below) * unit;
        place.Max += Vec2(seat->Right, seat->Above) * unit;
        if (seat->FromWindowEdge) place.Min.x = -BeyondWindow * unit;
    }
    return WithinLists(place, target);
}

}  // namespace

void CapeFocus::HoldAt(Ref<RectTransform> place) { Held = place; }

void CapeFocus::ComeFrom(const Rect& place) { Cloth.ComeFrom(place); }
void CapeFocus::ComeBackTo(const Ref<SceneObject>& element) { Places.Keep(element); }
void CapeFocus::Forget() { Places.Forget(); }

void CapeFocus::OnEnabled() { Grounds.push_back(this); }

void CapeFocus::OnDisabled() {
    std::erase(Grounds, this);
    if (!Grounds.empty()) return;
    Cloth.IsShown = false;
    Mark({}, {});
}

/// The innermost screen that holds the element.
CapeFocus* CapeFocus::GroundOf(const SceneObject& element) {
    CapeFocus* nearest = nullptr;
    for (CapeFocus* ground : Grounds) {
        const SceneObject* screen = ground->Object()->Parent();
        if (screen && element.IsBelow(*screen) && (!nearest || screen->IsBelow(*nearest->Object()->Parent())))
            nearest = ground;
    }
    return nearest;
}

void CapeFocus::OnLateFrame() {
    if (Grounds.front() != this) return;  // once a frame
    Target = FindTarget();
    const auto isOnScreen = [](const Selectable& element) { return GroundOf(*element.Object()) != nullptr; };
    if (Target) return Places.Keep(Target->Object());
    Cloth.IsShown = false;
    Mark({}, {});
    if (Selectable::HaveCome()) return;
    const Ref<Selectable> latest = Places.Latest(), first = latest ? latest : Selectable::First(isOnScreen);
    if (first) EventSystem::Select(first->Object());
}

void CapeFocus::Paint(Painter& painter, Vec2) {
    const Ref<RectTransform> target = Target;
    if (!target || GroundOf(*target->Object()) != this) return;
    const float unit = glm::length(painter.Now.Up);
    const Ref<CapeSeat> seat = target->Object()->Get<CapeSeat>();
    const Ref<Selectable> element = target->Object()->Get<Selectable>();
    Cloth.Update(target, SeatOf(*target, seat.Raw(), unit), element && element->IsPressed(), unit);

    static const auto shader = Painter::MaterialOf("Cape");
    const Vec2 size = Cloth.Shown.Size() / unit;
    if (size.x <= 0 || size.y <= 0) return Mark({}, {});
    painter.Add(Material ? Material : shader, {.Center = painter.Now.FromWindow(Cloth.Shown.Center()),
                                               .Size = size,
                                               .Room = {16 + size.y * Slope / 2, 12},
                                               .Extra = (seat ? seat->Wind : 0.5f) + Cloth.Wind(),
                                               .First = Color * Tint});
    Mark(Object()->InParents<Canvas>(), {Cloth.Shown, Slope, Ink});
}

}  // namespace content
