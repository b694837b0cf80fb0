#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace engine {
class RigidBody;
}

namespace game {

class GenericPedestrian;
class NPCRagdoll;

/// What happens to people.
class NPCUtils {
public:
    // Each takes the place of the person.
    static Ref<NPCRagdoll> CreateRagdoll(Ref<GenericPedestrian> pedestrian, bool scream) { return nullptr; }
    static void CreateRagdollAndExplodeSpine(Ref<GenericPedestrian> pedestrian) {}
    static void CreateRagdollAndSquezeHead(Ref<GenericPedestrian> pedestrian) {}
    /// At (0, 0, 0): where he is. Then what flies off: his hands and his legs.
    static void CreateBloodSplash(Ref<GenericPedestrian> pedestrian, Vec3 position, bool handR, bool handL, bool legR,
                                  bool legL) {}

    static void RagdollLetLose(Ref<RigidBody> part, Vec3 from, float radius, float force) {}  ///< A limb comes off.
};

}  // namespace game
