#pragma once
#include "engine/core/Maths.h"
#include "game/language/Sentence.h"

#include <vector>

namespace engine {
class Material;
class VideoClip;
struct Sprite;
}  // namespace engine

namespace game {

class ILaserInstance;
class SkillData;

/// One kind of beam or breath that the hero can choose.
class VyrnProjectile : public DataAsset {
public:
    std::shared_ptr<Sentence> Name, Description;
    std::shared_ptr<VideoClip> Preview;
    std::shared_ptr<const Sprite> Icon;
    Ref<ILaserInstance> ProjectilePrefab;
    Pose Offset;          ///< Where it sits on his head.
    std::string SkillID;  ///< Unlocks it and makes it cheaper; empty: he has it from the start.
    bool UnlockByDefault = false;
    std::vector<float> EnergyConsumption;  ///< At each level of the skill, the first one first.
    std::shared_ptr<const Sprite> ButtonIcon;
    std::shared_ptr<Material> ButtonMaterial;

    bool isUnlocked() const;
    float Consumption();  ///< At the skill's level of now.

    /// Gives the player the skills of all that come unlocked.
    static void UnlockDefaults();

private:
    void OnSkillChanged(SkillData* skill);

    float _consumption = 0;
    bool _isConsumptionValid = false;
};

}  // namespace game
