/*
 * Builds the templates for blood and torn pieces out of shapes, emitters and colliders, and hands
 * them to a game::GoreManager. Flat blots and solid forms are made as mesh data, which Show turns
 * into a renderer, while the trail puts its blots into a particle system. Each maker returns a
 * template, and AddGore keeps them in statics, so they are built once and used again by later
 * calls. The manager's object stays inactive until its fields are filled. Two things go on working
 * in play by code given here: the pool's animation, and Smears, which starts a strip and lets go
 * of it.
 */
#include "content/destruction/Gore.h"

#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/figures/FigureModel.h"
#include "content/modelling/Masonry.h"
#include "content/modelling/Model.h"
#include "content/modelling/Shapes.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/gore/BloodDropParticle.h"
#include "game/destruction/gore/BloodTrail.h"
#include "game/destruction/gore/BloodTrailParticleEmitter.h"
#include "game/foundation/scenery/PhysicsImpactSender.h"
#include "game/foundation/tables/Layers.h"
#include "game/view/effects/MossaicBlur.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr Color Blood = Color::Hex(0x5A0B14), DarkBlood = Color::Hex(0x3A070D);
constexpr Facing Meat{.Color = Color::Hex(0x7A1E26)}, Bone{.Color = Color::Hex(0xF2E6D0)};

// Made at the first call and shared from then on by what Show puts up and by the drops of the
// trail.
const std::shared_ptr<Material>& Matter() {
    static const auto made = Material::Create("Thing", "gore");
    return made;
}

// Takes the mesh by value and moves it on, so callers can give theirs away with std::move. The
// renderer comes back, and its material can still be replaced, as the limbs do.
Ref<MeshRenderer> Show(const Ref<SceneObject>& object, MeshData mesh, bool shadows = true) {
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(mesh), object->Name);
    renderer->Materials = {Matter()};
    renderer->CastShadows = shadows ? Shadows::On : Shadows::Off;
    return renderer;
}

// ---- pools: a flat blot and a few drops beside it, which spread and dry up ----

void AddBlot(Masonry& to, Vec2 middle, Vec2 radii, RandomSource& random) {
    // The blot is a fan of eleven triangles round its middle, in the xz plane. Every corner lies
    // at 0.7 to 1.15 of the radii, which makes the rim uneven.
    constexpr int Corners = 11;
    const Facing wet{.Color = Blood};
    Vec3 first(0), before(0);
    const Vec3 center(middle.x, 0, middle.y);
    // Runs to Corners inclusive: the first pass only sets a corner, and each later one closes a
    // triangle with the corner before it.
    for (int i = 0; i <= Corners; ++i) {
        const float angle = 2 * Pi * float(i) / Corners, far = random.Range(0.7f, 1.15f);
        // The last corner must be the very first one. Worked out anew it would get another random
        // distance, and the rim would have a notch where it closes.
        const Vec3 corner =
            i == Corners ? first : center + Vec3(std::sin(angle) * radii.x, 0, std::cos(angle) * radii.y) * far;
        if (i == 0) first = corner;
        if (i > 0) to.Triangle(center, before, corner, center - Up, wet);
        before = corner;
    }
}

// The seed alone decides the shape for a given size, so the same numbers make the same pool each
// time. `length` stretches it along z.
Ref<SceneObject> MakePool(uint64_t seed, float size, float length = 1) {
    constexpr float Spreads = 0.5f, Dries = 1, Lasts = 6;  // seconds
    RandomSource random(seed);
    Masonry form;
    AddBlot(form, Vec2(0), Vec2(size, size * length), random);
    for (int i = 0; i < 5; ++i) {
        // The big blot reaches 1.15 of the size at most and the drops begin at 1.2, so their
        // middles lie outside it. The direction is stretched by length as the blot is, so this
        // holds for long pools too.
        const float angle = random.Range(0.f, 2 * Pi), away = size * random.Range(1.2f, 1.8f);
        AddBlot(form, Vec2(std::sin(angle), std::cos(angle) * length) * away, Vec2(size * random.Range(0.08f, 0.2f)),
                random);
    }
    // The animation sets the scale of the child and not of the pool, which leaves the pool's own
    // scale to whoever places it.
    const Ref<SceneObject> pool = NewTemplate("blood"), blot = NewObject("blot", pool);
    Show(blot, std::move(form.Mesh), false);
    const auto spreads = pool->Add<SimpleAnimation>();
    spreads->Clips = {{"spread",
                       Lasts,
                       {{blot, &SceneObject::LocalScale, [](SceneObject& o, Vec3 scale) { o.SetLocalScale(scale); },
                         [](float t) {
        // Quick at first, then slower: after 0.25 of the 0.5 seconds it is at 1 - 0.5³ = 0.875 of
        // its size.
        const float grown = 1 - std::pow(1 - Clamp01(t / Spreads), 3.f);
        // The second factor is 1 until second 5 and falls to 0 at second 6, so at 5.5 the pool is
        // half as large. The floor of 0.01 keeps the scale from becoming zero at either end.
        return Vec3(std::max(grown * Clamp01((Lasts - t) / Dries), 0.01f));
                         }}}}};
    spreads->PlayOnAwake = true;
    return pool;
}

// ---- what flies ----

const Emitter Drops{.Name = "drops",
                    .Of = Emitter::Stuff::Lumps,
                    .Count = 20,
                    .Radius = 0.15f,
                    .Spread = 110,
                    .Speed = {2, 7},
                    .Life = {0.4f, 0.8f},
                    .Size = {0.015f, 0.05f},
                    .Drag = 0.6f,
                    .Gravity = 1,
                    .From = Blood,
                    .To = DarkBlood};
// Fewer and larger than the drops, and slowed far more, with a drag of 3 against 0.6. They swell
// from 0.5 to 1.8 while Wear rises to 0.97.
const Emitter Mist{.Name = "mist",
                   .Count = 6,
                   .Radius = 0.1f,
                   .Spread = 140,
                   .Speed = {0.6f, 2.4f},
                   .Life = {0.25f, 0.45f},
                   .Size = {0.07f, 0.14f},
                   .Drag = 3,
                   .Gravity = 0.2f,
                   .Growth = Curve{{0, 0.5f}, {0.3f, 1}, {1, 1.8f}},
                   .Wear = Curve{{0, 0.1f}, {0.4f, 0.4f}, {1, 0.97f}},
                   .From = Blood,
                   .To = Blood,
                   .Opacity = 0.85f,
                   .Bulk = 0.3f};

/// `amount` 1 is a blow.
Ref<SceneObject> MakeSplash(float amount) {
    const Ref<SceneObject> splash = NewTemplate("blood splash");
    // Copies, because the two emitters above are constants which the other makers use as well.
    Emitter drops = Drops, mist = Mist;
    // The fraction is cut off: at 0.4 there are 8 drops, and 2.4 puffs of mist become 2.
    drops.Count = int(float(drops.Count) * amount);
    mist.Count = int(float(mist.Count) * amount);
    Add(drops, splash);
    Add(mist, NewObject("mist", splash));
    // Weaker splashes end here, so they have no drops that collide. Of those made below, only the
    // one of 0.4 does.
    if (amount < 1) return splash;
    Emitter heavy = Drops;  // these leave a mark where they land
    heavy.Name = "heavy drops";
    heavy.Count = int(2 * amount);
    heavy.Size = {0.05f, 0.08f};
    // All live for 1.5 seconds, where the small ones last 0.8 at most, so that they have time to
    // land.
    heavy.Life = {1.5f, 1.5f};
    heavy.Collides = true;
    // On a child of its own, so that BloodDropParticle sits beside the particles that collide and
    // not beside the rest.
    Add(heavy, NewObject(heavy.Name, splash))->Object()->Add<game::BloodDropParticle>();
    return splash;
}

Ref<SceneObject> MakePiece(const char* name, const Ref<SceneObject>& parent, MeshData mesh, float radius,
                           float length = 0) {
    // A body that can be knocked about: its collider is a capsule of the given radius and height,
    // whatever the mesh looks like. Lumps leave the length at 0.
    const Ref<SceneObject> piece = NewObject(name, parent);
    piece->SetLayer(game::Layers::DestroyedProp);
    Show(piece, std::move(mesh));
    const auto solid = piece->Add<CapsuleCollider>();
    solid->SetRadius(radius);
    solid->SetHeight(length);
    const auto body = piece->Add<RigidBody>();
    body->Mass = 2;
    body->AngularDamping = 8;  // it doesn't roll away
    piece->Add<game::PhysicsImpactSender>()->Mode = game::ImpactMode::FullDetails;
    return piece;
}

/// What belonged to a person, in the colours that he wears.
void Wear(MeshData& to, const modelling::Solid& form, Finish finish = Finish::Cloth, Dye dye = Dye::None) {
    modelling::Model part;
    part += form;
    MeshData mesh = part.Mesh();
    // Every vertex of the form gets the same finish and dye, and there must be one entry for each.
    // That is why a limb takes several calls, one for each material, and why this comes before the
    // append.
    mesh.Details.assign(mesh.VertexCount(), {uint8_t(finish), uint8_t(dye), 255});
    to.Append(mesh);
}

using modelling::Ink;
constexpr Ink Skin(0xC48A68), Flesh(0x7A1E26), Marrow(0xF2E6D0), Sleeve(0x4D6A86), Trousers(0x3A4254), Sole(0x2F2A2C);

/// What is torn is on top.
MeshData Arm() {
    MeshData arm;
    Wear(arm, modelling::Tube({{0, 0.17f, 0}, {0.01f, 0.03f, 0.015f}}, {0.052f, 0.058f}, 7, Sleeve), Finish::Cloth,
         Dye::First);
    Wear(arm,
         modelling::Tube({{0.01f, 0.05f, 0.015f}, {0, -0.1f, 0.02f}}, {0.042f, 0.029f}, 7, Skin) +
             modelling::Rock({0.09f, 0.11f, 0.065f}, 3, Skin).At(0, -0.145f, 0.02f) +
             modelling::Bar({0.02f, -0.1f, 0.035f}, {0.04f, -0.15f, 0.065f}, 0.014f, Skin),
         Finish::Skin);
    // The flesh starts at 0.16 with radius 0.048, inside the sleeve, which ends at 0.17 with
    // 0.052, so no gap shows. The bone goes on to 0.24, beyond the flesh, which ends at 0.2.
    Wear(arm, modelling::Lathe({{0.048f, 0.16f}, {0.02f, 0.2f}}, 6, Flesh) +
                  modelling::Bar({0, 0.18f, 0}, {0.01f, 0.24f, 0}, 0.013f, Marrow));
    return arm;
}
MeshData Leg() {
    MeshData leg;
    Wear(
        leg,
        modelling::Tube({{0, 0.33f, 0}, {0, 0.02f, 0.05f}, {0, -0.28f, -0.02f}}, {0.088f, 0.068f, 0.056f}, 8, Trousers),
        Finish::Cloth, Dye::Second);
    // The shoe's upper edge is at -0.26 and the trouser leg goes down to -0.28, so they overlap
    // and the ankle stays closed.
    Wear(leg,
         modelling::Hull({{-0.04f, -0.26f, -0.07f},
                          {0.04f, -0.26f, -0.07f},
                          {-0.045f, -0.37f, -0.09f},
                          {0.045f, -0.37f, -0.09f},
                          {-0.035f, -0.28f, 0.05f},
                          {0.035f, -0.28f, 0.05f},
                          {-0.045f, -0.37f, 0.16f},
                          {0.045f, -0.37f, 0.16f},
                          {0, -0.33f, 0.18f}},
                         Sole),
         Finish::Leather, Dye::Third);
    // The same way as in Arm: the flesh begins below the cloth's edge at 0.33, and the bone stands
    // out 0.05 above it.
    Wear(leg, modelling::Lathe({{0.083f, 0.32f}, {0.03f, 0.37f}}, 7, Flesh) +
                  modelling::Bar({0, 0.35f, 0}, {0.01f, 0.42f, 0}, 0.019f, Marrow));
    return leg;
}

/// Hands and legs first, see `GoreManager::GorePrefab`.
Ref<SceneObject> MakeGore() {
    static const auto worn = Material::Create("People", "limbs");
    const Ref<SceneObject> gore = NewTemplate("gore");
    const auto limb = [&](const char* name, Vec3 at, MeshData form, float length, float thickness) {
        const Ref<SceneObject> piece = MakePiece(name, gore, std::move(form), thickness, length);
        // Replaces what Show has set. Limbs carry the finish and dye that Wear wrote into their
        // vertices, lumps don't.
        piece->Get<MeshRenderer>()->Materials = {worn};
        piece->SetLocalPosition(at);
        // The four limbs start inactive and have to be switched on one by one. The six lumps below
        // stay active.
        piece->SetActive(false);
    };
    limb("right hand", {0.3f, 0.3f, 0}, Arm(), 0.42f, 0.05f);
    limb("left hand", {-0.3f, 0.3f, 0}, Arm(), 0.42f, 0.05f);
    limb("right leg", {0.12f, -0.4f, 0}, Leg(), 0.74f, 0.07f);
    limb("left leg", {-0.12f, -0.4f, 0}, Leg(), 0.74f, 0.07f);
    RandomSource random(4);
    for (int i = 0; i < 6; ++i) {
        Masonry form;
        // 0 and 3 are bone, the other four meat. The seed above is fixed, so sizes and places are
        // the same in every run.
        form.Ball(Vec3(0), Vec3(1, 0.8f, 0.9f) * random.Range(0.06f, 0.13f), i % 3 ? Meat : Bone, i, 0.3f, true);
        MakePiece("piece", gore, std::move(form.Mesh), 0.07f)->SetLocalPosition(random.Direction() * 0.25f);
    }
    return gore;
}

// All measures are multiples of size, so the same form serves for a bit of 0.03 and for the stump
// of 0.16.
Ref<SceneObject> MakeChunk(const char* name, float size) {
    const Ref<SceneObject> chunk = NewTemplate(name);
    Masonry form;
    form.Ball(Vec3(0), Vec3(size, size * 0.8f, size * 0.9f), Meat, 2, 0.3f, true);
    form.Ball({size * 0.5f, size * 0.3f, 0}, Vec3(size * 0.35f), Bone, 3, 0.2f, true);
    Show(chunk, std::move(form.Mesh), false);
    return chunk;
}

/// Where somebody has lost his legs.
Ref<SceneObject> MakeStump() {
    constexpr float Width = 0.16f;
    const Ref<SceneObject> stump = MakeChunk("stump", Width);
    AddCensor(stump, Width);
    return stump;
}

/// Lies on the ground, one drop after the other.
Ref<game::BloodTrailParticleEmitter> MakeTrail() {
    const Ref<SceneObject> object = NewTemplate("blood trail");
    const auto drops = object->Add<ParticleSystem>();
    drops->Loops = true;
    // At 14 a second and 5 to 7 seconds of life, 70 to 98 of them lie there once it has run for a
    // while.
    drops->Rate = 14;
    drops->Life = {5, 7};
    drops->Size = {0.8f, 1.3f};
    // Each is at full size after 6% of its life, stays so until 80%, and then shrinks to nothing.
    drops->Growth = Curve{{0, 0.3f}, {0.06f, 1}, {0.8f, 1}, {1, 0}};
    drops->Shape.Radius = 0.2f;
    drops->RandomTurn = false;
    RandomSource random(9);
    for (int i = 0; i < 3; ++i) {
        Masonry blot;
        AddBlot(blot, Vec2(0), Vec2(0.12f, 0.17f), random);
        // AddBlot works in the xz plane. A quarter turn about x stands it up in the xy plane.
        blot.Mesh.Transform(ToMatrix({Vec3(0), AngleAxis(-90, Right)}));  // it faces whoever looks along its turn
        drops->Meshes.push_back(Mesh::Create(std::move(blot.Mesh), "drop of blood"));
    }
    drops->Material = Matter();
    const auto trail = object->Add<game::BloodTrailParticleEmitter>();
    trail->Layer = game::LayerSelector("Ground");
    // About z, which is across the blot after the turn above, anything up to half a turn either
    // way is allowed.
    trail->rotationOffsetMin = {0, 0, -180};
    trail->rotationOffsetMax = {0, 0, 180};
    return trail;
}

/// Whoever is dragged over the ground leaves a strip on it, which stays behind.
class Smears : public Component {
public:
    // The template, not the strip that is seen. OnStarted makes an instance of it, and only that
    // one is changed.
    Ref<game::BloodTrail> Strip;

private:
    void OnStarted() override {
        if (!game::GoreManager::GORE) return;
        // It is given a place but no parent. It follows through Follow alone, so it need not go
        // when this object does.
        _left = Instantiate(Strip, Pose{Object()->Position(), NoRotation});
        _left->Follow = Object();
    }
    void OnDestroyed() override {
        // Empty if gore was off at the start, hence the test. Otherwise the strip is let go here,
        // before the object it follows is gone.
        if (_left) _left->Detatch();
    }
    Ref<game::BloodTrail> _left;
};

Ref<SceneObject> MakeScratch() {
    const Ref<SceneObject> strip = NewTemplate("strip of blood");
    const auto shown = strip->Add<MeshRenderer>();
    shown->Materials = {Material::Create("ScorchTrail")};
    shown->CastShadows = Shadows::Off;
    const auto blood = strip->Add<game::BloodTrail>();
    blood->trailWidth = 0.5f;
    blood->lifetime = 9;
    blood->minVertexDistance = 0.3f;
    constexpr Color faint = Color::Hex(0x240408);  // the material makes it glow seven times as bright
    // The colour is the same at both ends and only the opacity changes: from 0 to 0.95 within the
    // first 0.3, then slowly to 1.
    blood->colorGradient = {{{0, faint}, {1, faint}}, {{0, 0}, {0.3f, 0.95f}, {1, 1}}};
    blood->Offset = {0, 0, -0.5f};  // it looks into the ground
    blood->Layer = game::LayerSelector("Ground");
    blood->UpdateInterval = 0;  // who drags somebody flies: it must begin below him

    const Ref<SceneObject> scratch = NewTemplate("scratch");
    Emitter spray = Drops;
    spray.Streams = true;
    spray.Count = 70;
    // Sprays backwards, against the object's own forward.
    Add(spray, scratch)->Shape.Axis = -Forward;
    scratch->Add<Smears>()->Strip = blood;
    return scratch;
}

}  // namespace

void AddCensor(const Ref<SceneObject>& wound, float width) {
    constexpr float Covers = 1.4f;
    // Mesh and material are made once and shared by all wounds. The square reaches from -1 to 1,
    // so its scale is half its side: a width of 0.16 gives 0.224, which is 0.448 across.
    static const std::shared_ptr<Mesh> square = Mesh::Create(
        {.Positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}}, .Corners = {0, 1, 2, 0, 2, 3}}, "censor");
    static const auto mosaic = Material::Create("Mosaic");
    const auto shown = NewObject("censor", wound)->Add<MeshRenderer>();
    shown->Mesh = square;
    shown->Materials = {mosaic};
    shown->CastShadows = Shadows::Off;
    shown->Object()->SetLocalScale(Covers * width);
    shown->Object()->Add<game::MossaicBlur>();
}

void AddGore() {
    const Ref<SceneObject> object = NewObject("gore");
    object->SetActive(false);  // until all is set
    const auto gore = object->Add<game::GoreManager>();
    // Each pool has another seed, so no two look alike. The splashes go from weak to strong.
    static const std::vector large{MakePool(1, 0.11f), MakePool(2, 0.12f), MakePool(3, 0.1f)},
        small{MakePool(4, 0.03f), MakePool(5, 0.026f), MakePool(6, 0.032f)},
        splashes{MakeSplash(0.4f), MakeSplash(1), MakeSplash(2)};
    // Stretched 2.4 times along z: 0.08 by 0.192 before the rim is made uneven.
    static const Ref<SceneObject> along = MakePool(7, 0.08f, 2.4f), burst = MakeGore(), cloud = MakeSplash(2.6f),
                                  chunk = MakeChunk("gore at the camera", 0.03f), stump = MakeStump(),
                                  head = MakeSplash(1.6f), scratch = MakeScratch();
    static const auto trail = MakeTrail();
    // The manager is new with each call, but the templates it is given are the same ones.
    gore->BloodPoolPrefab = large;
    gore->BloodSmallPoolPrefab = small;
    gore->DirectionalPoolPrefab = along;
    gore->GorePrefab = burst;
    gore->GoreParticlePrefab = cloud;
    gore->ImpactSmoke = Effect("smoke puff")->Get<ParticleSystem>();
    gore->GoreParticleChunkPrefab = chunk;
    gore->BloodSplash = splashes;
    gore->BloodTrail = trail;
    gore->BloodTrial_GroundScratch = scratch;
    gore->LegsGoneMeat = stump;
    gore->BurntFire = {"effects", "burning", 0};
    gore->HeadGore = head;
    object->SetActive(true);
}

}  // namespace content
