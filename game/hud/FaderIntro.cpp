/*
 * Takes one canvas group from black to clear and back. OnCreated fetches the group and blackens it
 * before OnStarted may begin the fade. KeepBlack, FadeOut and FadeIn each stop the routine in
 * _fadeRoutine first, so that an earlier fade-out no longer writes the alpha.
 */
#include "game/hud/FaderIntro.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"

namespace game {

constexpr float BlackForSeconds = 0.1f, FadeOutSpeed = 1.5f;

void FaderIntro::OnCreated() {
    _group = Object()->Get<CanvasGroup>();
    KeepBlack();
}

void FaderIntro::OnStarted() {
    if (AutoFade) FadeOut();
}

void FaderIntro::KeepBlack() {
    _fadeRoutine.Stop();
    SetVisibleX(*_group, true);
}

void FaderIntro::FadeOut() {
    _fadeRoutine.Stop();
    _group->Interactable = _group->BlocksPointers = true;
    StartRoutine(_fadeRoutine, ShowScene());
}

/// The scene is seen only once everything in it stands where physics puts it. A game that is paused has no steps to
/// wait for.
Routine FaderIntro::ShowScene() {
    co_await EndOfFrame();
    // The step number is taken when the lambda is made, after the end of the frame, so only a
    // later step counts.
    co_await Until([step = Time::StepNumber()] { return Time::StepNumber() != step || Time::Scale <= 0; });
    co_await RealSeconds(BlackForSeconds);
    // Starts from the present alpha, not from 1. At 1.5 a second the fade takes about 0.67 real
    // seconds.
    const float black = _group->Alpha;
    for (float way = 0; way < 1;) {
        co_await NextFrame();
        way += Time::UnscaledDelta() * FadeOutSpeed;
        _group->Alpha = Lerp(black, 0, way);
    }
    _group->Interactable = _group->BlocksPointers = false;
}

Routine FaderIntro::FadeIn(float speed) {
    _fadeRoutine.Stop();
    _group->Interactable = _group->BlocksPointers = true;
    co_await GameUtils::CanvasFaderCoroutine(_group, false, speed);
}

}  // namespace game
