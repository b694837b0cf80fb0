/*
 * Fades a set of canvas groups out while the game is paused and back in afterwards. Each change of
 * pause leads to one target alpha, which is set at once or approached by a routine in real time.
 * The first living target is the measure for all: its alpha is the one captured, and each fade
 * starts from it.
 */
#include "game/hud/HideCanvasGroupOnPause.h"

#include "engine/core/Maths.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/time/TavroTimeManager.h"

#include <algorithm>

namespace game {

void HideCanvasGroupOnPause::OnCreated() {
    if (targets.empty()) targets.push_back(Object()->Get<CanvasGroup>());
    if (const Ref<CanvasGroup> first = FirstTarget(); first && autoCaptureVisibleAlpha) visibleAlpha = first->Alpha;
}

void HideCanvasGroupOnPause::OnEnabled() {
    TavroTimeManager::OnPauseStateChanged.Add(this, &HideCanvasGroupOnPause::OnPause);
    // The event tells only of changes, so the present state is read here, and without a fade.
    Apply(TavroTimeManager::isPaused(), TavroTimeManager::isInternalPaused(), true);
}

void HideCanvasGroupOnPause::OnDisabled() {
    TavroTimeManager::OnPauseStateChanged.Remove(this, &HideCanvasGroupOnPause::OnPause);
    _fadeRoutine.Stop();
}

void HideCanvasGroupOnPause::Apply(bool paused, bool internallyPaused, bool atOnce) {
    const bool isHidden = (respondToPause && paused) || (respondToInternalPause && internallyPaused);
    const float alpha = isHidden ? 0 : visibleAlpha;
    // An older fade has to end first, or two would pull the same alpha in different directions.
    _fadeRoutine.Stop();
    if (atOnce || fadeSpeed <= 0)
        SetAlpha(alpha);
    else
        StartRoutine(_fadeRoutine, FadeTo(alpha));
}

Routine HideCanvasGroupOnPause::FadeTo(float alpha) {
    for (;; co_await NextFrame()) {
        const Ref<CanvasGroup> first = FirstTarget();
        const float now = first ? first->Alpha : 0;
        if (Approximately(now, alpha)) break;
        SetAlpha(MoveTowards(now, alpha, fadeSpeed * Time::UnscaledDelta()));
    }
    SetAlpha(alpha);
}

Ref<CanvasGroup> HideCanvasGroupOnPause::FirstTarget() const {
    const auto found = std::ranges::find_if(targets, [](const Ref<CanvasGroup>& target) { return bool(target); });
    return found == targets.end() ? nullptr : *found;
}

void HideCanvasGroupOnPause::SetAlpha(float alpha) {
    for (const Ref<CanvasGroup>& target : targets) {
        if (!target) continue;
        target->Alpha = alpha;
        // Clicks are taken as long as anything is seen: a group that fades out stays usable until
        // its alpha is 0.
        if (blockInteractionWhenHidden) target->Interactable = target->BlocksPointers = alpha > 0;
    }
}

}  // namespace game
