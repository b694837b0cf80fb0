#pragma once
#include "game/foundation/tables/GameConstants.h"
#include "game/language/Sentence.h"

#include <vector>

namespace engine {
class VideoClip;
struct Sprite;
}  // namespace engine

namespace game {

/// Something that the hero learns and gets better at, level by level, for credits. The player's level is kept in the
/// preferences.
class SkillData : public DataAsset {
public:
    /// What a level brings and costs.
    struct LevelStep {
        std::shared_ptr<Sentence> Description;
        std::string Tail;  ///< Shown behind the description, the same in all languages.
        int Cost = 0;      ///< Credits.
    };

    std::string unique_id;
    std::shared_ptr<Sentence> Title;
    std::shared_ptr<const Sprite> Icon;
    std::shared_ptr<VideoClip> PreviewVideo;
    std::vector<LevelStep> Levels;  ///< The first one unlocks the skill.

    std::string SaveKey() const { return GameConstants::SKILL_PREFIX + unique_id; }
    int LevelCount() const { return int(Levels.size()); }
    int CurrentLevel() const;  ///< 0: not unlocked.
    bool isUnlocked() const { return CurrentLevel() > 0; }
    bool IsMaxed() const { return !Levels.empty() && CurrentLevel() >= LevelCount(); }
    int NextLevel() const { return std::min(CurrentLevel() + 1, LevelCount()); }
    int PreviewLevel() const { return NextLevel(); }
    float Normalized() const { return Levels.empty() ? 0 : float(CurrentLevel()) / float(LevelCount()); }

    int NextCost() const;  ///< 0 when there is no next level.
    bool CanPurchase() const { return !Levels.empty() && !IsMaxed(); }
    bool CanAfford() const;
    LevelStep GetStep(int level) const;  ///< The nearest one there is.
    LevelStep PreviewStep() const { return GetStep(PreviewLevel()); }

    bool Purchase();  ///< The next level. False: there is none, or too few credits.
    void SetLevel(int level);
    void Unlock();
    void ResetProgress() { SetLevel(0); }
    void ClearRuntimeCache() { _level = -1; }  ///< Needed after the preferences were changed from outside.

private:
    mutable int _level = -1;  // −1: to be read
};

class SkillGroupData : public DataAsset {
public:
    std::shared_ptr<Sentence> GroupTitle;
    std::vector<std::shared_ptr<SkillData>> Skills;

    int Count() const { return int(Skills.size()); }
    std::shared_ptr<SkillData> operator[](int index) const {
        return index >= 0 && index < Count() ? Skills[size_t(index)] : nullptr;
    }
};

}  // namespace game
