/*
 * Lets a ring grow and fade on the canvas to point at a `ScreenMarker`, alone or together with all
 * others that are attached. The ring's object is active only while it blinks, so waiting is done
 * by a separate `Runner` that outlives scenes. Whether the marker can be seen is asked when the
 * delay is over, not when the blink is ordered.
 */
#include "game/hud/Marker2D_Blinker.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hud/ScreenMarker.h"

#include <algorithm>

namespace game {

static std::vector<Ref<Marker2D_Blinker>> Blinkers;

RoutineHandle Marker2D_Blinker::Runner::Run(Routine routine) {
    return KeptAcrossScenes<Runner>("Blinks to come")->StartRoutine(std::move(routine));
}

Ref<Marker2D_Blinker> Marker2D_Blinker::Attach(Ref<ScreenMarker> owner, Ref<Transform> ring, bool blinkable) {
    const Ref<Marker2D_Blinker> blinker = ring->GetOrAdd<Marker2D_Blinker>();
    blinker->Owner = owner;
    blinker->Blinkable = blinkable;
    blinker->Group();
    // Attaching the same ring again only changes its owner and setting; it isn't listed twice and
    // so blinks once.
    if (!std::ranges::count(Blinkers, blinker)) Blinkers.push_back(blinker);
    return blinker;
}

void Marker2D_Blinker::OnDestroyed() {
    // The wait runs on the `Runner` and wouldn't end with this object.
    CancelDelayed();
    std::erase(Blinkers, Ref<Marker2D_Blinker>(this));
}

Ref<CanvasGroup> Marker2D_Blinker::Group() {
    const Ref<CanvasGroup> group = Object()->GetOrAdd<CanvasGroup>();
    group->Interactable = group->BlocksPointers = false;
    return group;
}

// ---- now ----

void Marker2D_Blinker::Blink() {
    _blinking.Stop();
    // Has to come before the routine, because `Grow` switched the object off at the end of the
    // last blink.
    Object()->SetActive(true);
    StartRoutine(_blinking, Grow());
    AudioPlayer::PlayAudio("Interface", "Blink", 0);
}

Routine Marker2D_Blinker::Grow() {
    const Ref<CanvasGroup> group = Group();
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    // The lower limit keeps a duration of 0 from dividing by zero. Half way, a `MaxSize` of 1000
    // gives 500 units at alpha 0.5. The end is tested after the wait, so the last step gets its
    // frame too.
    for (float way = 0;; way = std::min(1.f, way + Time::UnscaledDelta() / std::max(Duration, 0.01f))) {
        const float grown = SmoothStep(0, 1, way);
        rect->SetSize(Vec2(grown * MaxSize));
        group->Alpha = 1 - grown;
        co_await NextFrame();
        if (way >= 1) break;
    }
    rect->SetSize(Vec2(0));
    Object()->SetActive(false);
}

bool Marker2D_Blinker::CanBlink() const {
    return Blinkable && Owner && Owner->IsActiveAndEnabled() && Owner->Visible && Owner->IsOnScreen();
}

void Marker2D_Blinker::BlinkAll() {
    for (size_t i = Blinkers.size(); i-- > 0;)
        if (Blinkers[i] && Blinkers[i]->CanBlink()) Blinkers[i]->Blink();
}

// ---- later ----

Routine Marker2D_Blinker::BlinkLater(Ref<Marker2D_Blinker> blinker, float delay) {
    co_await RealSeconds(delay);
    if (blinker && blinker->CanBlink()) blinker->Blink();
}

Routine Marker2D_Blinker::BlinkAllLater(float delay) {
    co_await RealSeconds(delay);
    BlinkAll();
}

void Marker2D_Blinker::BlinkDelayed(float delay) {
    CancelDelayed();
    // Without a delay it blinks unasked; only the delayed way goes through `CanBlink`.
    if (delay <= 0)
        Blink();
    else
        _delayed = Runner::Run(BlinkLater(this, delay));
}

void Marker2D_Blinker::BlinkAllDelayed(float delay) {
    if (delay <= 0)
        BlinkAll();
    else
        Runner::Run(BlinkAllLater(delay));
}

}  // namespace game
