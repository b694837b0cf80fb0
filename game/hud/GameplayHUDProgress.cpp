// How far the chapter has come: a bar that slides in, climbs, and goes. Messages wait for it, and it waits for them.
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/story/MainQuestProgress.h"

namespace game {

namespace {

// Real seconds, and percent a second.
constexpr float SlideTime = 1, RestBefore = 1, RestBeforeFull = 0.75f, HoldTime = 2.5f, ClimbSpeed = 15;
constexpr float Full = 100;

enum Sound { Climbs, Arrived, IsFull, SlidesIn, SlidesOut };
void PlaySound(Sound sound) { AudioPlayer::PlayAudio("Interface", "ProgressBar", sound); }

}  // namespace

// ---- what chapters say ----

void GameplayHUD::ShowProgression(float percent, std::shared_ptr<const Sprite> unrevealed,
                                  std::shared_ptr<const Sprite> revealed) {
    if (!Instance()) return;
    if (unrevealed) Instance()->ProgressionIconUnrevealed = std::move(unrevealed);
    if (revealed) Instance()->ProgressionIconRevealed = std::move(revealed);
    // A running routine reads this goal in every frame. A second call therefore only moves the
    // goal, and the bar climbs on without sliding in again.
    Instance()->_wantedProgress = std::clamp(percent, 0.f, Full);
    if (!Instance()->_progressing) Instance()->StartRoutine(Instance()->_progressing, Instance()->RunProgression());
}

void GameplayHUD::ShowMainQuestProgression() {
    if (MainQuestProgress::ActiveChapter) ShowProgression(MainQuestProgress::ActiveChapter->Progress01 * Full);
}

// Sets the shown value and the goal together, which leaves nothing to climb. At 100 the full flag
// is set as well, so a later `ClimbProgress` doesn't celebrate it a second time.
void GameplayHUD::SetProgression(float percent) {
    if (!Instance()) return;
    Instance()->_progress = Instance()->_wantedProgress = std::clamp(percent, 0.f, Full);
    Instance()->_isProgressFull = Instance()->_progress >= Full;
    Instance()->ShowProgress();
}

void GameplayHUD::ForceHideProgression() {
    if (Instance()) Instance()->HideProgress();
}

bool GameplayHUD::IsProgressionBusy() { return Instance() && Instance()->_isProgressBusy; }

void GameplayHUD::WhenProgressionHidden(Delegate<void()> action) {
    if (!action) return;
    // The test is on the routine, not on `_isProgressBusy`: a bar that still waits for its turn
    // counts too. Without one, the action runs before this call returns.
    if (Instance() && Instance()->_progressing)
        Instance()->_afterProgression.push_back(std::move(action));
    else
        action();
}

// ---- the bar ----

Routine GameplayHUD::RunProgression() {
    // Until the box is done, `IsProgressionBusy` still answers false, though the routine already
    // runs.
    co_await Until([] { return !CelebrationBox::IsBusy(); });
    _isProgressBusy = true;
    if (ProgressionRect) ProgressionRect->Object()->SetActive(true);
    ShowProgress();
    PlaySound(SlidesIn);
    co_await SlideProgress(true);
    co_await RealSeconds(RestBefore);
    do {
        co_await ClimbProgress();
        // A new goal cuts the rest short, and the outer loop climbs again before the bar may
        // leave.
        for (float left = HoldTime; left > 0 && _wantedProgress == _progress; left -= Time::UnscaledDelta())
            co_await NextFrame();
    } while (_wantedProgress != _progress);
    PlaySound(SlidesOut);
    co_await SlideProgress(false);
    _progressing.Stop();  // over, for those who are told now
    HideProgress();
}

Routine GameplayHUD::ClimbProgress() {
    if (!Approximately(_progress, _wantedProgress)) {
        if (ProgressionIncreasingEffect) {
            ProgressionIncreasingEffect->Object()->SetActive(true);
            ProgressionIncreasingEffect->Play();
        }
        _progressLoop = AudioPlayer::PlayAudioLoop("Interface", "ProgressBar", Climbs);
        // Ends only on exact equality, so `MoveTowards` has to land on the goal itself. From 20 to
        // 50 percent at 15 a second takes two seconds. The goal may move meanwhile.
        while (_progress != _wantedProgress) {
            _progress = MoveTowards(_progress, _wantedProgress, ClimbSpeed * Time::UnscaledDelta());
            ShowProgress();
            co_await NextFrame();
        }
        StopClimbing();
    }
    PlaySound(Arrived);
    // What follows belongs to the first arrival at 100. A bar below that, or one whose icon is
    // already revealed, is done here.
    if (_progress < Full || _isProgressFull) co_return;
    co_await RealSeconds(RestBeforeFull);
    // Must be set before `ShowProgress`, which chooses the icon by it.
    _isProgressFull = true;
    ShowProgress();
    if (ProgressionFullEffect) ProgressionFullEffect->Play();
    PlaySound(IsFull);
}

Routine GameplayHUD::SlideProgress(bool in) {
    for (float way = 0; way < 1;) {
        // Capped at 1, so the last step lands exactly on the end. A frame of 0.25 s gives a way of
        // 0.25, which `PlaceProgress` eases to about 0.16.
        way = std::min(1.f, way + Time::UnscaledDelta() / SlideTime);
        PlaceProgress(in ? way : 1 - way);
        co_await NextFrame();
    }
}

void GameplayHUD::PlaceProgress(float way) {
    if (!ProgressionRect) return;
    // The two parts of `Progression_Y_Position` are both heights: x is where the bar hides, y
    // where it rests.
    const float y = LerpUnclamped(Progression_Y_Position.x, Progression_Y_Position.y, SmoothStep(0, 1, way));
    ProgressionRect->SetAnchoredPosition({ProgressionRect->AnchoredPosition().x, y});
}

void GameplayHUD::ShowProgress() {
    // Below 100 the full flag falls, so the unrevealed icon comes back and the next arrival at 100
    // is celebrated again.
    if (_progress < Full) _isProgressFull = false;
    if (ProgressionSlider) ProgressionSlider->SetValueSilently(_progress);
    if (ProgressionPercentText) ProgressionPercentText->Set(Concat(RoundToInt(_progress), " %"));
    const std::shared_ptr<const Sprite>& icon = _isProgressFull ? ProgressionIconRevealed : ProgressionIconUnrevealed;
    if (ProgressionIcon && icon) ProgressionIcon->Sprite = icon;
}

void GameplayHUD::StopClimbing() {
    if (ProgressionIncreasingEffect) ProgressionIncreasingEffect->Stop();
    if (_progressLoop) Destroy(_progressLoop->Object());
    _progressLoop = nullptr;
}

// Ends the bar from any state, by force or after its slide out. The routine is stopped first, so
// it can't start the loop again. `StopClimbing` is needed because a routine cut off in mid-climb
// never reaches its own call of it.
void GameplayHUD::HideProgress() {
    _progressing.Stop();
    StopClimbing();
    _isProgressBusy = false;
    PlaceProgress(0);
    if (ProgressionRect) ProgressionRect->Object()->SetActive(false);
    if (ProgressionSlider) ProgressionSlider->SetRange(0, Full);
    ShowProgress();
    // The list is emptied before the first action runs. An action may thus show a new bar or add
    // another action without changing the list that is being walked.
    for (const Delegate<void()>& action : std::exchange(_afterProgression, {})) action();
}

}  // namespace game
