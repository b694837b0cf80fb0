/*
 * Dresses the body by taking a throwaway copy of the suit's template apart. Equip makes the copy
 * below a switched-off object, moves its face, parts and cape over to the hero, points their bones
 * at the body's bones of the same names, hands the copy to the animator and then destroys what is
 * left of it. The map of bones must be filled before parts are moved. The list of worn objects is
 * what Clear takes off before the next suit.
 */
#include "game/hero/suits/SuitEquip.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/suits/SuitData.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

std::shared_ptr<SuitData> SuitEquip::SavedSuit() { return VyrnResource::SavedSuit(); }

std::span<const std::shared_ptr<SuitData>> SuitEquip::AllSuits() {
    const Ref<VyrnResource> resource = VyrnResource::Data();
    if (!resource) return {};
    return resource->AllSuits;
}

int SuitEquip::EquippedIndex() {
    const int count = int(AllSuits().size());
    // The saved number may be out of range for the list: with 5 suits, 7 becomes 4 and −1 becomes
    // 0.
    return count > 0 ? std::clamp(ProgressStore::SelectedSuit(), 0, count - 1) : -1;
}

void SuitEquip::OnCreated() {
    if (!AnimatedBody) AnimatedBody = Object()->FirstInChildren<Animator>(true);
    if (AnimatedBody) {
        if (!VyrnAnimator) VyrnAnimator = AnimatedBody->Object()->Get<game::Vyrn_Animator>();
        if (!MouthSync) MouthSync = AnimatedBody->Object()->Get<game::MouthSync>();
        // Gathered before the first suit is put on, so hiding these meshes in Equip does not hide
        // the suit's own.
        _defaultBody = AnimatedBody->Object()->InChildren<SkinnedMeshRenderer>();
    }
    if (!PartsRoot) PartsRoot = Object();
    BuildBoneMap();
}

void SuitEquip::OnStarted() {
    if (EquipSavedSuitOnStart) EquipSaved();
}

// ---- choosing ----

void SuitEquip::EquipSaved() {
    if (ProgressStore::HasSelectedSuit() && !AllSuits().empty()) Equip(SavedSuit());
    // Equip refuses a missing suit or template before it clears anything, so a suit worn earlier
    // also ends the search here. Otherwise the first suit becomes the saved choice.
    if (EquippedSuit) return;
    if (AllSuits().empty()) {
        Log::Error("there is no suit for ", *this);
        return;
    }
    ProgressStore::SetSelectedSuit(0);
    Equip(AllSuits().front());
}

void SuitEquip::EquipByIndex(int index) {
    if (index < 0 || index >= int(AllSuits().size())) {
        Log::Error("there is no suit ", index, " for ", *this);
        return;
    }
    const std::shared_ptr<SuitData>& suit = AllSuits()[size_t(index)];
    // A suit that he lacks changes neither the saved choice nor what he wears.
    if (!suit || !suit->isUnlocked()) {
        Log::Warning("the player does not have the suit ", suit ? suit->DataAsset::Name : "that is missing");
        return;
    }
    ProgressStore::SetSelectedSuit(index);
    Equip(suit);
}

// ---- dressing ----

void SuitEquip::Equip(const std::shared_ptr<SuitData>& suit) {
    if (!suit || !suit->Template) {
        Log::Error(suit ? suit->DataAsset::Name : "no suit", " has no template for ", *this);
        return;
    }
    // Does nothing once the map is filled; it is a second chance for a body that was given after
    // OnCreated.
    BuildBoneMap();
    const std::shared_ptr<SuitData> chosen = suit;  // the caller may have named the one that goes now
    Clear();
    EquippedSuit = chosen;
    const Ref<SuitTemplate> copy = Instantiate(chosen->Template, StagingRoot());

    _face = copy->Face = AttachSuitPart(*copy, copy->Face);
    if (!_face) Log::Error("the suit ", chosen->DataAsset::Name, " has no face");
    // The face has left the copy by now, so content that lists it among Parts too gets an error
    // from AttachSuitPart.
    for (const Ref<SkinnedMeshRenderer>& part : copy->Parts) AttachSuitPart(*copy, part);
    AttachCape(*copy);
    if (HideDefaultBody)
        for (const Ref<SkinnedMeshRenderer>& mesh : _defaultBody)
            if (mesh) mesh->Object()->SetActive(false);

    if (VyrnAnimator) VyrnAnimator->ApplySuit(copy);
    ApplyMouthSync(*copy);
    ApplyAngerFace(*copy);
    // Comes last, because the calls above still read the copy. The face, parts and cape survive,
    // since they now hang elsewhere.
    Destroy(copy->Object());
}

void SuitEquip::Clear() {
    for (const Ref<SceneObject>& worn : *_worn)
        if (worn) Destroy(worn);
    _worn->clear();
    _face = nullptr;
    _cape = nullptr;
    EquippedSuit = nullptr;
}

Ref<SkinnedMeshRenderer> SuitEquip::AttachSuitPart(const SuitTemplate& suit, const Ref<SkinnedMeshRenderer>& part) {
    if (!part) return {};
    // Whatever passes here is moved and later destroyed by Clear, so it must belong to this copy.
    if (!part->Object()->IsBelow(*suit.Object())) {
        Log::Error(*part, " is no part of the suit ", *suit.Object());
        return {};
    }
    RemapBones(*part);
    part->SkinUnseen = true;
    CopyRendererSettings(*part);
    part->Object()->SetParent(PartsRoot, false);
    _worn->push_back(part->Object());
    return part;
}

void SuitEquip::AttachCape(SuitTemplate& suit) {
    if (!suit.Cape) return;
    if (!suit.Cape->Object()->IsBelow(*suit.Object())) {
        Log::Error("the cape of ", *suit.Object(), " lies outside of its template");
        // Equip still hands this copy on, and its HasCape must not promise a cape that was not
        // attached.
        suit.Cape = nullptr;
        return;
    }
    for (const Ref<SkinnedMeshRenderer>& mesh : suit.Cape->Object()->InChildren<SkinnedMeshRenderer>(true)) {
        RemapBones(*mesh);
        CopyRendererSettings(*mesh);
    }
    suit.Cape->ReplaceBones([this](const std::string& name) { return FindBone(name); });
    Ref<Transform> parent = PartsRoot;
    if (suit.AttachCapeToBone) {
        parent = AnimatedBody ? AnimatedBody->Bone(suit.CapeBone) : nullptr;
        if (!parent) {
            Log::Error(*this, " has no ", NameOf(suit.CapeBone), " to hang a cape on");
            parent = PartsRoot;
        }
    }
    _cape = suit.Cape;
    _cape->Object()->SetParent(parent, false);
    _cape->Object()->SetActive(true);
    _worn->push_back(_cape->Object());
}

void SuitEquip::ApplyMouthSync(const SuitTemplate& suit) {
    if (!MouthSync || !_face) return;
    MouthSync->ResetMouthSync();
    MouthSync->mouthBlendshapeMesh = _face;
    // One shape is enough: with only VisemeO set to 2 the indices become −1, −1, −1, 2, −1. With
    // none set, those from before stay.
    if (suit.HasVisemes()) MouthSync->visemeIndices = suit.GetVisemeIndices();
}

void SuitEquip::ApplyAngerFace(const SuitTemplate& suit) {
    if (DefaultAngerFace && _face) _face->SetBlendWeight(suit.AngerFaceKey, 100);
}

Ref<Transform> SuitEquip::StagingRoot() {
    if (!_staging) {
        _staging = NewObject("staging", Object());
        _staging->CopiedWithParent = false;
        _staging->SetActive(false);
    }
    return _staging;
}

// ---- bones ----

void SuitEquip::BuildBoneMap() {
    if (!_bones->empty()) return;
    if (!AnimatedBody) {
        Log::Error(*this, " has no body to dress");
        return;
    }
    MapBones(AnimatedBody->Object());
}

/// Of two with one name the first counts. What lies among the worn parts is no bone.
void SuitEquip::MapBones(const Ref<Transform>& bone) {
    // When the body itself is PartsRoot it must be walked all the same, or the map would stay
    // empty.
    if (bone == PartsRoot && PartsRoot != Ref<Transform>(AnimatedBody->Object())) return;
    _bones->try_emplace(bone->Name, bone);
    for (SceneObject* child : bone->Children()) MapBones(child);
}

Ref<Transform> SuitEquip::FindBone(const std::string& name) const {
    const auto found = _bones->find(name);
    return found == _bones->end() ? Ref<Transform>() : found->second;
}

void SuitEquip::RemapBones(SkinnedMeshRenderer& mesh) const {
    // A bone whose name the body lacks keeps pointing where it did, and an empty entry stays
    // empty.
    for (Ref<Transform>& bone : mesh.Bones)
        if (const Ref<Transform> own = bone ? FindBone(bone->Name) : nullptr) bone = own;
}

void SuitEquip::CopyRendererSettings(SkinnedMeshRenderer& mesh) const {
    if (!DefaultBody) return;
    mesh.CastShadows = DefaultBody->CastShadows;
    mesh.ReceiveShadows = DefaultBody->ReceiveShadows;
    mesh.Object()->SetLayer(DefaultBody->Object()->Layer());
}

}  // namespace game
