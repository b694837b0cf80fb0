// The objective comes in from the side. What stands in its place makes way for it.
#include "engine/core/Time.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hud/GameplayHUD.h"

namespace game {

constexpr float TextSlideTime = 0.35f, TextHoldTime = 4;  // real seconds

static void PlaySlide() { AudioPlayer::PlayAudio("Interface", "Slide", 0); }

// Starts the slide from wherever the text stands, so one that is leaving turns back without a
// jump. In Hold, a new call only refills the countdown, with no slide and no sound.
void GameplayHUD::ShowQuestInstruction() {
    if (!Instance()) return;
    Instance()->_objectiveTime = TextHoldTime;
    if (Instance()->_objectiveSlide == SlideState::Hold) return;
    Instance()->_objectiveSlide = SlideState::In;
    PlaySlide();
}

void GameplayHUD::HideQuestInstruction() {
    // Leaving starts from the present place too. Unlike the end of the countdown, this makes no
    // sound.
    if (Instance() && Instance()->_objectiveSlide != SlideState::Hidden) Instance()->_objectiveSlide = SlideState::Out;
}

void GameplayHUD::ForceHideQuestInstruction() {
    if (!Instance()) return;
    Instance()->_objectiveSlide = SlideState::Hidden;
    Instance()->_objectiveTime = 0;
    Instance()->PlaceObjective(0);
}

void GameplayHUD::SlideObjective() {
    if (!QuestInstructionUI) return;
    // The share of the way to cover in this frame: at 0.07 s it is 0.07 / 0.35 = 0.2, so the slide
    // takes five such frames.
    const float step = Time::UnscaledDelta() / TextSlideTime;
    switch (_objectiveSlide) {
        case SlideState::Hidden: return;
        case SlideState::In:
            PlaceObjective(MoveTowards(_objectiveWay, 1, step));
            if (_objectiveWay < 1) return;
            _objectiveTime = TextHoldTime;
            _objectiveSlide = SlideState::Hold;
            return;
        case SlideState::Hold:
            // A card or screen that stops play also stops the countdown, so the text is still
            // there afterwards.
            if (TavroTimeManager::isInternalPaused()) return;
            _objectiveTime -= Time::UnscaledDelta();
            if (_objectiveTime > 0) return;
            _objectiveSlide = SlideState::Out;
            PlaySlide();
            return;
        case SlideState::Out:
            PlaceObjective(MoveTowards(_objectiveWay, 0, step));
            if (_objectiveWay <= 0) _objectiveSlide = SlideState::Hidden;
            return;
    }
}

void GameplayHUD::PlaceObjective(float way) {
    _objectiveWay = way;
    const float shown = SmoothStep(0, 1, way);
    if (QuestInstructionUI) {
        const float x = LerpUnclamped(QuestInstruction_X_Position.x, QuestInstruction_X_Position.y, shown);
        QuestInstructionUI->SetAnchoredPosition({x, QuestInstructionUI->AnchoredPosition().y});
    }
    // The health bar fades by the same eased share: at half way both stand at 0.5. It is set even
    // without a text, so `ForceHideQuestInstruction` always gives the bar back.
    if (HealthBarCanvas) HealthBarCanvas->Alpha = 1 - shown;
}

}  // namespace game
