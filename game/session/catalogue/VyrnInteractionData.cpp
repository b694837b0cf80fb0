/*
 * Decides whether an interaction is available: by default, without a skill, or through its skill.
 */
#include "game/session/catalogue/VyrnInteractionData.h"

#include "game/hero/skills/SkillUtils.h"

namespace game {

bool VyrnInteractionData::isUnlocked() const {
    return UnlockByDefault || SkillID.empty() || SkillUtils::IsUnlocked(SkillID);
}

}  // namespace game
