/*
 * Moves an element between its place for keys and its place for touch. It starts at the right one
 * without a glide, since _way is 1 from the beginning.
 */
#include "content/interface/TwoPlaces.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"

namespace content {

using namespace engine;

constexpr float GlideTime = 0.25f;  // real seconds

void TwoPlaces::OnStarted() {
    _byTouch = Input::ByTouch();
    Object()->Get<RectTransform>()->SetPlace((_byTouch ? ForTouch : ForKeys).ToPlace());
}

void TwoPlaces::OnLateFrame() {
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    if (_byTouch != Input::ByTouch()) {
        _byTouch = !_byTouch;
        // Starts from where the element is now, so a change of device in the middle of a glide
        // makes no jump.
        _from = rect->GetPlace();
        _way = 0;
    }
    if (_way >= 1) return;
    _way = std::min(1.f, _way + Time::UnscaledDelta() / GlideTime);
    const float t = SmoothStep(0, 1, _way);
    // Taken anew each frame, so the glide follows a Spot that changes meanwhile.
    RectTransform::Place place = (_byTouch ? ForTouch : ForKeys).ToPlace();
    for (const auto part : {&RectTransform::Place::AnchorMin, &RectTransform::Place::AnchorMax,
                            &RectTransform::Place::Pivot, &RectTransform::Place::Position, &RectTransform::Place::Size})
        place.*part = glm::mix(_from.*part, place.*part, t);
    rect->SetPlace(place);
}

}  // namespace content
