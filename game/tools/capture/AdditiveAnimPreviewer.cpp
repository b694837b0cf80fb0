/*
 * Can list the hips and the bones below them, parents first, and late in every frame adds each
 * bone's extra angles to its local ones.
 */
#include "game/tools/capture/AdditiveAnimPreviewer.h"

#include <algorithm>

namespace game {

void AdditiveAnimPreviewer::OnStarted() {
    if (!_autoFill) return;
    _bones.clear();
    if (_hips) Fill(*_hips);
    _additive_rot.assign(_bones.size(), Vec3(0));
}

void AdditiveAnimPreviewer::Fill(SceneObject& bone) {
    _bones.push_back(&bone);
    for (SceneObject* child : bone.Children()) Fill(*child);
}

void AdditiveAnimPreviewer::OnLateFrame() {
    // The shorter list sets the end, as both can be filled by hand.
    for (size_t i = 0; i < std::min(_bones.size(), _additive_rot.size()); ++i)
        if (_bones[i] && _additive_rot[i] != Vec3(0))
            _bones[i]->SetLocalEulerAngles(_bones[i]->LocalEulerAngles() + _additive_rot[i]);
}

}  // namespace game
