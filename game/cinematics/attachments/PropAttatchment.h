#pragma once
#include "engine/animation/Animator.h"
#include "game/foundation/assets/RegistrySO.h"

namespace game {

/// Something that people hold: a phone, a bag, a rock. Says where on the body it belongs.
class PropAttatchment : public DataAsset {
public:
    /// Another place for figures in whose name `Key` occurs, in capitals or not.
    struct KeywordOffset {
        std::string Key;
        Vec3 PositionOffset{0}, RotationOffset{0};
    };

    Ref<SceneObject> PropPrefab;
    HumanBone AttachBone = HumanBone::RightHand;
    Vec3 PositionOffset{0};                     ///< Metres, in the space of the bone.
    Vec3 RotationOffset{0};                     ///< Degrees.
    std::vector<KeywordOffset> KeywordOffsets;  ///< The first that fits counts.

    /// The new thing, which belongs to the caller; none if the figure has no such bone.
    Ref<SceneObject> InstantiateAndAttach(const Ref<Animator>& animator) const;
};

using PropRegistry = RegistrySO<PropAttatchment>;

}  // namespace game
