#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/chance/ShuffleBag.h"
#include "game/foundation/pooling/TimedObjectPool.h"

namespace engine {
class Animator;
class BoxCollider;
class MeshRenderer;
class SkinnedMeshRenderer;
}  // namespace engine

namespace game {

class BloodTrailParticleEmitter;

/// Blood, fire, smoke and scratches that violence leaves. What it makes lies below its object. What is static does
/// nothing while there is none.
class GoreManager : public Component, public OnlyOne<GoreManager> {
public:
    static inline bool GORE = true;  ///< An option: without it no blood is seen. Fire and smoke stay.
    static constexpr int SpreadDirectionCount = 15;

    // ---- templates ----

    std::vector<Ref<SceneObject>> BloodPoolPrefab, BloodSmallPoolPrefab;
    Ref<SceneObject> DirectionalPoolPrefab;  ///< Its y axis is the way that it is drawn out.
    Ref<SceneObject> GorePrefab;             ///< Begins with right hand, left hand, right leg and left leg.
    Ref<SceneObject> GoreParticlePrefab;
    Ref<ParticleSystem> ImpactSmoke;
    Ref<SceneObject> GoreParticleChunkPrefab;   ///< What flies at the camera.
    std::vector<Ref<SceneObject>> BloodSplash;  ///< By size.
    Ref<BloodTrailParticleEmitter> BloodTrail;
    Ref<SceneObject> BloodTrial_GroundScratch;
    Ref<SceneObject> LegsGoneMeat;
    PrefabSelector BurntFire;
    Ref<SceneObject> HeadGore;

    // ---- fire; their callers end them ----

    static Ref<ParticleSystem> BurntBodyFire(const Ref<SkinnedMeshRenderer>& skinned);
    static Ref<ParticleSystem> BurntVehicleBody(const Ref<MeshRenderer>& mesh, float scaleFactor);
    static Ref<ParticleSystem> CarBodyFire(const Ref<BoxCollider>& box, float scaleFactor);
    static void SmokeImpact(Vec3 position);

    // ---- blood ----

    static Ref<BloodTrailParticleEmitter> CreateBloodTrail(const Ref<Transform>& target);  ///< It follows the wound.
    static void CreateHeadGore(const Ref<Transform>& neck);
    static void AttatchLegsGoneMeat(const Ref<Animator>& target);
    /// What is left of somebody, with the limbs that flew off. `block`: what his skin is drawn with.
    static void CreateGore(Vec3 position, const PropertyBlock& block, bool hand_r, bool hand_l, bool leg_r, bool leg_l);
    static void CreateGoreSplash(Vec3 position);
    /// `scale` 0: any.
    static void CreateBloodPool(Vec3 point, Vec3 normal, float scale);
    static void CreateSmallBloodPool(Vec3 point, Vec3 normal);
    static void CreateDirectionalBloodPool(Vec3 from, Vec3 point, Vec3 normal);
    static Ref<SceneObject> CreateBloodSplash(Vec3 position, int size, bool bloodDrops);
    static Ref<SceneObject> CreateBloodTrailQ(Vec3 position, Quat rotation);  ///< The caller ends it.

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnGoreImpact(Vec3 point, Vec3 normal, float magnitude) { CreateBloodPool(point, normal, 0); }

    Ref<SceneObject> Put(const Ref<SceneObject>& original, const Pose& at, float scale, float seconds);
    void PutPool(const Ref<SceneObject>& original, Vec3 point, Vec3 normal, Vec3 up, float scale);
    Routine DropBlood(Vec3 from);
    Routine SplatterScreen(Vec3 from);
    static Ref<ParticleSystem> Burn(const Ref<SceneObject>& parent, const Pose& at, const Bounds& box,
                                    float scaleFactor);

    Fresh<ShuffleBag<Ref<SceneObject>>> bloodPoolBag, smallPoolBag;
    Fresh<std::unique_ptr<TimedObjectPool<ParticleSystem>>> smokePool;
    Fresh<ShuffleBag<int>> dropSplatterBag, goreSplatterBag;  // a third of what happens reaches the screen
    Ref<Transform> mainCamera;
    std::vector<Vec3> spreadDirections;
};

}  // namespace game
