/*
 * Fades a panel by the alpha of its canvas group and, if wanted, by its scale. FadeIn and FadeOut
 * set whether it takes input, then share Fade, which replaces a running fade and either starts
 * RunFade or, on an inactive panel, jumps to the end. The callback of a fade that is replaced or
 * stopped by disabling isn't called.
 */
#include "game/menus/widgets/UIFader.h"

#include "engine/core/Maths.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace game {

/// Also a panel that was never active can be asked to come or go.
void UIFader::Prepare() {
    if (_group) return;
    _group = Object()->GetOrAdd<CanvasGroup>();
    if (!ScaleTarget) ScaleTarget = Object();
}

void UIFader::OnEnabled() {
    if (FadeInOnEnable) FadeIn();
}

void UIFader::OnDisabled() {
    _fade.Stop();
    _isFadingOut = false;
}

void UIFader::FadeIn() {
    Prepare();
    _isFadingOut = false;
    _group->Interactable = _group->BlocksPointers = true;
    Fade(0, 1, nullptr);
}

void UIFader::FadeOut(Delegate<void()> onDone) {
    if (_isFadingOut) return;
    Prepare();
    _isFadingOut = true;
    _group->Interactable = _group->BlocksPointers = false;
    // It starts from the present alpha, so a panel caught at 0.4 doesn't jump to full first and,
    // with a Duration of 0.25, is gone after 0.1 seconds.
    Fade(_group->Alpha, 0, std::move(onDone));
}

void UIFader::FadeOutAndDestroy() { FadeOut({this, &UIFader::DestroyPanel}); }
void UIFader::FadeOutAndDisable() { FadeOut({this, &UIFader::DisablePanel}); }
void UIFader::DestroyPanel() { Destroy(Object()); }
void UIFader::DisablePanel() { Object()->SetActive(false); }

void UIFader::Fade(float from, float to, Delegate<void()> onDone) {
    _fade.Stop();
    if (IsActiveAndEnabled()) {
        StartRoutine(_fade, RunFade(from, to, std::move(onDone)));
        return;
    }
    Apply(to);
    if (onDone) onDone();
}

Routine UIFader::RunFade(float from, float to, Delegate<void()> onDone) {
    const float duration = Duration * std::fabs(to - from);
    for (float elapsed = 0; elapsed < duration; elapsed += Time::UnscaledDelta()) {
        Apply(SmoothStep(from, to, elapsed / duration));
        co_await NextFrame();
    }
    Apply(to);
    // onDone may disable the object, and OnDisabled stops whatever _fade holds. Emptied first, it
    // no longer names this routine, which is still running.
    _fade = {};
    if (onDone) onDone();
}

void UIFader::Apply(float share) {
    _group->Alpha = share;
    if (UseScale && ScaleTarget) ScaleTarget->SetLocalScale(LerpUnclamped(StartScale, 1, share));
}

}  // namespace game
