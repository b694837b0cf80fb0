/*
 * Puts a boss's bar on the HUD and keeps a shared list of the bars that exist, from which the
 * current boss's name is read. Create starts by destroying the bar it had, so one object has one
 * bar at most. The other calls do nothing to a bar that is not there.
 */
#include "game/hud/BossHealthBar.h"

#include "engine/core/Routine.h"
#include "engine/ui/Image.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/online/presence/DiscordPresenceManager.h"

#include <algorithm>

namespace game {

bool BossHealthBar::Create(Ref<Component> owner) {
    Destroy();
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud || !hud->QuestTopBar || SelectorUtil::isNull(Preset)) return false;
    _bar = SelectorSpawner::SpawnChildSelector(hud->QuestTopBar, Preset);
    if (!*_bar) return false;
    _owner = owner;
    if (const Ref<LocalizedGlyvex> name = (*_bar)->FirstInChildren<LocalizedGlyvex>(true)) name->SetSentence(Name);
    constexpr size_t FillIndex = 3;
    const auto parts = (*_bar)->Children();
    // With fewer than four children there is no fill; SetFill then only shakes.
    if (parts.size() > FillIndex) _fill = parts[FillIndex]->Get<Image>();
    SetFill(1, false);
    _live.push_back({*_bar, Name});
    DiscordPresenceManager::Refresh();
    return true;
}

void BossHealthBar::Destroy() {
    if (!*_bar) return;
    // Must come while _bar still names the bar, and before Refresh, so that ActiveBossName no
    // longer gives this boss.
    std::erase_if(_live, [this](const Live& live) { return live.Bar == *_bar; });
    engine::Destroy(*_bar);
    _bar = nullptr;
    _fill = nullptr;
    _owner = nullptr;
    DiscordPresenceManager::Refresh();
}

void BossHealthBar::Show(bool isShown) {
    if (*_bar) (*_bar)->SetActive(isShown);
}

void BossHealthBar::SetFill(float share, bool shake) {
    if (*_fill) (*_fill)->FillAmount = Clamp01(share);
    if (shake) Shake();
}

void BossHealthBar::Shake() {
    if (!*_bar || !*_owner || !(*_owner)->IsActiveAndEnabled()) return;
    (*_owner)->StartRoutine(RoutineUtils::ShakeUIRoutine(*_bar, 0.4f, 5, 10, 0));
}

std::string BossHealthBar::ActiveBossName() {
    std::erase_if(_live, [](const Live& live) { return !live.Bar; });
    // From the newest back: of two bars the second one's name wins, unless it is missing or blank;
    // then the first one's is taken.
    for (size_t i = _live.size(); i-- > 0;)
        if (const auto& name = _live[i].Name;
            name && name->DefaultText.find_first_not_of(" \t\r\n") != std::string::npos)
            return name->DefaultText;
    return {};
}

void BossHealthBar::ResetLive() { _live.clear(); }

}  // namespace game
