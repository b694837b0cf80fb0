/*
 * Keeps a list of the enabled selectables and answers from it where a key leads, what is selected
 * first and which button a shortcut clicks. Enabling adds an element to that list and disabling
 * erases it. Whether one can be reached depends on what the last ShownInterface::Gather found, so
 * the answers are as old as that. Tints are worked out anew in each late frame from the state and
 * fade towards it. Buttons and toggles build on this and act while they are interactable.
 */
#include "engine/ui/Selectable.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/ShownInterface.h"

#include <algorithm>

namespace engine {
namespace {

// In the order in which they were enabled. That settles ties: of two equally near neighbours, or
// two buttons with one shortcut, the earlier wins.
std::vector<Selectable*> Enabled;
uint32_t LastCame = 0;  // how often all had been shown when one was enabled

/// How far it is to get there by keys: along the way, and much more aside. Negative: it lies elsewhere.
float Distance(const Rect& from, const Rect& to, Vec2 direction) {
    // Going right from x 0 to 100 to a box from 120 to 220 on the same line gives 20 + 0.01 · 120
    // = 21.2. With the same box 20 higher than the upper edge it is 20 + 4 · 20 plus a little, so
    // what lies straight ahead wins.
    const int along = direction.x != 0 ? 0 : 1, across = 1 - along;
    const float way = (to.Center() - from.Center())[along] * direction[along];
    if (way <= 1) return -1;
    const float gap = direction[along] > 0 ? to.Min[along] - from.Max[along] : from.Min[along] - to.Max[along];
    const float aside = std::max({0.f, to.Min[across] - from.Max[across], from.Min[across] - to.Max[across]});
    // Of two lines of a menu none lies to the right, however long it is.
    const bool isAbreast = -gap > std::min(from.Size()[along], to.Size()[along]) / 2;
    if (aside > 0 && isAbreast) return -1;
    const float offCenter = std::fabs((to.Center() - from.Center())[across]);
    return std::max(gap, 0.f) + 4 * aside + 0.01f * (offCenter + way);
}

Rect AreaOf(const Selectable& selectable) {
    const Ref<RectTransform> rect = selectable.Object()->Get<RectTransform>();
    return rect ? rect->ScreenArea() : Rect{};
}

}  // namespace

// ---- state ----

void Selectable::OnStarted() {
    if (!TargetGraphic) TargetGraphic = Object()->Get<Graphic>();
    if (!TargetGraphic) return;
    TargetGraphic->StopsPointers = true;
    TargetGraphic->Tint = WantedTint();
}

void Selectable::OnEnabled() {
    // Presses from before it was disabled are forgotten. Their release may still come, which is
    // why OnPointerUp stops at 0.
    _pressedBy = 0;
    Enabled.push_back(this);
    LastCame = ShownInterface::Gathered();
    // Set at once: a fade would begin at the tint from before it was disabled.
    if (TargetGraphic) TargetGraphic->Tint = WantedTint();
}

void Selectable::OnDisabled() { std::erase(Enabled, this); }

bool Selectable::IsInteractable() const {
    if (!Interactable || !IsEnabled() || !Object()->IsActive()) return false;
    for (const SceneObject* object = Object(); object; object = object->Parent())
        if (const Ref<CanvasGroup> group = object->Get<CanvasGroup>(); group && !group->Interactable) return false;
    return true;
}

/// Rows that are scrolled out of sight can be reached as long as their list can.
bool Selectable::IsReachable() const {
    if (!IsInteractable()) return false;
    const Ref<ScrollView> list = Object()->InParents<ScrollView>();
    const SceneObject& holder = list ? *list->Object() : *Object();
    const Ref<RectTransform> rect = holder.Get<RectTransform>();
    // For a row the list's centre is tested, not its own, so a row beyond the list's edge passes.
    if (!rect) return false;
    bool reachable = true;
    // Returning true ends the walk at the topmost element, the one that decides. Where nothing
    // stops pointers at that point, it counts as reachable.
    ShownInterface::Under(rect->ScreenArea().Center(), [&](const ShownInterface::Element& top) {
        reachable = top.Rect->Object()->IsBelow(holder);
        return true;
    });
    return reachable;
}

Color Selectable::WantedTint() const {
    // The order ranks the states: disabled hides pressed, and pressed hides selected.
    if (!IsInteractable()) return Tints.Disabled;
    if (_pressedBy > 0) return Tints.Pressed;
    return EventSystem::Selected().Raw() == Object() ? Tints.Selected : Tints.Normal;
}

void Selectable::OnLateFrame() {
    if (!TargetGraphic) return;
    const Color wanted = WantedTint();
    Color& tint = TargetGraphic->Tint;
    if (tint == wanted) return;
    // The part of the full range 0 to 1 that a channel may move in this frame: with a fade of 0.1
    // s and a frame of 0.02 s it is 0.2, five frames from end to end. Without a fade time it gets
    // there in one.
    const float step = Tints.FadeTime > 0 ? Time::UnscaledDelta() / Tints.FadeTime : 1;
    const auto move = [&](float from, float to) { return MoveTowards(from, to, step); };
    tint = {move(tint.r, wanted.r), move(tint.g, wanted.g), move(tint.b, wanted.b), move(tint.a, wanted.a)};
}

void Selectable::OnPointerDown(const PointerEvent&) { ++_pressedBy; }
void Selectable::OnPointerUp(const PointerEvent&) { _pressedBy = std::max(_pressedBy - 1, 0); }

// ---- ways by keys ----

Ref<Selectable> Selectable::Neighbour(Vec2 direction) const {
    // Sideways comes before up and down, so a diagonal counts as left or right. A set neighbour
    // that can't be reached falls back to the search below.
    const Ref<Selectable>& set = direction.x < 0   ? NextLeft
                                 : direction.x > 0 ? NextRight
                                 : direction.y > 0 ? NextUp
                                                   : NextDown;
    if (set && set->IsReachable()) return set;
    const Rect from = AreaOf(*this);
    const Ref<ScrollView> list = Object()->InParents<ScrollView>();
    // A list that scrolls the other way has no claim: from a vertical list a sideways key may lead
    // out.
    const bool staysInList = list && (direction.x != 0 ? list->Horizontal : list->Vertical);
    Selectable* nearest = nullptr;
    float least = 0;
    bool isBelowList = false;  // a list is walked to its end, whatever lies beside its hidden part
    for (Selectable* other : Enabled) {
        if (other == this || other->SelectInstead) continue;
        const bool isInList = staysInList && other->Object()->IsBelow(*list->Object());
        const float distance = Distance(from, AreaOf(*other), direction);
        // Once a row of the list is found, what lies outside is out of the race, however near.
        if (distance < 0 || isInList < isBelowList) continue;
        // Distances are compared within the same group, so the first row found replaces a nearer
        // outsider. IsReachable comes last because it walks through what is shown.
        if ((nearest && isInList == isBelowList && distance >= least) || !other->IsReachable()) continue;
        nearest = other;
        least = distance;
        isBelowList = isInList;
    }
    return nearest;
}

bool Selectable::HaveCome() { return LastCame == ShownInterface::Gathered(); }

Ref<Selectable> Selectable::First(const std::function<bool(const Selectable&)>& counts) {
    Selectable* first = nullptr;
    Vec2 corner(0);
    for (Selectable* selectable : Enabled) {
        if (selectable->SelectInstead || (counts && !counts(*selectable)) || !selectable->IsReachable()) continue;
        const Rect area = AreaOf(*selectable);
        // Tops within 1 of each other count as one line, where the left one wins: at 200.5 and x
        // 10 it goes before one at 200 and x 50.
        const bool sooner = area.Max.y > corner.y + 1 || (area.Max.y > corner.y - 1 && area.Min.x < corner.x);
        if (first && !sooner) continue;
        first = selectable;
        corner = {area.Min.x, area.Max.y};
    }
    return first;
}

// ---- buttons and toggles ----

void Button::Click() {
    if (IsInteractable()) OnClick();
}

static std::pair<Name, uint32_t> Taken;  // which input, and in which frame

bool Button::WasTakenByShortcut(Name input) { return Taken == std::pair(input, uint32_t(Time::Frame())); }

/// One press closes one screen.
void Button::ClickShortcuts() {
    // It has to return right after the click: that may enable or disable selectables and so change
    // the list under the loop.
    for (Selectable* selectable : Enabled) {
        Button* const button = dynamic_cast<Button*>(selectable);
        if (!button || !button->Shortcut || !Input::WasPressed(button->Shortcut) || !button->IsReachable()) continue;
        // Noted before the click, so that what the click calls already sees the input as taken. It
        // lapses by itself with the next frame.
        Taken = {button->Shortcut, uint32_t(Time::Frame())};
        return button->Click();
    }
}

void Toggle::OnStarted() {
    Selectable::OnStarted();
    if (Mark) Mark->SetEnabled(_on);
}

void Toggle::Set(bool on) {
    if (on == _on) return;
    // Changed before the event is raised, so a handler reads the new state, and setting the same
    // one again from there ends at once.
    _on = on;
    if (Mark) Mark->SetEnabled(on);
    OnChanged(on);
}

void Toggle::OnConfirm() {
    if (IsInteractable()) Set(!_on);
}

}  // namespace engine
