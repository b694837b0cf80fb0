#pragma once
#include "engine/core/Fresh.h"
#include "game/hero/suits/SuitTemplate.h"

#include <map>
#include <span>
#include <string>

namespace engine {
class Animator;
}

namespace game {

class MouthSync;
class SuitData;
class Vyrn_Animator;

/// Dresses a body in one of the hero's suits: puts the suit's meshes and cape on the body's own bones, which it finds
/// by their names.
class SuitEquip : public Component {
public:
    // Found when it is created, where content names none.
    Ref<Animator> AnimatedBody;
    Ref<game::Vyrn_Animator> VyrnAnimator;
    Ref<game::MouthSync> MouthSync;
    Ref<Transform> PartsRoot;  ///< Below it lies what he wears.

    Ref<SkinnedMeshRenderer> DefaultBody;  ///< Suits take its shadows and its layer.
    bool HideDefaultBody = true;           ///< For good, with the first suit.
    bool EquipSavedSuitOnStart = true;
    bool DefaultAngerFace = false;
    std::shared_ptr<SuitData> EquippedSuit;

    static std::shared_ptr<SuitData> SavedSuit();
    static std::span<const std::shared_ptr<SuitData>> AllSuits();
    static int EquippedIndex();  ///< Of the suit that the player has chosen; −1: there are none.

    void Equip(const std::shared_ptr<SuitData>& suit);  ///< Does not change his choice.
    void EquipSaved();
    void EquipByIndex(int index);  ///< Does, if he has that suit.
    void Clear();
    Ref<SkinnedMeshRenderer> EquippedFace() const { return _face; }
    Ref<Cape> EquippedCape() const { return _cape; }

private:
    void OnCreated() override;
    void OnStarted() override;

    void BuildBoneMap();
    void MapBones(const Ref<Transform>& bone);
    Ref<Transform> FindBone(const std::string& name) const;
    Ref<Transform> StagingRoot();

    Ref<SkinnedMeshRenderer> AttachSuitPart(const SuitTemplate& suit, const Ref<SkinnedMeshRenderer>& part);
    void AttachCape(SuitTemplate& suit);
    void RemapBones(SkinnedMeshRenderer& mesh) const;
    void CopyRendererSettings(SkinnedMeshRenderer& mesh) const;
    void ApplyMouthSync(const SuitTemplate& suit);
    void ApplyAngerFace(const SuitTemplate& suit);

    Ref<SkinnedMeshRenderer> _face;
    Ref<Cape> _cape;
    Fresh<std::vector<Ref<SceneObject>>> _worn;
    Fresh<std::map<std::string, Ref<Transform>>> _bones;
    std::vector<Ref<SkinnedMeshRenderer>> _defaultBody;
    Ref<Transform> _staging;  // switched off: what is made here never runs before it is dressed
};

}  // namespace game
