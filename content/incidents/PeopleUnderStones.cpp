// The cornice of a house has come down. A pale column of dust stands over the street, and people lie under the stones:
// arms wave out of them. Fists break a stone, and hands carry it away.
#include "content/Offered.h"
#include "content/effects/Emitter.h"
#include "content/incidents/CriesForHelp.h"
#include "content/incidents/Fronts.h"
#include "content/incidents/Incidents.h"
#include "content/incidents/Lingers.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/props/TearsOut.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/Onlookers.h"
#include "game/quests/SideQuestManager.h"
#include "game/quests/StuckBetweenInstance.h"
#include "game/quests/StuckBetweenQuest.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <array>
#include <cmath>

namespace content {

using namespace engine;

namespace {

using modelling::Ink, modelling::Solid;
using enum Emitter::Stuff;

constexpr Color Sand = Color::Hex(0xCDB48C), Dust = Color::Hex(0xE3D6C2), PaleDust = Color::Hex(0xF6EFE4),
                Concrete = Color::Hex(0xD1BDA8);

// clang-format off
const Emitter Column{.Name = "column of dust", .Count = 6, .Streams = true, .Radius = 4, .Spread = 8, .Speed = {9, 12},
                     .Life = {13, 17}, .Size = {5, 8}, .Drag = 0.01f, .Growth = Curve{{0, 0.35f}, {0.15f, 1}, {1, 2.8f}},
                     .Wear = Curve{{0, 0.02f}, {0.6f, 0.15f}, {1, 0.98f}}, .Heat = Curve::Constant(0.07f), .From = Sand,
                     .To = Dust};
// Gravity is slightly negative, so this dust drifts upwards and does not settle.
const Emitter OnGround{.Name = "dust on the ground", .Count = 4, .Streams = true, .Radius = 9, .Spread = Emitter::Ring, .Lift = 0.1f,
                       .Speed = {0.4f, 1.6f}, .Life = {5, 8}, .Size = {1, 2}, .Drag = 0.4f, .Gravity = -0.004f,
                       .Growth = Curve{{0, 0.4f}, {0.3f, 1}, {1, 2}}, .Wear = Curve{{0, 0.4f}, {0.5f, 0.5f}, {1, 0.98f}},
                       .From = Dust, .To = PaleDust, .Opacity = 0.6f};
// Unlike the two clouds above, this one and the lumps do not set Streams: they belong to the
// moment when a stone breaks.
const Emitter Breaks{.Name = "dust", .Count = 14, .Radius = 0.6f, .Spread = 100, .Lift = 0.5f, .Speed = {2, 7},
                     .Life = {0.7f, 1.5f}, .Size = {0.5f, 1}, .Drag = 3, .Growth = Curve{{0, 0.4f}, {0.15f, 1}, {1, 2.3f}},
                     .Wear = Curve{{0, 0.05f}, {0.4f, 0.35f}, {1, 0.97f}}, .From = Dust, .To = PaleDust};
// The lumps bounce off the ground at full size and shrink only in the last 15 percent of their
// life, so none vanishes suddenly.
const Emitter Lumpy{.Name = "lumps", .Of = Lumps, .Count = 26, .Radius = 0.6f, .Spread = 75, .Lift = 0.5f, .Speed = {3, 10},
                    .Life = {1.5f, 3}, .Size = {0.12f, 0.4f}, .Drag = 0.2f, .Gravity = 1.2f,
                    .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}}, .From = Concrete, .To = Concrete, .Collides = true};
// clang-format on

// ---- stones ----

constexpr Ink Cornice{0xD3CEC2}, Plaster{0xBBB1A3}, Brick{0xA8705C}, Iron{0x5A4A42};

/// A piece of a moulded cornice, a slab with its rods, a lump of brickwork. Each lies around its own middle.
Solid Form(int kind) {
    // Stone builds upwards from its base, so each main piece is lowered by half its height: 0.5 by
    // 0.25, 0.34 by 0.17, 0.62 by 0.31. Otherwise the stones would turn about their undersides in
    // the heap and in the hands. Any kind from 2 upwards gets the brickwork.
    switch (kind) {
        case 0: {
            // The beam reaches up to 0.25 and the moulding starts at 0.2, so they overlap and
            // leave no gap.
            Solid beam = modelling::Stone({2.3f, 0.5f, 0.62f}, 3, Cornice).At(0, -0.25f, 0);
            return beam + modelling::Box({-1, 0.2f, -0.38f}, {0.9f, 0.32f, 0.36f}, Cornice.Shade(1.1f));
        }
        case 1: {
            Solid slab = modelling::Stone({1.5f, 0.34f, 1.15f}, 8, Plaster, 12).At(0, -0.17f, 0);
            // The rods start at x = 0.7, just inside the slab's end at 0.75, and stick out to 1.3.
            // Their tips rise with z, from 0.21 to about 0.41, so that no two are bent alike.
            for (const float z : {-0.3f, 0.05f, 0.36f})
                slab += modelling::Tube({{0.7f, 0, z}, {1.05f, 0.06f, z}, {1.3f, 0.3f + z * 0.3f, z + 0.1f}}, {0.025f},
                                        4, Iron);
            return slab;
        }
        default: {
            Solid lump = modelling::Stone({1, 0.62f, 0.8f}, 14, Brick, 14).At(0, -0.31f, 0);
            // The cap sits from 0.24 to 0.38, sunk 7 cm into the brickwork, whose top is at 0.31.
            return lump + modelling::Stone({0.98f, 0.14f, 0.82f}, 14, Cornice, 6).At(0, 0.24f, 0);
        }
    }
}
// Must agree with the cases in Form: it sizes the cache in MeshOf and sets how many stones
// MakeParts makes for the hands.
constexpr int Forms = 3;

// Builds each form at the first request and keeps it, so the stone in the heap and the one in the
// hands share one mesh. The kind is used as an index without a check and must lie from 0 to Forms
// - 1.
std::shared_ptr<Mesh> MeshOf(int kind) {
    static std::array<std::shared_ptr<Mesh>, Forms> made;
    if (!made[size_t(kind)]) {
        modelling::Model model;
        model += Form(kind);
        made[size_t(kind)] = Mesh::Create(model.Mesh(), "fallen stone");
    }
    return made[size_t(kind)];
}

// Gives a stone its look and a box that fits it. The box takes its centre from the mesh, since
// moulding, rods and cap stick out on one side and shift the bounds off the origin.
void AddBody(const Ref<SceneObject>& stone, int kind) {
    static const modelling::Surfaces surfaces("fallen stone");
    const auto renderer = stone->Add<MeshRenderer>();
    renderer->Mesh = MeshOf(kind);
    renderer->Materials = {surfaces.Matte};
    const Bounds& bounds = renderer->Mesh->Bounds();
    const auto body = stone->Add<BoxCollider>();
    body->SetCenter(bounds.Center);
    body->SetSize(bounds.Size());
}

/// In the hero's hands, then through the air, and in pieces.
Ref<SceneObject> MakeHeld(int kind) {
    constexpr float Mass = 300;  // kg
    const Ref<SceneObject> held = NewTemplate("stone in hands");
    // The stone is equipped like a vehicle, with its tag and its visual component, which also
    // holds the settings for lifting.
    held->SetTag(game::GameConstants::VEHICLE_TAG);
    // Has to come before the handle is set up, which takes the MeshRenderer made here.
    AddBody(held, kind);
    const auto body = held->Add<RigidBody>();
    body->Mass = Mass;
    body->IsInterpolated = true;
    const auto handle = held->Add<game::GenericVehicleVisual>();
    handle->LiftOffset = 0.5f;
    handle->LiftCameraDistance = 1;
    handle->VehicleBodyForFire = held->Get<MeshRenderer>();
    const auto breaks = held->Add<game::PropDestruction>();
    breaks->AutoRegisterLaserTarget = false;
    breaks->DestructionPrefab = {"under stones", "breaks", 0};
    breaks->CameraShake = {"impact", "punch", 0};
    // Much wider than the 14 metres of a stone that breaks in the heap.
    breaks->CameraShakeRadius = 40;
    return held;
}

Ref<SceneObject> MakeBreaking() {
    const Ref<SceneObject> burst = NewTemplate("stone breaks");
    Add(Breaks, burst)->Shape.Axis = Up;
    Add(Lumpy, NewObject(Lumpy.Name, burst))->Shape.Axis = Up;
    // Longer than the 3 seconds that a lump can live, so nothing is cut off in the air.
    burst->Add<GoesAfter>()->Seconds = 4;
    return burst;
}

// ---- who lies there ----

struct Lies {
    // Chooses the form in MeshOf and also the entry under "in hands", so it must be below Forms.
    int Kind;
    Vec3 Place, Turn;  ///< Degrees.
};
/// Across his legs and his back: head and arms are free.
constexpr Lies Heap[] = {{0, {0.05f, 0.5f, -0.45f}, {4, 12, -5}},
                         {1, {-0.1f, 0.74f, 0.12f}, {-12, -14, 10}},
                         {2, {0.72f, 0.36f, 0.2f}, {6, 35, 4}}};

// Adds one stone that can be beaten to pieces or torn out. The heap must already have its
// StuckBetweenInstance, for the stone enters itself in that list at the end.
void AddStone(const Ref<SceneObject>& heap, const Lies& lies) {
    constexpr float Blows = 3;
    const Ref<SceneObject> stone = NewObject("stone", heap);
    stone->SetLayer(game::Layers::Prop);
    stone->SetLocalPose({lies.Place, FromEuler(lies.Turn)});
    AddBody(stone, lies.Kind);
    const auto target = stone->Add<game::VyrnCombatTarget>();
    target->Priority = 1;
    target->SnapClosestPoint = true;
    target->HitImpact = {"destruction", "wall"};
    const auto prop = stone->Add<game::PropDestruction>();
    prop->AutoRegisterCombatTarget = true;
    prop->Health = Blows;
    prop->DestructionPrefab = {"under stones", "breaks", 0};
    prop->CameraShake = {"impact", "punch", 0};
    prop->CameraShakeRadius = 14;
    const auto torn = stone->Add<game::TearsOut>();
    // The same kind as in the heap, so that the stone does not change its shape when he takes it.
    // This relies on MakeParts listing the held stones in order of kind.
    torn->InHands = {"under stones", "in hands", lies.Kind};
    torn->Buries = true;
    heap->Get<game::StuckBetweenInstance>()->Stones.push_back(prop);
}

Ref<SceneObject> MakeTrapped() {
    const Ref<SceneObject> heap = NewTemplate("somebody under stones");
    heap->Add<game::StuckBetweenInstance>();
    // After the instance has been added, because AddStone asks the heap for it.
    for (const Lies& stone : Heap) AddStone(heap, stone);
    return heap;
}

// ---- the place ----

/// What else came down: too small to hide anybody.
void AddRubble(const Ref<SceneObject>& place) {
    constexpr int Pieces = 34;
    constexpr Vec2 Wide{14, 3.4f};  // metres along the wall, and out from it
    // A fixed seed again: the rubble is the same before every house.
    RandomSource chance(5);
    modelling::Model rubble;
    for (int i = 0; i < Pieces; ++i) {
        const float size = chance.Range(0.15f, 0.55f);
        // The product of two draws crowds the pieces towards the wall: they lie between 0.2 and
        // 3.6 metres out, but on average at about 1.05. Each sinks 5 cm, so that none seems to
        // hover.
        const Vec3 at{chance.Range(-Wide.x, Wide.x), -0.05f, Wide.y * chance.Value() * chance.Value() + 0.2f};
        // Two of three pieces are cornice. The multiples of three alternate: 0 is plaster, 3
        // brick, 6 plaster again.
        rubble += modelling::Rock(Vec3(size, size * 0.7f, size), i,
                                  i % 3   ? Cornice
                                  : i % 2 ? Brick
                                          : Plaster)
                      .Turn(0, chance.Range(0.f, 360.f), 0)
                      .At(at);
    }
    modelling::Assemble(rubble, modelling::Surfaces("fallen stone"), place.Raw());
}

Ref<SceneObject> MakeQuest() {
    const Ref<SceneObject> object = NewTemplate("people under stones");
    const auto quest = object->Add<game::StuckBetweenQuest>();
    // These names are the keys in MakeParts; a key renamed there must be renamed here too, and in
    // AddStone, MakeHeld and AddTo.
    quest->StuckPrefab = {"under stones", "somebody", 0};
    quest->QuestBar = {"under stones", "bar", 0};
    quest->startAreaRadius = 75;  // they are there before one sees that they weren't
    quest->Onlookers = object->Add<game::Onlookers>();
    quest->Onlookers->Away = 6;

    const auto cries = object->Add<CriesForHelp>();
    cries->About = "buried";
    // Asks the quest at the time of the call, as the trapped person does not exist yet when this
    // template is built.
    cries->Who = [](const SceneObject& quest) { return quest.Get<game::StuckBetweenQuest>()->Trapped(); };

    const Ref<ParticleSystem> column = Add(Column, NewObject(Column.Name, object));
    // Leans by about 14 degrees.
    column->Shape.Axis = Normalised(Vec3(0.22f, 1, 0.1f));  // the wind comes from the sea
    column->Object()->SetLocalPosition({0, 1, 3});
    column->Object()->Add<HasBegun>();
    const Ref<ParticleSystem> ground = Add(OnGround, NewObject(OnGround.Name, object));
    ground->Object()->SetLocalPosition({0, 0.5f, 3});
    ground->Object()->Add<HasBegun>()->Ago = 6;
    const Ref<SceneObject> rubble = NewObject("rubble", object);
    AddRubble(rubble);
    // Both clouds and the rubble get 25 seconds, more than the 17 that a puff of the column can
    // live.
    for (const Ref<SceneObject>& stays :
         {Ref<SceneObject>(column->Object()), Ref<SceneObject>(ground->Object()), rubble})
        stays->Add<Outlives>()->Seconds = 25;
    const auto rumble = object->Add<Calls>();
    rumble->Sound = "destruction/collapse-end";
    rumble->Shakes = 260;
    rumble->Every = {14, 20};

    quest->stuckScreenMarker = AddMarker(object, "marker", "bricks");
    // Starts hidden; the quest has the reference with which to show it.
    quest->stuckScreenMarker->Object()->SetActive(false);
    return object;
}

// ---- where ----

/// Metres in which they lie. Closer to it, the next blow after the last stone would carry him into the house.
constexpr float FromWall = 2.7f;

/// On the pavement before a house, wherever nothing else stands.
void AddPlaces(const Ref<SceneObject>& group) {
    constexpr float Reach = 15, Step = 0.5f, Apart = 5, Room = 2.4f;  // metres
    // So far back that the very first spot passes the test of distance: -15 is 15 metres from -30.
    float last = -2 * Reach;
    for (float along = -Reach; along <= Reach; along += Step) {
        const Vec3 place{along, 0, FromWall};
        // Moves on only after a place was made, so a blocked spot costs half a metre and not a
        // whole gap: if -15 is taken and -14.5 free, the next can be at -9.5. At most seven places
        // fit.
        if (along - last < Apart || !IsPavementFree(group->ToWorld(place), Room)) continue;
        // Looks random but depends on the spot alone, so it is the same each time: 0 degrees at 0,
        // about -28 at 5, never beyond 65 either way.
        const float turn = 65 * std::sin(along * 7);  // they lie with their heads to the street, more or less
        NewObject("place", group)->SetLocalPose({place, AngleAxis(turn, Up)});
        last = along;
    }
}

void AddTo(game::SideQuestManager& manager) {
    constexpr size_t Houses = 7;
    constexpr Vec3 Middle[] = {{-3, 0, FromWall}, {3, 0, FromWall}};
    manager.StuckPreset = {"under stones", "quest", 0};
    for (const Pose& front : FreeFronts(Houses, Middle, 2.4f, 11)) {
        const Ref<SceneObject> group = NewObject("where a cornice comes down", manager.Object());
        group->SetPose(front);
        // Only after SetPose: the test for free pavement converts each spot to world space through
        // the group.
        AddPlaces(group);
        manager.StuckGroups.push_back(group);
    }
}

std::vector<game::PrefabHolder::Container> MakeParts() {
    std::vector<Ref<SceneObject>> held;
    // Pushed in order of kind, since the place in this list is the number by which AddStone asks
    // for a stone.
    for (int kind = 0; kind < Forms; ++kind) held.push_back(MakeHeld(kind));
    return {{"quest", {MakeQuest()}},
            {"somebody", {MakeTrapped()}},
            {"breaks", {MakeBreaking()}},
            {"in hands", std::move(held)},
            {"bar", {MakeIncidentBar({.Stages = {"help"}})}}};
}

// Nothing above calls MakeParts or AddTo. They are handed to these two objects, which are
// constructed with the other globals and tie the parts and the places to the game.
const Category<game::PrefabHolder> Parts{"under stones", MakeParts};
const Incident Added{game::SideQuestType::StuckBetween, AddTo};

}  // namespace
}  // namespace content
