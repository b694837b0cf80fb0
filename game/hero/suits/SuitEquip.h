#pragma once
#include "game/hero/suits/SuitTemplate.h"

namespace engine {
class Animator;
}

namespace game {

class SuitData;
class Vyrn_Animator;

/// Dresses a body in one of the hero's suits.
class SuitEquip : public Component {
public:
    Ref<Animator> AnimatedBody;
    Ref<game::Vyrn_Animator> VyrnAnimator;
    bool EquipSavedSuitOnStart = true;
    std::shared_ptr<SuitData> EquippedSuit;

    static int EquippedIndex() { return -1; }  ///< Of the suit that the player has chosen; −1: there are none.

    void Equip(const std::shared_ptr<SuitData>& suit) {}  ///< Does not change his choice.
    void EquipSaved() {}
    void EquipByIndex(int index) {}  ///< Does.
    void Clear() {}
    Ref<SkinnedMeshRenderer> EquippedFace() const { return nullptr; }
    Ref<Cape> EquippedCape() const { return nullptr; }
};

}  // namespace game
