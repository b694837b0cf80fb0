#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Something that a stand-in of a sequence holds. Who takes his place gets it on the same bone.
class SequenceProp : public Component {
public:
    bool DestroyOnSequenceEnd = true;
    std::string OverrideBoneName;  ///< Of the other, as "Bone_RightHand"; empty: the one that it hangs on.

    void Transfer(const Ref<Transform>& placeholderRoot, const Ref<Transform>& newRoot);
};

}  // namespace game
