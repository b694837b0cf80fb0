#pragma once
#include "engine/core/Name.h"
#include "game/language/Sentence.h"

namespace engine {
class VideoClip;
struct Sprite;
}  // namespace engine

namespace game {

class CameraAnimationData;
class HumanoidBoneAnchorPreset;
class ShakeTransformEventData;

/// What comes off.
enum class InteractionGore { Head, Spine };

/// Something that the hero can do with a person whom he has lifted, kindly or cruelly.
class VyrnInteractionData : public DataAsset {
public:
    std::string AnimationName;  ///< Of both.
    engine::Name AnimationHash() const { return std::string_view(AnimationName); }
    std::shared_ptr<CameraAnimationData> CameraAnimation;
    std::shared_ptr<HumanoidBoneAnchorPreset> BoneAnchorPreset;  ///< How the two hold each other.
    bool GroundCrack = false;

    bool UseGore = false;
    InteractionGore GoreType = InteractionGore::Head;
    float GoreTime = 0;  ///< Seconds from the beginning, like `LaserTime`.
    std::shared_ptr<ShakeTransformEventData> GoreShake;
    bool UseLaser = false;
    float LaserTime = 0;

    std::shared_ptr<Sentence> Name, Description;
    std::shared_ptr<VideoClip> Preview;
    std::shared_ptr<const Sprite> Icon;
    std::string SkillID;  ///< Unlocks it; empty: he has it from the start.
    bool UnlockByDefault = false;

    bool isUnlocked() const;
};

}  // namespace game
