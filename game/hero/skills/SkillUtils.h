#pragma once
#include "engine/core/Event.h"
#include "game/hero/skills/SkillData.h"

#include <span>
#include <string_view>

namespace game {

/// Finds skills by their ids. For an unknown one the answers are 0 and no.
class SkillUtils {
public:
    static inline Event<SkillData*> OnSkillChanged;  ///< Another level, already stored.

    static std::span<const std::shared_ptr<SkillGroupData>> AllGroups();
    static std::shared_ptr<SkillData> Get(std::string_view id);

    static int GetLevel(std::string_view id);
    static int GetMaxLevel(std::string_view id);
    static bool TryGetLevels(std::string_view id, int& current, int& max);
    static float GetNormalized(std::string_view id);
    static bool IsUnlocked(std::string_view id) { return GetLevel(id) > 0; }
    static bool IsMaxed(std::string_view id);
    /// `from` without the skill, `to` at its highest level, evenly between.
    static float Evaluate(std::string_view id, float from, float to);

    static bool Purchase(std::string_view id);
    static void Unlock(std::string_view id);

    static void ResetAll();
    static void InvalidateCache();  ///< Needed after the groups changed.
    static void ResetOnPlay();      ///< As after the start: nobody listens, nothing is read.
};

}  // namespace game
