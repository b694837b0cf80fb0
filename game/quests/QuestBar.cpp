#include "game/quests/QuestBar.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hud/GameplayHUD.h"

#include <cstdio>

namespace game {

static constexpr Color Alarm{1, 0.3f, 0.2f};

void QuestBar::Create(const PrefabSelector& preset) {
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud || !hud->QuestTopBar || SelectorUtil::isNull(preset)) return;
    _bar = SelectorSpawner::SpawnChildSelector(hud->QuestTopBar, preset);
    if (!_bar || _bar->Children().size() < 3) return;
    _time = _bar->Children()[0]->Get<Text>();
    _number = _bar->Children()[1]->Get<Text>();
    _fill = _bar->Children()[2]->FirstInChildren<Image>();
}

void QuestBar::Destroy() {
    if (_bar) engine::Destroy(_bar);
    _bar = nullptr;
}

void QuestBar::ShowTime(float seconds, float total) {
    const int whole = int(std::ceil(seconds));
    const bool isUrgent = seconds < Urgent && total > Urgent;
    if (_time) {
        char text[16];
        std::snprintf(text, sizeof text, "%02d:%02d", whole / 60, whole % 60);
        _time->Set(text);
        _time->Color = isUrgent && whole % 2 ? Alarm : White;
    }
    if (_fill) _fill->FillAmount = total > 0 ? Clamp01(seconds / total) : 0;
    if (isUrgent && std::exchange(_ticked, whole) != whole) AudioPlayer::PlayAudio("Interface", "Blink", 0, 0.6f);
}

void QuestBar::ShowDistance(float metres, float whole, float alarm) {
    if (_time) _time->Set(Concat(RoundToInt(metres), " m"));
    if (_time) _time->Color = metres < alarm ? Alarm : White;
    if (_fill) _fill->FillAmount = whole > 0 ? Clamp01(metres / whole) : 0;
}

void QuestBar::ShowNumber(std::string_view number) {
    if (_number) _number->Set(number);
}

}  // namespace game
