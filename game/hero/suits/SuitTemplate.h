#pragma once
#include "engine/animation/Cape.h"
#include "engine/animation/Skeleton.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <array>
#include <vector>

namespace game {

class ShapeKeyAnimatorMediator;

/// On the root of a suit's template: its meshes, its cape, and which shapes of the face do what. −1: it has no such
/// shape.
class SuitTemplate : public Component {
public:
    Ref<SkinnedMeshRenderer> Face;
    std::vector<Ref<SkinnedMeshRenderer>> Parts;
    Ref<ShapeKeyAnimatorMediator> Mediator;

    int TeethGrinKey = -1, CheekBlowKey = -1, EyeBlinkKey = -1, AngerFaceKey = -1;
    int VisemeA = -1, VisemeE = -1, VisemeI = -1, VisemeO = -1, VisemeU = -1;

    Ref<engine::Cape> Cape;
    bool AttachCapeToBone = false;  ///< Else it hangs below the hero's root for such parts.
    HumanBone CapeBone = HumanBone::Chest;

    bool HasCape() const { return bool(Cape); }
    bool HasVisemes() const {
        return std::ranges::any_of(GetVisemeIndices(), [](int index) { return index >= 0; });
    }
    std::array<int, 5> GetVisemeIndices() const { return {VisemeA, VisemeE, VisemeI, VisemeO, VisemeU}; }
};

}  // namespace game
