#pragma once
#include "engine/core/Maths.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine {
class Animator;
class ParticleSystem;
class SkinnedMeshRenderer;
}  // namespace engine

namespace game {

class BloodTrailParticleEmitter;

/// Blood, smoke and scratches that violence leaves.
class GoreManager : public Component {
public:
    static inline bool GORE = true;  ///< An option: one sees blood.

    static void SmokeImpact(Vec3 position) {}
    static Ref<SceneObject> CreateBloodSplash(Vec3 position, int size, bool bloodDrops) { return nullptr; }
    static void CreateSmallBloodPool(Vec3 point, Vec3 normal) {}
    static void CreateGoreSplash(Vec3 position) {}
    /// What flies off: hands and legs, in the colours of the block.
    static void CreateGore(Vec3 position, const PropertyBlock& block, bool hand_r, bool hand_l, bool leg_r,
                           bool leg_l) {}
    static void CreateHeadGore(Ref<Transform> neck) {}  ///< In sequences.

    static void AttatchLegsGoneMeat(Ref<Animator> target) {}
    static Ref<BloodTrailParticleEmitter> CreateBloodTrail(Ref<Transform> target) { return nullptr; }
    /// Of somebody who is dragged along; whoever asks for it moves and destroys it.
    static Ref<SceneObject> CreateBloodTrailQ(Vec3 position, Quat rotation) { return nullptr; }
    static Ref<ParticleSystem> BurntBodyFire(Ref<SkinnedMeshRenderer> skinned) { return nullptr; }
};

}  // namespace game
