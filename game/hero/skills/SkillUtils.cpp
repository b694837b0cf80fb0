/*
 * Looks skills up by id in an index that is built from all groups at the first question and kept
 * until InvalidateCache. Nearly everything else goes through Get and turns a missing skill into 0,
 * false or no action. The levels themselves stay in SkillData.
 */
#include "game/hero/skills/SkillUtils.h"

#include "engine/core/Log.h"
#include "game/session/catalogue/VyrnResource.h"

#include <map>
#include <optional>

namespace game {

namespace {

using Index = std::map<std::string, std::shared_ptr<SkillData>, std::less<>>;
// Empty means not built yet. An index built while there was no resource holds no skills and stays
// that way until InvalidateCache.
std::optional<Index> ById;

const Index& GetIndex() {
    if (ById) return *ById;
    ById.emplace();
    for (const auto& group : SkillUtils::AllGroups())
        for (int i = 0; group && i < group->Count(); ++i) {
            const std::shared_ptr<SkillData> skill = (*group)[i];
            if (!skill || skill->unique_id.empty()) continue;
            // The first skill with an id wins; a later one is left out of the index, and so out of
            // ResetAll too.
            if (!ById->emplace(skill->unique_id, skill).second)
                Log::Warning("two skills have the id \"", skill->unique_id, "\"; ", skill->Name, " cannot be found");
        }
    return *ById;
}

}  // namespace

std::span<const std::shared_ptr<SkillGroupData>> SkillUtils::AllGroups() {
    // The span owns nothing: it is good only as long as the resource's list stays as it is.
    const Ref<VyrnResource> resource = VyrnResource::Data();
    if (!resource) return {};
    return resource->AllSkillGroups;
}

std::shared_ptr<SkillData> SkillUtils::Get(std::string_view id) {
    const Index& index = GetIndex();
    const auto found = index.find(id);
    return found == index.end() ? nullptr : found->second;
}

int SkillUtils::GetLevel(std::string_view id) {
    const std::shared_ptr<SkillData> skill = Get(id);
    return skill ? skill->CurrentLevel() : 0;
}
int SkillUtils::GetMaxLevel(std::string_view id) {
    const std::shared_ptr<SkillData> skill = Get(id);
    return skill ? skill->LevelCount() : 0;
}
bool SkillUtils::TryGetLevels(std::string_view id, int& current, int& max) {
    current = GetLevel(id);
    max = GetMaxLevel(id);
    return Get(id) != nullptr;
}
float SkillUtils::GetNormalized(std::string_view id) {
    const std::shared_ptr<SkillData> skill = Get(id);
    return skill ? skill->Normalized() : 0;
}
bool SkillUtils::IsMaxed(std::string_view id) {
    const std::shared_ptr<SkillData> skill = Get(id);
    return skill && skill->IsMaxed();
}
float SkillUtils::Evaluate(std::string_view id, float from, float to) {
    // From 10 to 20, a skill at level 2 of 4 gives 10 + 10 * 0.5 = 15.
    return from + (to - from) * Clamp01(GetNormalized(id));
}

bool SkillUtils::Purchase(std::string_view id) {
    const std::shared_ptr<SkillData> skill = Get(id);
    return skill && skill->Purchase();
}
void SkillUtils::Unlock(std::string_view id) {
    if (const std::shared_ptr<SkillData> skill = Get(id)) skill->Unlock();
}

void SkillUtils::ResetAll() {
    // Goes through a copy, since each reset may raise OnSkillChanged, and a listener that calls
    // InvalidateCache would destroy the map under the loop.
    for (const auto& [id, skill] : Index(GetIndex())) skill->ResetProgress();
}
void SkillUtils::InvalidateCache() { ById.reset(); }
void SkillUtils::ResetOnPlay() {
    OnSkillChanged.Clear();
    InvalidateCache();
    // Walks the groups and not the index, so skills without an id or with a doubled one forget
    // their level too.
    for (const auto& group : AllGroups())
        for (int i = 0; group && i < group->Count(); ++i)
            if (const auto skill = (*group)[i]) skill->ClearRuntimeCache();
}

}  // namespace game
