/*
 * Shows a time, a distance or a lead on a bar that Create spawns under the HUD, and does nothing
 * while there is no bar. The number last written is kept in _shown, so the text changes only with
 * the number; ShowStage forgets it, because the same number may come back in another unit.
 */
#include "game/quests/QuestBar.h"

#include "engine/core/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hud/GameplayHUD.h"

#include <cmath>

namespace game {

static constexpr Color Alarm{1, 0.3f, 0.2f};

void QuestBar::Create(const PrefabSelector& preset) {
    Destroy();
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud || !hud->QuestTopBar || SelectorUtil::isNull(preset)) return;
    const Ref<SceneObject> bar = SelectorSpawner::SpawnChildSelector(hud->QuestTopBar, preset);
    if (bar) _parts = bar->Get<QuestBarParts>();
    ShowStage(0);
}

void QuestBar::Destroy() {
    if (_parts) engine::Destroy(_parts->Object());
    _parts = nullptr;
    _shown = -1;
}

std::string QuestBar::MinutesAndSeconds(int seconds) {
    const int rest = seconds % 60;
    // 125 gives 2 and a rest of 5, so "2:05". The value mustn't be negative: a rest below zero
    // would get the extra 0 as well.
    return Concat(seconds / 60, rest < 10 ? ":0" : ":", rest);
}

void QuestBar::ShowTime(float seconds, float total, Seconds counted) {
    constexpr float Grows = 0.16f, Calms = 5;
    if (!_parts) return;
    // With 9.2 seconds left, Begun shows 10 and Full shows 9. Begun therefore reaches 0 only when
    // the time is up.
    const int whole = int(counted == Seconds::Full ? seconds : std::ceil(seconds));
    const bool isLast = seconds < Last && total > Last && seconds > 0;
    // Must come before ShowStatus, which stores the new number: the difference makes it tick once
    // a second. The beat enlarges the text to 1.16 and is calm again after 0.2 seconds.
    if (isLast && whole != _shown) {
        _beat = 1;
        AudioPlayer::PlayAudio("menu", "tick", 0);
    }
    // Red on odd seconds and white on even ones, so below 20 it blinks.
    ShowStatus(whole, seconds < Urgent && total > Urgent && whole % 2, MinutesAndSeconds);
    _beat = MoveTowards(_beat, 0, Calms * Time::Delta());
    if (_parts->Status) _parts->Status->Object()->SetLocalScale(1 + Grows * _beat);
    if (_parts->Fill) _parts->Fill->FillAmount = total > 0 ? Clamp01(seconds / total) : 0;
}

void QuestBar::ShowDistance(float metres, float whole, float alarm) {
    if (!_parts) return;
    ShowStatus(int(std::nearbyint(metres)), metres < alarm, Metres);
    // A beat of ShowTime may have left the text enlarged.
    if (_parts->Status) _parts->Status->Object()->SetLocalScale(1);
    if (_parts->Fill) _parts->Fill->FillAmount = whole > 0 ? Clamp01(metres / whole) : 0;
}

void QuestBar::ShowLead(float metres, float tooFar, float beats) {
    if (!_parts || !_parts->Status) return;
    const bool isTooFar = metres > tooFar;
    if (_parts->Fill) _parts->Fill->FillAmount = tooFar > 0 ? Clamp01(1 - metres / tooFar) : 0;
    ShowStatus(int(std::nearbyint(metres)), false, Metres);
    _beat = isTooFar ? _beat + beats * Time::Delta() : 0;
    // Comes after ShowStatus, which has just made the text white. The sine, brought into 0 to 1,
    // swings between white and red, starting near the middle since _beat is 0 until he is too far.
    if (isTooFar) _parts->Status->Color = Lerp(White, Alarm, (std::sin(_beat) + 1) / 2);
}

void QuestBar::ShowStatus(int value, bool isAlarming, std::string (*write)(int)) {
    if (!_parts->Status) return;
    _parts->Status->Color = isAlarming ? Alarm : White;
    if (std::exchange(_shown, value) != value) _parts->Status->Set(write(value));
}

void QuestBar::ShowDone(int number) {
    if (_parts && _parts->Done) _parts->Done->Set(Concat(number));
}
void QuestBar::ShowAll(int number) {
    if (_parts && _parts->OfAll) _parts->OfAll->Set(Concat("/", number));
}
void QuestBar::ShowLost(int number) {
    if (_parts && _parts->Lost) _parts->Lost->Set(Concat(number));
    if (_parts && _parts->LostSign) _parts->LostSign->SetActive(number > 0);
}
void QuestBar::ShowStage(size_t stage) {
    if (!_parts) return;
    _shown = -1;  // a time may become a distance
    // A stage beyond the last one hides them all.
    for (size_t i = 0; i < _parts->Stages.size(); ++i) _parts->Stages[i]->SetActive(i == stage);
}

}  // namespace game
