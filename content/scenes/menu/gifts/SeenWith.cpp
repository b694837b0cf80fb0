/*
 * Tops a countdown up to 1.2 s on each frame its page is active and lets it run down afterwards,
 * switching the thing only when the outcome changes.
 */
#include "content/scenes/menu/gifts/SeenWith.h"

#include "engine/core/Time.h"

namespace content {

using namespace engine;

void SeenWith::Put(const Ref<SceneObject>& thing, const Ref<SceneObject>& page) {
    const auto made = NewObject("seen with a page")->Add<SeenWith>();
    made->_thing = thing;
    made->_page = page;
}

void SeenWith::OnLateFrame() {
    constexpr float TurnsAway = 1.2f;  // seconds; a little longer than the camera needs
    _left = _page->IsActive() ? TurnsAway : _left - Time::UnscaledDelta();
    if (const bool isSeen = _left > 0; _thing->IsSwitchedOn() != isSeen) _thing->SetActive(isSeen);
}

}  // namespace content
