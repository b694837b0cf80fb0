/*
 * Tells whether a projectile is available, caches what it consumes at the present skill level, and
 * unlocks the skills of default projectiles. A change of skill drops the cached number, and the
 * next question works it out again.
 */
#include "game/session/catalogue/VyrnProjectile.h"

#include "game/hero/skills/SkillUtils.h"
#include "game/session/catalogue/VyrnResource.h"

#include <algorithm>

namespace game {

bool VyrnProjectile::isUnlocked() const {
    return UnlockByDefault || SkillID.empty() || SkillUtils::IsUnlocked(SkillID);
}

float VyrnProjectile::Consumption() {
    if (_isConsumptionValid) return _consumption;
    SkillUtils::OnSkillChanged.Add(this, &VyrnProjectile::OnSkillChanged);
    const int level = SkillID.empty() ? 1 : SkillUtils::GetLevel(SkillID), last = int(EnergyConsumption.size()) - 1;
    // Level 1 reads entry 0. With 3 entries, level 5 gives clamp(4, 0, 2) = 2, the last one;
    // without entries the consumption is 0.
    _consumption = last < 0 ? 0 : EnergyConsumption[size_t(std::clamp(level - 1, 0, last))];
    _isConsumptionValid = true;
    return _consumption;
}

void VyrnProjectile::OnSkillChanged(SkillData* skill) {
    // A null skill counts as a change of all skills.
    if (!skill || skill->unique_id == SkillID) _isConsumptionValid = false;
}

void VyrnProjectile::UnlockDefaults() {
    const Ref<VyrnResource> resource = VyrnResource::Data();
    if (!resource) return;
    for (const auto& projectile : resource->Projectiles)
        if (projectile && projectile->UnlockByDefault) SkillUtils::Unlock(projectile->SkillID);
}

}  // namespace game
