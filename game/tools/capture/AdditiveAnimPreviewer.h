#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// Turns bones a little farther than their clip does, to see whether a correction is right.
class AdditiveAnimPreviewer : public Component {
public:
    Ref<Transform> _hips;
    bool _autoFill = true;  ///< Takes the hips and all below them when it starts, unturned.
    std::vector<Ref<Transform>> _bones;
    std::vector<Vec3> _additive_rot;  ///< Degrees for each bone.

private:
    void OnStarted() override;
    void OnLateFrame() override;
    void Fill(SceneObject& bone);
};

}  // namespace game
