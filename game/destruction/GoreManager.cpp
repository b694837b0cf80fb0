/*
 * Makes the blood, fire and smoke that fights leave behind. Callers use static methods, which
 * reach the templates through the one instance and return quietly when it is absent. Most
 * short-lived things go through Put, which hangs a copy below the manager and sets its end, while
 * fires are handed to the caller. Bursts of gore lead on to more: flying pieces leave pools where
 * they strike, and splashes may start routines that drip blood around or throw a piece at the
 * camera. OnCreated and OnStarted fill the bags, the smoke pool and the directions that these
 * methods draw on.
 */
#include "game/destruction/GoreManager.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/destruction/gore/BloodTrailParticleEmitter.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/scenery/PhysicsImpactSender.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr float PoolLasts = 6, SplashLasts = 3, GoreLasts = 8;  // seconds
static constexpr const char* ScreenBlood = "splash";

static Quat AnyTurn() { return LookRotation(Random::Direction()); }

void GoreManager::OnCreated() {
    constexpr int Smokes = 8;
    constexpr float SmokeLasts = 2;
    // Without a template there is no pool, which is why SmokeImpact tests for it.
    if (ImpactSmoke)
        smokePool = std::make_unique<TimedObjectPool<ParticleSystem>>(ImpactSmoke, Smokes, SmokeLasts, Object());
    // One draw in three gives 1, and only that sends something to the screen. A bag spreads these
    // hits more evenly than a free throw of dice.
    dropSplatterBag = ShuffleBag<int>{0, 1, 0};
    goreSplatterBag = ShuffleBag<int>{0, 1, 0};
}

void GoreManager::OnStarted() {
    bloodPoolBag = ShuffleBag<Ref<SceneObject>>(BloodPoolPrefab);
    smallPoolBag = ShuffleBag<Ref<SceneObject>>(BloodSmallPoolPrefab);
    if (const Ref<Camera> camera = Camera::Main()) mainCamera = camera->Object();
    // DropBlood indexes this list up to SpreadDirectionCount, so it has to hold that many
    // directions.
    spreadDirections = GameUtils::GetSpreadDirections(SpreadDirectionCount);
}

// A missing template gives an empty reference, so callers test the result before they use it.
Ref<SceneObject> GoreManager::Put(const Ref<SceneObject>& original, const Pose& at, float scale, float seconds) {
    if (!original) return {};
    const Ref<SceneObject> copy = Instantiate(original, at, Object());
    copy->SetLocalScale(scale);
    Destroy(copy, seconds);
    return copy;
}

// ---- fire and smoke ----

Ref<ParticleSystem> GoreManager::BurntBodyFire(const Ref<SkinnedMeshRenderer>& skinned) {
    if (!Instance()) return {};
    const Ref<SceneObject> fire = SelectorSpawner::SpawnSelector(
        Instance()->BurntFire, {skinned->Object()->Position(), NoRotation}, skinned->Object());
    if (!fire) return {};
    const Ref<ParticleSystem> flames = fire->Get<ParticleSystem>();
    // The flames come from the skin's surface, and so follow the body as it moves.
    flames->Shape.Kind = ParticleShape::Form::Surface;
    flames->Shape.Surface = skinned;
    return flames;
}

Ref<ParticleSystem> GoreManager::Burn(const Ref<SceneObject>& parent, const Pose& at, const Bounds& box,
                                      float scaleFactor) {
    const Ref<SceneObject> fire =
        Instance() ? SelectorSpawner::SpawnSelector(Instance()->BurntFire, at, parent) : nullptr;
    if (!fire) return {};
    // Turn and scale are reset against the parent, because the box set below is measured in the
    // parent's own space.
    fire->SetLocalRotation(NoRotation);
    fire->SetLocalScale(1);
    const Ref<ParticleSystem> flames = fire->Get<ParticleSystem>();
    flames->Shape.Kind = ParticleShape::Form::Box;
    flames->Shape.Center = box.Center;
    flames->Shape.Size = box.Size();
    // This multiplies the size that the template brings along, so a factor of 1 leaves it as it
    // was.
    flames->Size *= scaleFactor;
    return flames;
}

/// The lower half of a box.
static Bounds LowerHalf(Bounds box) {
    // The centre moves down by the extent already halved, which keeps the bottom in place. A box
    // from 0 to 2 has centre 1 and extent 1; it becomes centre 0.5 and extent 0.5, so from 0 to 1.
    box.Extents.y /= 2;
    box.Center.y -= box.Extents.y;
    return box;
}

Ref<ParticleSystem> GoreManager::BurntVehicleBody(const Ref<MeshRenderer>& mesh, float scaleFactor) {
    SceneObject* const body = mesh->Object();
    // Without a mesh the renderer's world bounds serve instead, with their centre brought into the
    // body's space.
    const Bounds box = mesh->Mesh ? mesh->Mesh->Bounds()
                                  : Bounds{body->ToLocal(mesh->WorldBounds().Center), mesh->WorldBounds().Extents};
    const Ref<ParticleSystem> flames = Burn(body, body->Pose(), LowerHalf(box), scaleFactor);
    // The box shape stays only where there is no mesh; otherwise the flames rise from the whole
    // surface.
    if (flames && mesh->Mesh) {
        flames->Shape.Kind = ParticleShape::Form::Surface;
        flames->Shape.Surface = mesh;
    }
    return flames;
}

Ref<ParticleSystem> GoreManager::CarBodyFire(const Ref<BoxCollider>& box, float scaleFactor) {
    // Bounds are built from half sizes, hence the division by 2.
    return Burn(box->Object(), box->Object()->Pose(), LowerHalf({box->Center(), box->Size() / 2.f}), scaleFactor);
}

void GoreManager::SmokeImpact(Vec3 position) {
    if (!Instance() || !*Instance()->smokePool) return;
    const Ref<ParticleSystem> smoke = (*Instance()->smokePool)->Get();
    smoke->Object()->SetPosition(position);
    // A smoke from the pool may still be running from its last use, so it is stopped before it
    // plays at the new place.
    smoke->Stop(ParticleSystem::Living::Go);
    smoke->Play();
}

// ---- bodies ----

Ref<BloodTrailParticleEmitter> GoreManager::CreateBloodTrail(const Ref<Transform>& target) {
    if (!GORE || !Instance() || !Instance()->BloodTrail) return {};
    const auto trail = Instantiate(Instance()->BloodTrail, Pose{target->Position(), NoRotation},
                                   Ref<SceneObject>(Instance()->Object()));
    // The trail hangs below the manager and merely follows the target, so it is not a child of the
    // wounded body.
    trail->Follow = target;
    return trail;
}

void GoreManager::AttatchLegsGoneMeat(const Ref<Animator>& target) {
    const Ref<SceneObject> hips = target->Bone(HumanBone::Hips);
    if (!hips || !Instance() || !Instance()->LegsGoneMeat) return;
    const Ref<SceneObject> stump = Instantiate(Instance()->LegsGoneMeat, hips);
    // An empty pose puts the stump right on the hip bone. It has no time limit and goes with the
    // body.
    stump->SetLocalPose({});
    stump->SetLocalScale(1);
}

void GoreManager::CreateHeadGore(const Ref<Transform>& neck) {
    if (GORE && Instance() && Instance()->HeadGore)
        Destroy(Instantiate(Instance()->HeadGore, neck->Pose(), neck), SplashLasts);
}

void GoreManager::CreateGore(Vec3 position, const PropertyBlock& block, bool hand_r, bool hand_l, bool leg_r,
                             bool leg_l) {
    constexpr float Force = 200, Radius = 2, Lift = 0.5f;
    if (!GORE || !Instance()) return;
    const Ref<SceneObject> burst = Instance()->Put(Instance()->GorePrefab, {position, NoRotation}, 1, GoreLasts);
    if (!burst) return;
    // The order must match the first children of GorePrefab: with only leg_r set, the child at
    // index 2 is switched on. A prefab with fewer children ends the loop early.
    const bool limbs[] = {hand_r, hand_l, leg_r, leg_l};
    for (size_t i = 0; i < std::size(limbs) && i < burst->Children().size(); ++i)
        if (limbs[i]) burst->Children()[i]->SetActive(true);
    CreateGoreSplash(position);
    // The limbs are switched on before this, so that they fly off with the other pieces.
    for (const Ref<RigidBody>& piece : burst->InChildren<RigidBody>())
        piece->AddExplosion(Force, position, Radius, Lift, Push::Force);
    // Each strike of a piece comes back through OnGoreImpact, which leaves a pool of random size
    // there.
    for (const Ref<PhysicsImpactSender>& piece : burst->InChildren<PhysicsImpactSender>())
        piece->OnImpactFull = {Instance(), &GoreManager::OnGoreImpact};
    for (const Ref<MeshRenderer>& piece : burst->InChildren<MeshRenderer>()) piece->SetBlock(block);
}

void GoreManager::CreateGoreSplash(Vec3 position) {
    if (!GORE || !Instance()) return;
    // The bag is drawn before SplatterScreen looks at the distance, so a burst far from the camera
    // uses up a draw too.
    if (Instance()->goreSplatterBag->GetNext()) Instance()->StartRoutine(Instance()->SplatterScreen(position));
    Instance()->Put(Instance()->GoreParticlePrefab, {position, AnyTurn()}, Random::Range(1.f, 1.5f), SplashLasts);
}

// ---- pools ----

void GoreManager::PutPool(const Ref<SceneObject>& original, Vec3 point, Vec3 normal, Vec3 up, float scale) {
    constexpr float Above = 0.05f;
    // Lays the pool against the surface; `up` settles how it is turned within it.
    const Quat flat = LookRotation(-normal, up) * AngleAxis(-90, Right);
    const Ref<SceneObject> pool = Put(original, {point + normal * Above, flat}, scale, PoolLasts);
    // The ray starts 0.05 above the surface and is 0.1 long, so it ends 0.05 below. That is enough
    // to find what the pool lies on, and nothing deeper.
    const Hit under = Physics::CastRay(point + normal * Above, -normal, 2 * Above, 1u << Layers::Default);
    const auto deck = pool && under ? under.Object->InParents<MovablePlatform>() : nullptr;
    if (deck) pool->SetParent(deck->Object());  // it goes with a boat or a train
}

void GoreManager::CreateBloodPool(Vec3 point, Vec3 normal, float scale) {
    if (!GORE || !Instance()) return;
    if (scale == 0) scale = Random::Range(1.f, 1.3f);
    Instance()->PutPool(Instance()->bloodPoolBag->GetNext(), point, normal, Up, scale);
}

void GoreManager::CreateSmallBloodPool(Vec3 point, Vec3 normal) {
    if (!GORE || !Instance()) return;
    Instance()->PutPool(Instance()->smallPoolBag->GetNext(), point, normal, Up, Random::Range(2.f, 3.5f));
}

void GoreManager::CreateDirectionalBloodPool(Vec3 from, Vec3 point, Vec3 normal) {
    if (!GORE || !Instance()) return;
    const Vec3 way = Normalised(point - from);
    // Takes out the part of the way that points into the surface. On level ground a way of (0.6,
    // -0.8, 0) leaves (0.6, 0, 0), which becomes (1, 0, 0) at full length.
    const Vec3 along = Normalised(way - normal * glm::dot(way, normal));
    Instance()->PutPool(Instance()->DirectionalPoolPrefab, point, normal, along, Random::Range(2.f, 2.3f));
}

Ref<SceneObject> GoreManager::CreateBloodSplash(Vec3 position, int size, bool bloodDrops) {
    // A size without a template gives an empty reference.
    if (!Instance() || size < 0 || size >= int(Instance()->BloodSplash.size())) return {};
    const Ref<SceneObject> splash = Instance()->Put(Instance()->BloodSplash[size_t(size)], {position, AnyTurn()},
                                                    Random::Range(1.f, 1.5f), SplashLasts);
    // With GORE off the splash object is still made and returned, but its particles are stopped.
    if (const Ref<ParticleSystem> drops = GORE || !splash ? nullptr : splash->Get<ParticleSystem>())
        drops->Stop(ParticleSystem::Living::Go);
    // The smallest size, 0, never drips.
    if (size > 0 && GORE && bloodDrops) Instance()->StartRoutine(Instance()->DropBlood(position));
    return splash;
}

Ref<SceneObject> GoreManager::CreateBloodTrailQ(Vec3 position, Quat rotation) {
    if (!Instance() || !Instance()->BloodTrial_GroundScratch) return {};
    return Instantiate(Instance()->BloodTrial_GroundScratch, Pose{position, rotation},
                       Ref<SceneObject>(Instance()->Object()));
}

// ---- what flies about ----

/// Drops fall on what is around, a few one after the other.
Routine GoreManager::DropBlood(Vec3 from) {
    constexpr float Reach = 3, ScreenWithin = 8;
    // The bag comes last in the test, so only blood near and in front of the camera uses up a
    // draw. Here one in three of these marks the screen.
    if (mainCamera && GameUtils::IsInFrontAndWithinDistance(*mainCamera, from, ScreenWithin) &&
        dropSplatterBag->GetNext())
        if (const Ref<UIScreenEffectsManager> screen = UIScreenEffectsManager::Instance())
            screen->AddEffect_Viewport(ScreenBlood, -1, GameUtils::RandomViewportCorner(),
                                       GameUtils::RandomViewportCorner());
    co_await Seconds(double(Random::Range(0.05f, 0.1f)));
    const Vec3 any = Random::Direction();
    // A mix of one quarter random direction and three quarters straight down. Even when the random
    // part points straight up, the sum is 0.25 - 0.75 = -0.5, so the ray still goes down.
    if (const Hit hit = Physics::CastRay(from, any + 0.75f * (-Up - any), Reach, GlobalAssets::GroundMask))
        CreateBloodPool(hit.Point, hit.Normal, Random::Range(2.f, 3.f));
    // Only hits lower this number. In the open, where few rays meet anything, the directions may
    // run out first and fewer pools appear.
    int left = Random::Range(2, 5);
    for (int i = 0; i < SpreadDirectionCount && left > 0; ++i) {
        if (const Hit hit = Physics::CastRay(from, spreadDirections[size_t(i)], Reach, GlobalAssets::GroundMask)) {
            co_await Seconds(double(Random::Range(0.075f, 0.15f)));
            CreateSmallBloodPool(hit.Point, hit.Normal);
            --left;
        }
        // One direction is tried per frame at most, which spreads the cost of the rays.
        co_await NextFrame();
    }
}

/// A piece flies at the camera.
Routine GoreManager::SplatterScreen(Vec3 from) {
    constexpr float Within = 20, Before = 1.5f, Height = 0.5f;
    if (!GORE || !GoreParticleChunkPrefab || !mainCamera ||
        !GameUtils::IsInFrontAndWithinDistance(*mainCamera, from, Within))
        co_return;
    // A point in the view: x and y are a corner of the screen, z is 1.5 before the camera.
    const Vec3 target(GameUtils::RandomViewportCorner(), GameUtils::RandomViewportCorner(), Before);
    const Ref<SceneObject> piece =
        Instantiate(GoreParticleChunkPrefab, Pose{from, AnyTurn()}, Ref<SceneObject>(Object()));
    // The goal is worked out anew whenever it is asked for, so the piece still finds its corner
    // when the camera moves during the flight.
    const Delegate<Vec3()> goal(this, [target] {
        const Camera& camera = *Camera::Main();
        return camera.ViewportToWorld(target);
    });
    co_await RoutineUtils::ThrowInArc(piece, from, goal, Height, Random::Range(15.f, 20.f), false);
    if (const CameraFeel::ShakeEvent shake = CameraFeel::CameraShake("impact", "punch", 0))
        shake->SetManualRotation(Vec2(target));
    // The mark appears at the same corner that the piece flew to, and the shake above is turned by
    // it too.
    if (const Ref<UIScreenEffectsManager> screen = UIScreenEffectsManager::Instance())
        screen->AddEffect_Viewport(ScreenBlood, -1, Vec2(target));
    // The piece was made without a time limit, as the flight has no fixed length here, so it must
    // be removed by hand.
    Destroy(piece);
}

}  // namespace game
