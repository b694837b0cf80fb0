/*
 * Lets a part of a page fade in while it slides to its place: Put makes it unseen, OnEnabled
 * starts the wait, and OnLateFrame shifts it by what is left of the way.
 */
#include "content/interface/Arrives.h"

#include "engine/core/Time.h"

namespace content {

using namespace engine;

Panel Arrives::Put(const Panel& page, std::string name, const Spot& spot, float after, Vec2 from) {
    const Panel part = page.Group(std::move(name), spot);
    part.Add<CanvasGroup>()->Alpha = 0;
    const Ref<Arrives> arrives = part.Add<Arrives>();
    arrives->From = from;
    arrives->After = after;
    return part;
}

void Arrives::OnEnabled() {
    // Time below zero is the wait: with After at 0.3 nothing moves for 0.3 seconds.
    _time = -After;
    if (const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>()) group->Alpha = 0;
}

void Arrives::OnLateFrame() {
    if (_time >= Seconds) return;
    _time += Time::UnscaledDelta();
    const float rest = 1 - Clamp01(_time / Seconds), left = rest * rest * rest;
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    const Vec2 shift = From * left;
    // Takes back just its own last shift, so a position set by others in between is kept.
    rect->SetAnchoredPosition(rect->AnchoredPosition() - _shift + shift);
    _shift = shift;
    Object()->Get<CanvasGroup>()->Alpha = 1 - left;
}

}  // namespace content
