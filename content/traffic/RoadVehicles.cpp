/*
 * Builds the templates of the road traffic, one for each row of Kinds, at the first call of
 * RoadVehicles(), and keeps them. MakeFleet turns a design into a VehicleTemplate; a part named
 * "handlebar" sends it to MakeBike, its absence to MakeCar, and AddDriver then gives either a
 * driver with the speed and sounds of the same row. Within MakeCar the tyres must be there before
 * the rims, and the trailer comes last, since it is joined to the lorry's finished body.
 */
#include "content/Offered.h"
#include "content/modelling/Inks.h"
#include "content/traffic/SirenLight.h"
#include "content/traffic/Traffic.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Joint.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/levels/LODComponent.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/people/PedestrianVoice.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/FourWheeler.h"
#include "game/traffic/TruckTrailerController.h"
#include "game/traffic/TwoWheeler.h"

#include <algorithm>

namespace content {

using engine::MeshRenderer, engine::Ref, engine::Resources, engine::SceneObject, engine::Vec3;
using game::AIVehicleController, game::FourWheeler, game::TwoWheeler;
using modelling::Finish, modelling::Ink, modelling::Model, modelling::Solid;

namespace {

constexpr float SeenFrom = 230;            // metres
constexpr float Sag = 0.012f;              // that a vehicle's weight presses its springs together
constexpr float Smoothing = 8, Wide = 50;  // how bends are taken; long vehicles need room

// One row describes one template. Fleet::Add writes the index of a template Share times: the
// shares add up to 29, so an even draw from them gives a sedan 5 times in 29.
struct RoadKind {
    const char* Design;
    float Mass, Speed, Acceleration;  ///< kg, m/s, m/s²
    int Share;                        ///< Of the traffic.
    // Null for a vehicle without a motor, which then gets no brake or horn sound either.
    const char* Engine;
    // Qualified, since inside the struct the bare name would mean this very member.
    float Smoothing = content::Smoothing;
    float Aside = 0;  ///< Metres to the right of the lane.
    const char* Trailer = nullptr;
};
// clang-format off
constexpr RoadKind Kinds[] = {
    {"sedan",      1350,  12.5f, 3,    5, "car-loop-1"}, {"hatchback",  1050, 12,    3,    5, "car-loop-2"},
    {"off-roader", 1900,  12,    2.6f, 3, "car-loop-3"}, {"sports car", 1300, 14,    4.5f, 2, "sports-loop"},
    {"pick-up",    1900,  12,    2.6f, 2, "car-loop-3"}, {"taxi",       1400, 13,    3.2f, 3, "car-loop-1"},
    {"police car", 1500,  12.5f, 3.5f, 1, "car-loop-2"}, {"van",        2100, 11.5f, 2.2f, 2, "car-loop-3"},
    {"bus",        11000, 10.5f, 1.5f, 1, "truck-loop", Wide},
    {"lorry",      8000,  10.5f, 1.4f, 1, "truck-loop", Wide, 0, "trailer"},
    {"motorbike",  260,   13,    4,    2, "bike-loop"},
    {"bicycle",    95,    5.5f,  1.5f, 2, nullptr, 5, 2.3f},
};
// clang-format on

engine::MeshData MeshOf(const Solid& solid) {
    Model model;
    model += solid;
    return model.Mesh();
}

/// Lamps that shine for a moment lie over those of the model.
void AddSignals(const VehicleTemplate& t, FourWheeler& car) {
    // Sorts the lamp faces of the body: tail lamps behind the middle give the brake lamps and the
    // rear corner, head lamps before it the front corner, and other faces are passed over. A
    // corner whose x is still zero afterwards means that no such lamp reaches to the right, and it
    // gets no indicator.
    Solid brakes;
    Vec3 back(0), front(0);
    for (const Solid::Face& face : t.Form.Parts[0].Form.Faces) {
        const bool isBack = face.Ink.Finish == Finish::TailLamp && face.Middle().z < 0;
        if (!isBack && (face.Ink.Finish != Finish::HeadLamp || face.Middle().z < 0)) continue;
        Vec3& outermost = isBack ? back : front;
        for (const Vec3& point : face.Points)
            if (point.x > outermost.x) outermost = Vec3(point.x, face.Middle().y, face.Middle().z);
        if (!isBack) continue;
        Solid::Face lit = face;
        lit.Ink = Ink(0xFF1408, Finish::Glow);
        // Lifted 12 mm along its normal, as a lit face in the very plane of the lamp below would
        // flicker with it.
        for (Vec3& point : lit.Points) point += face.Normal() * 0.012f;
        brakes.Faces.push_back(lit);
    }
    if (!brakes.Faces.empty()) car.BrakeLamps = t.Show("brake lamps", t.Shell, MeshOf(brakes));
    for (const float side : {1.f, -1.f}) {
        Solid lamps;
        // The corners are taken on the right side and mirrored: an outermost point at x 0.8 puts
        // indicators at 0.76 and -0.76.
        for (const Vec3& at : {back, front})
            if (at.x > 0)
                lamps += modelling::Box({0.13f, 0.13f, 0.16f}, Ink(0xFF9A10, Finish::Glow))
                             .At(side * (at.x - 0.04f), at.y - 0.06f, at.z);
        if (lamps.Faces.empty()) continue;
        (side > 0 ? car.RightLamps : car.LeftLamps) = t.Show("indicators", t.Shell, MeshOf(lamps));
    }
    for (const auto& lamps : {car.BrakeLamps, car.LeftLamps, car.RightLamps})
        if (lamps) lamps->SetActive(false);
}

/// The lamps on its roof stay dark until it hunts somebody.
void AddSiren(const VehicleTemplate& t, FourWheeler& car) {
    const Ref<SceneObject> lit = t.Part("siren");
    // The dark twin is made from the form, so the object of the lit siren stays as it is. Plain
    // faces keep their ink; the others turn dark red or dark blue by how much red they hold.
    Solid dark = t.Form.Parts[size_t(t.Form.Find("siren"))].Form;
    for (Solid::Face& face : dark.Faces)
        if (face.Ink.Finish != Finish::Plain)
            face.Ink = Ink(face.Ink.Color.r > 0.5f ? 0x8A1E1A : 0x1C3C8A, Finish::Coat);
    t.Show("siren that is off", t.Shell, MeshOf(dark));
    // A little larger than the dark twin, so that it covers it while both are shown.
    lit->SetLocalScale(1.03f);
    lit->SetSiblingIndex(0);
    lit->SetActive(false);
    const auto howl = t.AddSound("sounds/traffic/siren-loop", 220);
    // Light and howl share one switch: the sound plays when enabled and hangs under the lit siren,
    // so activating that object starts both.
    howl->Loop = howl->PlayWhenEnabled = true;
    howl->Volume = 0.5f;
    howl->Object()->SetParent(lit);
    SirenLight::AddTo(lit, 0.62f);
    car.PursuitVehicle = true;
}

/// All tyres in one mesh: on these it lies when nobody drives it.
Ref<MeshRenderer> AddTyres(const VehicleTemplate& t) {
    Solid all;
    for (const Model::Part& part : t.Form.Parts)
        if (part.Name.starts_with("wheel")) all += part.Form;
    const Ref<SceneObject> tyres = t.Show("tyres", t.Object, MeshOf(all));
    tyres->SetActive(false);
    return tyres->Get<MeshRenderer>();
}

/// Whoever has chosen his paint has chosen his rims, too: steel, white, nearly black or bronze.
void AddRims(const VehicleTemplate& t, FourWheeler& car) {
    constexpr Vec3 Tints[] = {Vec3(1), Vec3(1.2f), Vec3(0.3f), {0.9f, 0.68f, 0.42f}};
    const auto isPainted = [](const Solid::Face& face) { return face.Ink.Finish == Finish::Paint; };
    if (std::ranges::none_of(t.Form.Parts[0].Form.Faces, isPainted)) return;
    for (const Vec3& tint : Tints) {
        // A copy, because VehicleTemplate hands the same coat to one part after another and a tint
        // set on it would colour them all. Index 0 is the mesh of all tyres, which MakeCar must
        // have added by now.
        const auto rims = car.TyreMeshes[0]->Materials[0]->Copy();
        rims->Set("TintColor", engine::Vec4(tint, 1));
        car.TyreMaterials.push_back(rims);
    }
}

/// Two boxes: over the narrower cabin it rolls on when it tumbles.
void AddColliders(const VehicleTemplate& t) {
    constexpr float Clearance = 0.32f, Longest = 2.8f;
    const bool isCar = t.High.z < Longest;
    // A car 1.5 m high gets its lower box from 0.32 to 0.93 m and the cabin from there to 1.5.
    // Whatever reaches 2.8 m or more ahead of its origin is one box up to the roof.
    const float waist = isCar ? t.High.y * 0.62f : t.High.y;
    t.AddBox({t.Low.x, Clearance, t.Low.z}, {t.High.x, waist, t.High.z});
    if (isCar) t.AddBox({t.Low.x * 0.72f, waist, t.Low.z * 0.72f}, {t.High.x * 0.72f, t.High.y, t.High.z * 0.3f});
}

// Needs the lorry's rigid body and its Front, which MakeCar sets before. The trailer becomes a
// child of the lorry but has a body of its own, held by the joint. Without LODComponent and far
// form it is left with its near model.
void AddTrailer(const char* design, FourWheeler& lorry) {
    constexpr float Axle = -7.7f;
    const VehicleTemplate t(*FindVehicle(design), SeenFrom);
    const Ref<SceneObject> trailer = t.Object;
    trailer->SetParent(lorry.Object(), false);
    trailer->SetLocalPosition({0, 0, -1.75f});
    DestroyNow(trailer->Get<game::LODComponent>());
    DestroyNow(t.Part("wheels"));  // the lorry's own turn there
    DestroyNow(t.Far);
    t.AddBox({-1.25f, 0.75f, -9.4f}, {1.25f, 3.85f, 1.15f});
    const auto body = t.AddBody(6000, {0, 0.9f, -5});
    const auto joint = trailer->Add<engine::Joint>();
    joint->Connected = lorry.Object()->Get<engine::RigidBody>();
    joint->Anchor = {0, 1.06f, 0};
    joint->LowerAngles = {-12, -88, -4};  // a fifth wheel lets it nod and turn, hardly roll
    joint->UpperAngles = {12, 88, 4};
    const auto controller = trailer->Add<game::TruckTrailerController>();
    // This field takes the trailer's body, not the Joint made above.
    controller->joint = body;
    controller->fourWheeler = &lorry;
    controller->WheelPoint = {0, lorry.Front.y, Axle};
    trailer->SetTag(game::GameConstants::PROPCOLLIDER_TAG);
    const auto wreck = trailer->Add<game::PropDestruction>();
    wreck->AutoRegisterCombatTarget = true;
    wreck->DestructionPrefab = {"wrecks", design, 0};
}

void MakeCar(const VehicleTemplate& t, const RoadKind& kind) {
    AddColliders(t);
    t.AddBody(kind.Mass, {0, 0.55f, 0});
    const Ref<FourWheeler> car = t.Object->Add<FourWheeler>();
    t.SetUp(*car);
    // Once detached, the wheels hang directly under the vehicle, so that LocalPosition() below is
    // measured from it and not from another part.
    car->frontLeftWheel = t.Detach("wheel front left");
    car->frontRightWheel = t.Detach("wheel front right");
    car->rearWheelsMesh = t.Detach("wheels rear");
    // This mesh must come first: AddRims takes the material from index 0. The rear wheels, the
    // left and the right one follow.
    car->TyreMeshes.push_back(AddTyres(t));
    for (const auto& wheel : {car->rearWheelsMesh, car->frontLeftWheel, car->frontRightWheel})
        car->TyreMeshes.push_back(wheel->Get<MeshRenderer>());
    AddRims(t, *car);
    car->LOD0 = car->VehicleBody = t.Shell;
    car->LOD1 = t.Far;
    const Vec3 front = car->frontLeftWheel->LocalPosition(), back = car->rearWheelsMesh->LocalPosition();
    car->wheelRadius = front.y;
    car->com = {0, 0.55f, 0};
    car->Front = {0, car->TargetHeight() - Sag, front.z};
    car->Back = {0, car->TargetHeight() - Sag, back.z};
    car->layerMask = game::LayerSelector("Road");
    car->distance = car->TargetHeight() + 0.08f;
    // With the hub at 0.33 m these limits are 0.18 and 0.45 m.
    car->suspensionLimit = {front.y - 0.15f, front.y + 0.12f};
    car->rollAmount = 8;
    car->LiftOffset = 0.6f;
    car->CanPark = !kind.Trailer && t.High.z < 2.8f;
    AddSignals(t, *car);
    if (t.Part("siren")) AddSiren(t, *car);
    if (kind.Trailer) AddTrailer(kind.Trailer, *car);
}

void MakeBike(const VehicleTemplate& t, const RoadKind& kind) {
    t.AddBox({-0.3f, 0.35f, -0.9f}, {0.3f, 1.65f, 0.9f});
    t.AddBody(kind.Mass, {0, 0.5f, 0});
    const Ref<TwoWheeler> bike = t.Object->Add<TwoWheeler>();
    t.SetUp(*bike);
    bike->frontWheel = t.Part("wheel front");
    bike->rearWheel = t.Part("wheel rear");
    bike->handlebar = t.Part("handlebar");
    bike->VehicleBody = t.Shell;
    bike->wheelReference = bike->rearWheel->Get<MeshRenderer>();
    bike->com = {0, 0.5f, 0};
    // Takes the hub from the form, whose pivots are measured from the whole model, while a wheel
    // object stands relative to its parent part. With a travel of 0.2 m the spring starts 0.088 m
    // above the hub. Both wheels must exist in the design.
    const auto spring = [&](const char* wheel) {
        const Vec3 hub = t.Form.Parts[size_t(t.Form.Find(wheel))].Pivot;
        return Vec3(0, hub.y + bike->suspensionTravel / 2 - Sag, hub.z);
    };
    bike->Front = spring("wheel front");
    bike->Back = spring("wheel rear");
    bike->layerMask = game::LayerSelector("Road");
    bike->rollAmount = 55;
    bike->pitchAmount = 2;
    bike->CanPark = false;
    bike->FireScale = 1;
    DestroyNow(t.Far);
}

void AddDriver(const VehicleTemplate& t, const RoadKind& kind) {
    const auto driver = t.Object->Add<AIVehicleController>();
    driver->Manner = {kind.Aside, int(kind.Smoothing)};
    driver->isTwoWheeler = bool(t.Part("handlebar"));
    driver->engineForce = kind.Acceleration;
    driver->speedMultiplier = 1;
    driver->maxSpeed = kind.Speed;
    driver->turnSpeed = 2;
    driver->turnDamping = 6;
    driver->obstacleLayers = game::LayerSelector("TrafficObstacles");
    driver->boxSize = {driver->isTwoWheeler ? 0.7f : 2 * t.High.x, 0.8f, 0.3f};
    driver->boxHeight = 0.85f;
    driver->detectionDistance = 6;
    driver->stuckThreshold = 12;
    driver->reverseDuration = {1.5f, 3};
    driver->voiceData = Resources::Load<game::PedestrianVoice>("tables/voices/heavy-man");
    driver->NPCVoiceSource = t.AddSound("", 40);
    // The bicycle stops here and keeps just the source for its rider's voice.
    if (!kind.Engine) return;
    // The joined string lives until the end of this statement, so its path can be read only during
    // the call.
    driver->engineSound = t.AddSound((std::string("sounds/traffic/") + kind.Engine).c_str(), 70);
    driver->engineSound->Loop = true;
    driver->brakeSound = t.AddSound("sounds/traffic/brakes", 90);
    driver->brakeSound->Volume = 0.35f;
    driver->hornSound = {"traffic", "horn"};
}

Fleet MakeFleet() {
    Fleet fleet;
    for (const RoadKind& kind : Kinds) {
        const VehicleTemplate t(*FindVehicle(kind.Design), SeenFrom);
        t.Part("handlebar") ? MakeBike(t, kind) : MakeCar(t, kind);
        AddDriver(t, kind);
        fleet.Add(t.Object, kind.Share);
    }
    return fleet;
}

}  // namespace

const Fleet& RoadVehicles() {
    static const Fleet fleet = MakeFleet();
    return fleet;
}

// Compares the text of the names. "off-roader" stands third in Kinds and so yields Templates[2];
// an unknown name gives null and does not even build the fleet. This holds only while MakeFleet
// adds exactly one template a row, in the order of the rows.
Ref<SceneObject> RoadVehicle(std::string_view design) {
    const auto found = std::ranges::find(Kinds, design, &RoadKind::Design);
    return found == std::end(Kinds) ? nullptr : RoadVehicles().Templates[size_t(found - Kinds)];
}

}  // namespace content
