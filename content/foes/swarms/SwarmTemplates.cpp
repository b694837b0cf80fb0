// What bats and larvae are made of, what they fire, and what becomes of them. The rules are in game/enemies.
#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/foes/Figure.h"
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"
#include "content/foes/Showdown.h"
#include "content/foes/swarms/BatClips.h"
#include "content/foes/swarms/Swarms.h"
#include "content/modelling/Assembly.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/BatBunch.h"
#include "game/enemies/BurstsOnHero.h"
#include "game/enemies/LarvaBunch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/foundation/scenery/AutoDestroy.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/population/CityAliveManager.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

// ---- what can be hit: more than is seen, so that a beam that sweeps past mows them down ----

Ref<SceneObject> MakeProxy(const char* name, float radius, float reach) {
    // No renderer is added, so the proxy is a shape to hit and nothing to look at. Its radius is
    // separate from the figure's size: a bat gets 3.8 here, while AddBats sets its BatRadius to 2.
    const Ref<SceneObject> proxy = NewTemplate(name);
    proxy->SetLayer(game::Layers::Npc);
    const auto body = proxy->Add<SphereCollider>();
    body->SetRadius(radius);
    body->SetTrigger(true);
    const auto target = proxy->Add<game::VyrnCombatTarget>();
    // The reach differs by foe: 1.6 for a bat, 2.3 for either kind of larva.
    target->SnapRadiusOffset = {reach, 0};
    target->Priority = 1;  // he doesn't strike passers-by instead
    proxy->Add<game::BurstsOnHero>();
    return proxy;
}

Ref<SceneObject> MakeLarvaProxy(float radius) {
    // Builds on the common proxy and fetches its combat target back, so MakeProxy must go on
    // adding one. Bats keep the default Health and get no laser target here.
    const Ref<SceneObject> proxy = MakeProxy("larva", radius, 2.3f);
    proxy->Get<game::VyrnCombatTarget>()->Health = 1;
    const auto burns = proxy->Add<game::VyrnLaserTarget>();
    burns->SyncWithVyrnCombat = true;
    burns->VyrnCombatHitSFX = false;
    return proxy;
}

// ---- what becomes of them ----

/// A limp body with a mesh of its own tumbles down and burns.
Ref<SceneObject> MakeFalling(const char* name, const modelling::Model& model, std::string_view burst,
                             std::string_view trail) {
    // Both effects are hung on the template itself, so a copy brings its burst and its trail
    // along, and they turn with it as it falls.
    const Ref<SceneObject> object = NewTemplate(name);
    const auto shown = object->Add<MeshRenderer>();
    shown->Mesh = Mesh::Create(model.Mesh(), name);
    shown->Materials = {Material::Create("Model")};
    object->Add<RigidBody>()->Damping = 0.4f;
    Instantiate(Effect(burst), object);
    Instantiate(Effect(trail), object);
    // Three unequal rates, so that it tumbles instead of spinning neatly about one axis.
    object->Add<game::AutoRotMove>()->Degree = {310, 70, 190};
    object->Add<game::AutoDestroy>()->DestroyTime = 1.5f;
    return object;
}

Ref<SceneObject> MakeFallingBat() {
    // The detail level holds for as long as this scope lives. It stays open until the return, and
    // so covers the shaping of the bat as well as the call of Mesh() inside MakeFalling.
    const modelling::DetailScope scope(modelling::DetailLevel::Middle);
    modelling::Model bat;
    foes::Bat(bat);
    return MakeFalling("dead bat", bat, "ember spit", "ember trail");
}

Ref<SceneObject> MakeFallingLarva() {
    const modelling::DetailScope scope(modelling::DetailLevel::Middle);
    modelling::Model larva;
    foes::Larva(larva);
    return MakeFalling("dead larva", larva, "cold hit", "cold trail");
}

// ---- what they fire ----

Ref<SceneObject> MakeShot(const char* name, Color light, std::string_view trail, std::string_view hit) {
    const modelling::DetailScope scope(modelling::DetailLevel::Middle);
    const Ref<SceneObject> object = NewTemplate(name);
    // The colour arrives as a Color, not as a hex number, so the ink starts with 0 and is
    // overwritten on the next line. Glow is what matters in this constructor.
    modelling::Ink ink(0, modelling::Finish::Glow);
    ink.Color = light;
    modelling::Model ball;
    ball += modelling::Rock(Vec3(0.6f), 3, ink, 12);
    const auto shown = object->Add<MeshRenderer>();
    shown->Mesh = Mesh::Create(ball.Mesh(), name);
    shown->Materials = {Material::Create("Model")};
    // It is a light itself, and a dark spot under it would look wrong.
    shown->CastShadows = Shadows::Off;
    Instantiate(Effect(trail), object);
    const auto flies = object->Add<game::FireballTrail>();
    flies->SmallReaction = true;
    flies->DamageLookup = "spat at";
    // If the speed holds, 24 over a Timeout of 5 gives a range of about 120. That is ample for the
    // bats, whose radii round the target are 10 and 26.
    flies->Speed = 24;
    flies->AngularSpeed = 12;
    flies->Timeout = 5;
    // Copied into a string, because the template outlives the view that was passed in.
    flies->destroyParticle = {"effects", std::string(hit), 0};
    return object;
}

/// Light that gathers in a mouth.
Ref<SceneObject> MakeWarning() {
    const modelling::DetailScope scope(modelling::DetailLevel::Middle);
    const Ref<SceneObject> object = NewTemplate("light in a mouth");
    modelling::Model light;
    light += modelling::Rock(Vec3(0.5f), 3, modelling::Ink(0xB8FFF2, modelling::Finish::Glow), 12);
    const auto shown = object->Add<MeshRenderer>();
    shown->Mesh = Mesh::Create(light.Mesh(), "light in a mouth");
    shown->Materials = {Material::Create("Model")};
    shown->CastShadows = Shadows::Off;
    // An offset from whatever it is hung on: up and ahead, since the larva is modelled with its
    // mouth towards +z, at about y 0.34 and z 0.99 before scaling.
    object->SetLocalPosition({0, 0.9f, 2.2f});
    const auto grows = object->Add<game::AutoRotMove>();
    grows->scale = Vec3(2.2f);
    // The 0.5 here is the same figure as WarningTime in AddLarvae. Whoever changes one should look
    // at the other, or the light and the shot fall out of step.
    grows->scaleLength = {0.5f, 1};
    return object;
}

std::vector<game::PrefabHolder::Container> MakeSwarms() {
    // AddBats and AddLarvae refer to these entries by name, as in {"swarm", "dead bat"}. The
    // compiler can't match the strings, so a renamed entry must be renamed there too.
    return {{"bat", {MakeProxy("bat", 3.8f, 1.6f)}},
            {"larva", {MakeLarvaProxy(2.8f)}},
            {"larva afloat", {MakeLarvaProxy(2.2f)}},  // a beam that only turns meets few of them
            {"dead bat", {MakeFallingBat()}},
            {"dead larva", {MakeFallingLarva()}},
            {"bat shot", {MakeShot("bat shot", Color::Hex(0xFF8A50), "ember trail", "ember spit")}},
            {"larva shot", {MakeShot("larva shot", Color::Hex(0x9DFBE8), "cold trail", "cold hit")}},
            {"larva warning", {MakeWarning()}}};
}

const Category<game::PrefabHolder> Added{"swarm", MakeSwarms};

/// They come from a few places on a circle.
std::vector<Ref<Transform>> PointsRound(const Ref<SceneObject>& swarm, int count, float radius, float height) {
    std::vector<Ref<Transform>> points;
    for (int i = 0; i < count; ++i) {
        // Spread evenly, with a turn of 0.4 so that the first doesn't lie on the x axis. For three
        // points the angles are 0.4, 2.49 and 4.59 radians. With a count of 0 the loop never runs,
        // so nothing is divided by it.
        const float angle = float(i) * 2 * Pi / float(count) + 0.4f;
        points.push_back(NewObject("they come from here", swarm));
        // Local to the swarm's object: the circle lies round the place where that was put, and
        // height counts from there.
        points.back()->SetLocalPosition({radius * std::cos(angle), height, radius * std::sin(angle)});
    }
    return points;
}

/// People run from where the swarm is, round its target, as long as any of it lives.
class FrightensTown : public Component {
    void OnEnabled() override { StartRoutine(Frighten()); }
    Routine Frighten() {
        constexpr float Radius = 50;  // metres
        // The swarm is looked up once. The wait stands in the loop's step, so the first fright
        // comes at once and the next a second later. Without a target or with nobody alive a round
        // is skipped, but the loop goes on, so a swarm that fills up again frightens people again.
        for (const auto swarm = Object()->Get<game::Swarm>();; co_await Seconds(1))
            if (swarm->Target && swarm->CurrentCount() > 0) game::Terror::Frighten(swarm->Target->Position(), Radius);
    }
};

/// Everywhere but below the street.
Ref<game::BoxRegion> AirAbove(const Ref<SceneObject>& swarm) {
    const auto air = NewObject("air", swarm)->Add<game::BoxRegion>();
    air->Size = {4000, 1000, 4000};
    // Set in the world, not locally, since the swarm's object may stand anywhere. With a full
    // height of 1000 round 501.5, the box reaches from 1.5 to 1001.5, and the RegionInset of 2.5
    // lifts the lowest bat to about 4.
    air->Object()->SetPosition({0, 501.5f, 0});
    return air;
}

}  // namespace

Ref<game::BatBunch> AddBats(Vec3 place, const Ref<game::BoxRegion>& region) {
    const Ref<SceneObject> object = NewObject("bats");
    object->SetPosition(place);
    object->SetActive(false);  // until all is set
    const auto bats = object->Add<game::BatBunch>();
    bats->FlyClip = foes::BatFlies();
    bats->FireClip = foes::BatSpits();
    bats->FlyPhaseVariants = 6;
    // The wing tips are modelled 1.66 to either side, so at 1.4 a bat is about 4.65 across. The
    // proxy's radius doesn't follow from this and has to be adjusted by hand in MakeProxy.
    bats->VisualScale = Vec3(BatSize);
    bats->ReceiveShadows = true;
    bats->SpawnPoints = PointsRound(object, 3, 60, 45);
    bats->SpawnInterval = 0.08f;
    bats->BatPrefab = {"swarm", "bat"};
    bats->StartCount = 24;
    bats->BatRadius = 2;
    bats->MoveSpeed = 17;
    bats->Acceleration = 26;
    bats->InnerRadius = 10, bats->OuterRadius = 26;
    bats->VerticalOffsetRange = {-2, 7};  // in sight of who stands on the ground
    bats->RepositionInterval = {1.2f, 3.2f};
    bats->FireApproach = 0.35f;
    bats->GoesRound = 7;  // nor between him and who plays him
    bats->ScatterRadius = 9;
    bats->FireUnseen = false;
    // Taken from the clip's own constant, so that the shot leaves when the mouth opens even if the
    // clip is changed.
    bats->FireReleaseNormalized = foes::BatSpitsAt;
    bats->BatIdleSFX = {"foe", "bat"};
    bats->BatProjectile = {"swarm", "bat shot"};
    bats->BatProjectileSFX = {"foe", "bat-shot"};
    bats->BatBlastVFX = {"swarm", "dead bat"};
    bats->BatBlastSFX = {"foe", "bat-burst"};
    bats->SwarmLoopSFX = {"foe", "swarm-loop"};

    // The box of air is built only if the caller gave no region.
    bats->Region = region ? region : AirAbove(object);
    object->Add<FrightensTown>();
    bats->RegionInset = 2.5f;
    object->SetActive(true);
    return bats;
}

Ref<game::LarvaBunch> AddLarvae(Vec3 place, bool floats) {
    constexpr float OnBelly = 0.7f;  // metres above the ground
    // Made at the first call and then shared by every bunch of larvae, as is the material below.
    // Whatever is changed on either shows on all of them.
    static const auto mesh = [] {
        const modelling::DetailScope scope(modelling::DetailLevel::Middle);
        modelling::Model larva;
        foes::Larva(larva);
        return Mesh::Create(larva.Mesh(), "larva");
    }();
    static const auto material = [] {
        const std::shared_ptr<Material> made = Material::Create("Model");
        // The living larva is one rigid mesh, so its movement is left to the shader. MakeFalling
        // doesn't set this keyword for the dead one.
        made->SetKeyword("WRIGGLES", true);
        return made;
    }();
    const Ref<SceneObject> object = NewObject("larvae");
    object->SetPosition(place);
    object->SetActive(false);
    const auto larvae = object->Add<game::LarvaBunch>();
    larvae->AlienMesh = mesh;
    larvae->AlienMaterial = material;
    larvae->ReceiveShadows = true;
    // Afloat they start level with `place`. Otherwise `place` is on the ground, and they are
    // raised so that they don't start inside it.
    larvae->SpawnPoints = PointsRound(object, 5, 40, floats ? 0 : OnBelly);
    larvae->AlienPrefab = {"swarm", floats ? "larva afloat" : "larva"};
    if (floats) larvae->VerticalOffsetRange = {-8, 10};
    larvae->TargetCount = floats ? 110 : 100;  // many of them burn with their mothers
    larvae->FollowTargetY = floats;
    larvae->AlienIdleSFX = {"foe", "alien"};
    larvae->AlienProjectile = {"swarm", "larva shot"};
    larvae->AlienProjectileSFX = {"foe", "alien-shot"};
    larvae->AlienWarningVFX = {"swarm", "larva warning"};
    larvae->WarningTime = 0.5f;
    larvae->FireUnseen = false;
    larvae->GoesRound = 6;
    larvae->ScatterRadius = 5;
    larvae->ScatterSpeed = 12;
    larvae->AlienDeadVFX = {"swarm", "dead larva"};
    larvae->HealthBar.Name = Say("boss/larvae");
    larvae->HealthBar.Preset = {"hud", "boss", 0};
    object->Add<FrightensTown>();
    object->SetActive(true);
    return larvae;
}

// ---- called into the city ----

/// Until none is left: then nothing of it remains.
static Ref<SceneObject> Fight(const Ref<game::Swarm>& swarm) {
    constexpr float Fades = 3;  // seconds
    const Ref<SceneObject> object = swarm->Object();
    // The whole object goes, and with it the spawn points hung on it. The handler is in place
    // before the showdown begins.
    swarm->OnDead.Add(swarm.Raw(), [object] { Destroy(object, Fades); });
    foes::BeginShowdown(swarm);
    return object;
}

static Ref<SceneObject> CallBats() {
    const Ref<game::BatBunch> bats = AddBats(game::VyrnController::Instance()->Object()->Position());
    // AddBats sets a StartCount of 24 but no TargetCount, which is left to whoever calls it. The
    // object is already active by now, so this reaches a swarm that is running.
    bats->TargetCount = 60;
    return Fight(bats);
}

static Ref<SceneObject> CallLarvae() {
    const game::VyrnController& hero = *game::VyrnController::Instance();
    // Any state but Locomotion counts as being in space here, not just flight far above the city.
    const bool floats = game::VyrnState::Instance()->state != game::VyrnState::State::Locomotion;
    // The hero's position is the middle of his capsule, so half its height leads down to the
    // ground: with a height of 2, one metre. AddLarvae then adds its 0.7 to that.
    const Vec3 feet = hero.Object()->Position() - Up * (hero.CapsuleController->Height() / 2);
    return Fight(AddLarvae(floats ? hero.Object()->Position() : feet, floats));
}

static const foes::Callable Bats{"Bats", CallBats}, Larvae{"Larvae", CallLarvae};

}  // namespace content
