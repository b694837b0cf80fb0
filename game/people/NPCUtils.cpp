/*
 * Turns people into limp bodies, tears those apart and reads facts out of figures' names. A
 * person's end runs through CreateRagdoll, which copies pose, skin and property block to a new
 * body and then removes the person; the head and spine variants pass one part of that body on to
 * RagdollLetLose. There the hips are pushed and the part is torn off by its name, or the whole
 * body bursts when the part is the hips. Whatever is needed from the person must be read before
 * UnRegisterDestroy. The bag of parts, the last attitude and the parent object are static, shared
 * by all callers.
 */
#include "game/people/NPCUtils.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/CleanupManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCRagdoll.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>

namespace game {

namespace {

constexpr float TornRadius = 2, TornForce = 200;  // metres, newtons
/// Parts of the names of bones.
constexpr std::string_view HipsWord = "Hips", HeadWord = "Head", ArmWord = "Arm", LegWord = "Leg", SpineWord = "Chest",
                           ClimbingWord = "Lower", AnchorWord = "Upper";

// Finds the word anywhere in the text, with A to Z taken as small letters. An empty word counts as
// not found, because its match is empty too.
bool Has(std::string_view text, std::string_view word) {
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; };
    return !std::ranges::search(text, word, {}, lower, lower).empty();
}

// Cuts the text at spaces and wants a piece of the same length that contains the word, which makes
// them equal but for capitals. So "man" is not found in "woman Mira", where Has would find it.
bool HasWord(std::string_view text, std::string_view word) {
    for (size_t from = 0, to = 0; from <= text.size(); from = to + 1) {
        to = std::min(text.find(' ', from), text.size());
        if (to - from == word.size() && Has(text.substr(from, to - from), word)) return true;
    }
    return false;
}

Ref<SceneObject> RagdollParent() {
    static Ref<SceneObject> parent;  // of this scene
    if (!parent) parent = NewObject("limp bodies");
    return parent;
}

// Bones that either figure lacks are left as they are. The scale goes along with the pose, so a
// leg shrunk to nothing on the person is gone on the body too.
void CopyPose(const Animator& from, const Animator& to) {
    for (int i = 0; i < BoneCount; ++i) {
        const Ref<SceneObject> source = from.Bone(HumanBone(i)), bone = to.Bone(HumanBone(i));
        if (!source || !bone) continue;
        bone->SetLocalPose(source->LocalPose());
        bone->SetLocalScale(source->LocalScale());
    }
}

/// The nearest form has all of him, in one mesh or several.
void CopySkin(const Animator& from, const Animator& to) {
    const auto worn = from.Object()->InChildren<SkinnedMeshRenderer>(true),
               bare = to.Object()->InChildren<SkinnedMeshRenderer>(true);
    // Only the first run of renderers under the same parent is copied, and no more than the body
    // has room for. With parents A, A, B, A the first two are taken and the loop stops at B.
    const SceneObject* const form = worn.empty() ? nullptr : worn.front()->Object()->Parent();
    size_t next = 0;
    for (const Ref<SkinnedMeshRenderer>& part : worn) {
        if (part->Object()->Parent() != form || next == bare.size()) break;
        bare[next]->Mesh = part->Mesh;
        bare[next++]->Materials = part->Materials;
    }
    if (next == 0) Log::Warning(from.Object()->Name, " has no skin for a limp body");
}

/// It can't move by itself any more, nor be hit.
void StripPart(const SceneObject& part) {
    for (const Ref<RigidBody>& body : part.InChildren<RigidBody>(true)) {
        if (const auto joint = body->Object()->Get<Joint>()) Destroy(joint);
        if (const auto collider = body->Object()->Get<Collider>()) Destroy(collider);
        Destroy(body);
    }
}

void TearOff(NPCRagdoll& ragdoll, SceneObject& part, bool isHead, bool isArm, bool isSpine, bool isLeg) {
    const Vec3 at = part.Position();
    GoreManager::CreateBloodSplash(at, isSpine ? 2 : 1, true);
    GoreManager::CreateGoreSplash(at);
    // The pieces that fly match the part: one hand for an arm, both for the spine, one leg for a
    // leg. A head leaves none of them.
    if (!isHead) GoreManager::CreateGore(at, ragdoll.MPB, isArm || isSpine, isSpine, false, isLeg);
    // Scaling to nothing hides the part with all that hangs on it, and
    // NPCRagdoll::GetRandomValidPart knows by it that the part is lost.
    part.SetLocalScale(0);
    StripPart(part);
}

/// Nothing is left of him but pieces.
void Burst(NPCRagdoll& ragdoll, Vec3 at) {
    constexpr float BreaksFor = 5;  // seconds
    if (ragdoll.IS_FROZEN()) {
        SelectorSpawner::SpawnSelector(GlobalAssets::FreezeBreak, {at, NoRotation}, BreaksFor);
        AudioPlayer::PlayAudio({"destruction", "glass"}, at, 1, 1, 8, 90);
    } else {
        GoreManager::CreateGore(at, ragdoll.MPB, true, true, true, true);
    }
    GoreManager::CreateBloodSplash(at, 2, true);
    // The body is destroyed here, so a caller must not use it afterwards; RagdollLetLose returns
    // at once.
    ragdoll.Vanish();
}

}  // namespace

// ---- limp bodies ----

Ref<NPCRagdoll> NPCUtils::CreateRagdoll(Ref<Animator> target, const PropertyBlock& block) {
    constexpr float Far = 200, LiesFor = 180;  // metres, seconds
    static const PrefabSelector Template{"people", "limp body"};
    if (!target) return nullptr;
    const Ref<SceneObject> model = SelectorSpawner::GetPrefab(Template.category, Template.id);
    if (!model) return nullptr;
    const Ref<SceneObject> object = Instantiate(model, target->Object()->Pose(), RagdollParent());
    object->SetLocalScale(target->Object()->WorldScale());
    const auto ragdoll = object->Get<NPCRagdoll>();
    const auto figure = object->Get<Animator>();
    // Switched off first, so that it doesn't move the bones away from the pose copied next.
    figure->SetEnabled(false);
    CopyPose(*target, *figure);
    CopySkin(*target, *figure);
    object->SetActive(true);  // its joints are made as he stands now
    ragdoll->MPB = block;
    ragdoll->UpdateMPB();
    CleanupManager::REGISTER_TARGET(ragdoll->Hips->Object(), Far, LiesFor, {ragdoll, &NPCRagdoll::Vanish});
    return ragdoll;
}

// The person goes last, since figure, block and legs are read from him, and he goes even when no
// body could be made. A caller who gets none therefore has neither person nor body, and must not
// use the pedestrian again.
Ref<NPCRagdoll> NPCUtils::CreateRagdoll(Ref<GenericPedestrian> pedestrian, bool scream) {
    pedestrian->DetatchProp();
    const Ref<NPCRagdoll> ragdoll = CreateRagdoll(pedestrian->Animator, pedestrian->MPB);
    if (ragdoll && scream) ragdoll->Scream(pedestrian->Animator->Object()->Name);
    if (ragdoll && pedestrian->HasNoLegs()) {
        GoreManager::AttatchLegsGoneMeat(ragdoll->Object()->Get<Animator>());
        // The body comes with legs of its own, so for somebody who had lost his they are hidden
        // and lose their physics.
        for (const Ref<RigidBody>& leg : {ragdoll->LeftLeg, ragdoll->RightLeg}) {
            leg->Object()->SetLocalScale(0);
            StripPart(*leg->Object());
        }
    }
    pedestrian->UnRegisterDestroy();
    return ragdoll;
}

Ref<NPCRagdoll> NPCUtils::CreateRagdollAndSquezeHead(Ref<GenericPedestrian> pedestrian) {
    // Read now, because CreateRagdoll removes the person.
    const Vec3 from = pedestrian->Object()->Position();
    const Ref<NPCRagdoll> ragdoll = CreateRagdoll(pedestrian, false);
    if (ragdoll) RagdollLetLose(ragdoll->Head, from, TornRadius, TornForce);
    return ragdoll;
}

Ref<NPCRagdoll> NPCUtils::CreateRagdollAndExplodeSpine(Ref<GenericPedestrian> pedestrian) {
    constexpr float Middle = 0.4f;
    const Vec3 from = pedestrian->Object()->Position();
    // Somebody without legs gets no limp body: two hands fly off 0.4 above his position, and
    // CreateBloodSplash removes him. None as a result is the normal outcome here.
    if (pedestrian->HasNoLegs()) {
        CreateBloodSplash(pedestrian, from + Up * Middle, true, true, false, false);
        return nullptr;
    }
    const Ref<NPCRagdoll> ragdoll = CreateRagdoll(pedestrian, false);
    if (ragdoll) RagdollLetLose(ragdoll->Spine, from, TornRadius, TornForce);
    return ragdoll;
}

void NPCUtils::CreateBloodSplash(Ref<GenericPedestrian> pedestrian, Vec3 position, bool hand_r, bool hand_l, bool leg_r,
                                 bool leg_l) {
    // Only exactly (0, 0, 0) stands for his own place, so the origin itself can't be asked for.
    if (position == Vec3(0)) position = pedestrian->Object()->Position();
    GoreManager::CreateGore(position, pedestrian->MPB, hand_r, hand_l, leg_r, leg_l);
    GoreManager::CreateBloodSplash(position, 2, true);
    pedestrian->UnRegisterDestroy();
}

// He stays in the game, unlike with the methods above. Shrinking the two upper legs hides the
// lower ones and the feet with them.
void NPCUtils::CreateLoseLegs_VFX(Ref<GenericPedestrian> pedestrian) {
    const Animator& figure = *pedestrian->Animator;
    const Vec3 hips = figure.Bone(HumanBone::Hips)->Position();
    GoreManager::CreateBloodSplash(hips, 2, true);
    GoreManager::CreateGore(hips, pedestrian->MPB, false, false, true, true);
    for (const HumanBone leg : {HumanBone::LeftUpperLeg, HumanBone::RightUpperLeg}) figure.Bone(leg)->SetLocalScale(0);
}

Ref<Transform> NPCUtils::GetHips(Ref<Transform> startingPart) {
    // The part itself is looked at first, so hips given here come straight back; otherwise the
    // nearest parent with the word in its name is taken.
    for (SceneObject* part = &*startingPart; part; part = part->Parent())
        if (Has(part->Name, HipsWord)) return part;
    Log::Warning(startingPart->Name, " hangs on no hips");
    return nullptr;
}

void NPCUtils::RagdollLetLose(Ref<RigidBody> part, Vec3 from, float radius, float force) {
    constexpr float Lift = 0.5f;
    if (!part) return;
    const Ref<NPCRagdoll> ragdoll = part->Object()->InParents<NPCRagdoll>();
    const Ref<Transform> hips = ragdoll ? GetHips(part->Object()) : nullptr;
    const Ref<RigidBody> core = hips ? hips->Get<RigidBody>() : nullptr;
    if (!core) return;

    const std::string name = part->Object()->Name;
    // Hips can't be torn off, so the whole body bursts. A frozen one does so only once the frost
    // is complete, whatever GORE says; one not frozen needs GORE. Otherwise the hips are just
    // pushed below.
    if (part == core && (ragdoll->IS_FROZEN() ? ragdoll->HasFrozenThrough() : GoreManager::GORE))
        return Burst(*ragdoll, hips->Position());
    // A lower limb hands over to the part above it, if that has a body, so that the whole limb
    // comes off. The name stays that of the part first hit: LeftLowerArm takes its parent along
    // and still counts as an arm.
    if (Has(name, ClimbingWord) || (Has(name, LegWord) && !Has(name, AnchorWord)))
        if (const SceneObject* above = part->Object()->Parent())
            if (const auto body = above->Get<RigidBody>()) part = body;
    // The push goes to the hips, not to the part, and comes before the test for GORE, so the body
    // is thrown in either case.
    core->AddExplosion(force, from, radius, Lift);
    if (!GoreManager::GORE) return;  // who wants to see no blood sees nobody torn apart

    // The first word that fits decides, in the order head, arm, leg, chest, so at most one of the
    // four is true. With none of them, as for hips that didn't burst, nothing is torn off.
    const bool isHead = Has(name, HeadWord), isArm = !isHead && Has(name, ArmWord),
               isLeg = !isHead && !isArm && Has(name, LegWord),
               isSpine = !isHead && !isArm && !isLeg && Has(name, SpineWord);
    if (isHead && ragdoll->HeadExplodeMesh) ragdoll->HeadExplodeMesh->SetActive(true);
    if (isSpine && ragdoll->SpineExplodeMesh) ragdoll->SpineExplodeMesh->SetActive(true);
    if (isHead || isArm || isLeg || isSpine) TearOff(*ragdoll, *part->Object(), isHead, isArm, isSpine, isLeg);
}

int NPCUtils::RandomPartIndex() {
    // One bag for all bodies, so the rounds run on across them. Its numbers are places in the
    // array of NPCRagdoll::GetRandomPart and must change together with it.
    static ShuffleBag<int> parts{0, 1, 2, 3, 4};
    return parts.GetNext();
}

// ---- in sequences ----

void NPCUtils::CreateSequenceHeadBlast(Ref<Animator> animator) {
    // The figure needs both bones. The gore goes to the neck because the head is shrunk to nothing
    // at the end.
    const Ref<SceneObject> head = animator->Bone(HumanBone::Head), neck = animator->Bone(HumanBone::Neck);
    GoreManager::CreateHeadGore(neck);
    GoreManager::CreateBloodSplash(head->Position(), 1, true);
    head->SetLocalScale(0);
}
void NPCUtils::CreateSequenceSpineBlast(Ref<Animator> animator) {
    const Vec3 head = animator->Bone(HumanBone::Head)->Position();
    GoreManager::CreateGoreSplash(head);
    GoreManager::CreateGore(head, {}, true, true, true, true);
    // The figure is only switched off, not destroyed, so whoever owns the sequence still has it.
    animator->Object()->SetActive(false);
}

// ---- who they are ----

/// Whole words count: "woman Mira", "thug". A policeman would be no man.
NPCGender NPCUtils::GetGender(std::string_view name) {
    constexpr std::pair<std::string_view, NPCGender> Words[] = {
        {Female, NPCGender::Female}, {Male, NPCGender::Male}, {Police, NPCGender::Police}, {Thug, NPCGender::Thug}};
    // The order of the table decides when a name has several of the words: "swat man" is Male,
    // since that entry comes before Police.
    for (const auto& [word, gender] : Words)
        if (HasWord(name, word)) return gender;
    return NPCGender::Unknown;
}
int NPCUtils::GetWalkStyle(std::string_view name) {
    // Looks for parts of words, unlike GetGender. A woman's name with neither style draws one of
    // the two at each call, so the result has to be kept if her walk is to stay the same.
    if (!Has(name, Female)) return 0;
    return Has(name, Elegant) ? 1 : Has(name, Sporty) ? 2 : Random::Range(1, 3);
}

NPCAttitude NPCUtils::RandomAttitude() {
    constexpr int Count = 3;
    static int last = int(NPCAttitude::Timid);
    // A step of 1 or 2 around a circle of three can't end where it began: from 2, a step of 2
    // gives 4 % 3 = 1. As last starts at Timid, the first answer is never Timid.
    return NPCAttitude(last = (last + Random::Range(1, Count)) % Count);
}

std::string_view NPCUtils::RandomThrowProp() { return Random::Chance(0.5f) ? "bottle" : "rock"; }

// ---- for those who fight ----

void NPCUtils::MakePedestrianAlerted(Vec3 from, float sqRadius) {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    // Both sides are squares, which saves the root: 400 reaches those nearer than 20 metres. Empty
    // entries in the list are passed over, and so are people without this controller.
    for (const Ref<SceneObject>& one : city->PedestrianSpawner.SpawnedNPCs())
        if (one && SquaredDistance(one->Position(), from) < sqRadius)
            if (const auto person = one->Get<AIPedestrianController>()) person->MakeAlerted();
}

Vec3 NPCUtils::GenerateShootPoint(const Transform& Pivot, Vec3 targetDir, float shootRange) {
    constexpr float Aside = 0.5f;  // a cosine
    Vec3 way = Normalised(targetDir);
    // The dot product is a cosine only because the direction was brought to length 1. Below 0.5
    // the target lies more than 60 degrees off, and the shot goes straight ahead instead.
    if (glm::dot(way, Pivot.Forward()) < Aside) way = Pivot.Forward();
    const Hit hit = Physics::CastRay(Pivot.Position(), way, shootRange, GlobalAssets::EnemyShootMask);
    // A shot that meets nothing ends at its full range, so the caller gets a point in either case.
    return hit ? hit.Point : Pivot.Position() + way * shootRange;
}

}  // namespace game
