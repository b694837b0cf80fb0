#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/people/NPCAttitude.h"
#include "game/people/NPCGender.h"

#include <string_view>

namespace engine {
class Animator;
class PropertyBlock;
class RigidBody;
}  // namespace engine

namespace game {

class GenericPedestrian;
class NPCRagdoll;

/// What happens to people, and what their figures' names tell about them.
class NPCUtils {
public:
    // ---- their end: each takes the place of the person; none when there is no body to take it ----

    static Ref<NPCRagdoll> CreateRagdoll(Ref<GenericPedestrian> pedestrian, bool scream);
    /// Like the figure stands now, with its skin.
    static Ref<NPCRagdoll> CreateRagdoll(Ref<Animator> target, const PropertyBlock& block);
    static Ref<NPCRagdoll> CreateRagdollAndSquezeHead(Ref<GenericPedestrian> pedestrian);
    static Ref<NPCRagdoll> CreateRagdollAndExplodeSpine(Ref<GenericPedestrian> pedestrian);
    /// At (0, 0, 0): where he is. Then what flies off: his hands and his legs.
    static void CreateBloodSplash(Ref<GenericPedestrian> pedestrian, Vec3 position, bool hand_r, bool hand_l,
                                  bool leg_r, bool leg_l);
    static void CreateLoseLegs_VFX(Ref<GenericPedestrian> pedestrian);

    /// A part of a limp body comes off, with all that hangs on it. Which one tells its name.
    static void RagdollLetLose(Ref<RigidBody> part, Vec3 from, float radius, float force);
    static Ref<Transform> GetHips(Ref<Transform> startingPart);
    static int RandomPartIndex();  ///< 0..4, each once before any comes again.

    // ---- in sequences ----
    static void CreateSequenceHeadBlast(Ref<Animator> animator);
    static void CreateSequenceSpineBlast(Ref<Animator> animator);

    // ---- who they are ----
    // Words in the names of figures, in capitals or not.
    static constexpr std::string_view Female = "woman", Male = "man", Police = "swat", Thug = "thug";
    static constexpr std::string_view Elegant = "elegant", Sporty = "sporty";  ///< Ways in which women walk.

    static NPCGender GetGender(std::string_view name);
    static int GetWalkStyle(std::string_view name);  ///< 0: no way of her own; 1 elegant, 2 sporty.
    static NPCAttitude RandomAttitude();             ///< Another one than last time.

    // ---- what they hold ----
    static constexpr std::string_view GunProp = "gun", HandbagProp = "handbag", OutfitProp = "briefcase",
                                      PhotoProp = "phone";
    static std::string_view RandomThrowProp();

    // ---- for those who fight ----
    /// Those nearer than the root of `sqRadius`.
    static void MakePedestrianAlerted(Vec3 from, float sqRadius);
    /// Where a shot ends that goes towards `targetDir`, or straight on when that lies aside.
    static Vec3 GenerateShootPoint(const Transform& Pivot, Vec3 targetDir, float shootRange);
};

}  // namespace game
