/*
 * Keeps a skill's level between 0 and the number of its steps, and sells the next one. The level
 * is read from the preferences at first use and then held in `_level`; every change goes through
 * SetLevel, which stores it before it tells the listeners.
 */
#include "game/hero/skills/SkillData.h"

#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "game/hero/skills/SkillUtils.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

#include <algorithm>

namespace game {

int SkillData::CurrentLevel() const {
    if (_level < 0) _level = std::clamp(Preferences::Int(SaveKey()), 0, LevelCount());
    return std::min(_level, LevelCount());
}

// Level n lies at index n - 1, so the current level is the index of the next step: at level 2,
// Levels[2] is the third.
int SkillData::NextCost() const { return CanPurchase() ? Levels[size_t(CurrentLevel())].Cost : 0; }

bool SkillData::CanAfford() const { return NextCost() < 1 || ProgressStore::CanSpend(NextCost()); }

SkillData::LevelStep SkillData::GetStep(int level) const {
    return Levels.empty() ? LevelStep() : Levels[size_t(std::clamp(level, 1, LevelCount()) - 1)];
}

bool SkillData::Purchase() {
    if (!CanPurchase()) return false;
    // Both are taken before SetLevel, after which NextCost would speak of the step beyond.
    const int price = NextCost(), level = CurrentLevel() + 1;
    if (price >= 1 && !ProgressStore::SpendCredits(price)) return false;
    VyrnAnalytics::CreditsSpent(price, VyrnAnalytics::ItemSkill, Concat(unique_id, '_', level));
    SetLevel(level);
    return true;
}

void SkillData::SetLevel(int level) {
    level = std::clamp(level, 0, LevelCount());
    if (level == CurrentLevel()) return;
    _level = level;
    Preferences::Set(SaveKey(), level);
    Preferences::Flush();
    SkillUtils::OnSkillChanged(this);
}

void SkillData::Unlock() {
    if (!isUnlocked()) SetLevel(1);
}

}  // namespace game
