#include "content/effects/Emitter.h"
#include "content/traffic/Reels.h"
#include "content/traffic/Traffic.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/traffic/AIBoatController.h"
#include "game/traffic/WaterWheeler.h"

#include <algorithm>

namespace content {

namespace {

struct BoatKind {
    const char* Design;
    float Mass, Speed;  ///< kg, m/s
    int Share;
    float Sway;  ///< Of that of a small boat.
    float Deck;  ///< Metres above the sea on which one stands; 0: it has several.
    bool HasEngine = true;
};
constexpr BoatKind Kinds[] = {{"sailing boat", 3000, 6, 4, 1, 1, false},
                              {"speedboat", 1400, 17, 3, 1, 0.85f},
                              {"jet-ski", 350, 15, 2, 1, 0.7f},
                              {"ferry", 90000, 8, 1, 0.15f, 0}};

/// What it has churned up floats on behind it, and outlasts it.
void AddFoam(const VehicleTemplate& t, const BoatKind& kind, const engine::Ref<engine::SceneObject>& surface) {
    const float half = t.High.x, across = std::clamp(half / 2.6f, 0.28f, 1.2f);  // metres
    Emitter foam{.Name = "foam", .Streams = true, .Radius = 0.5f * half, .Spread = Emitter::Ring, .Drag = 1};
    foam.Count = int((kind.HasEngine ? 5.f : 2.f) * kind.Speed / across);
    foam.Speed = {0.2f, 0.8f};
    foam.Life = {0.8f, 2};
    foam.Size = Vec2(0.5f, 1.1f) * across;
    foam.Growth = Curve{{0, 0.5f}, {0.1f, 1}, {1, 1.9f}};
    foam.Wear = Curve{{0, 0.1f}, {0.5f, 0.4f}, {1, 1}};
    foam.From = Color::Hex(0xF2FCFC);
    foam.To = Color::Hex(0xDDF4F6);
    foam.Opacity = 0.85f;
    foam.Bulk = 0.3f;
    Add(foam, surface);
}

engine::Ref<engine::SceneObject> Make(const BoatKind& kind) {
    constexpr float SeenFrom = 800;
    const VehicleTemplate t(*FindVehicle(kind.Design), SeenFrom);
    t.Object->SetTag(game::GameConstants::BOAT_TAG);
    if (kind.Deck > 0)
        t.AddDeck(kind.Deck);
    else
        t.AddStoreys(3);
    for (const char* sail : {"boom", "jib"}) t.AddSail(sail);
    const auto body = t.AddBody(kind.Mass, {0, 0.2f, 0});
    body->Damping = 1;
    body->UsesGravity = false;
    const auto boat = t.Object->Add<game::WaterWheeler>();
    t.SetUp(*boat);
    boat->LOD0 = t.Shell;
    boat->LOD1 = t.Far;
    boat->CanPark = false;
    const auto reels = t.Object->Add<Reels>();
    reels->Shell = t.Shell;
    reels->Most = 25 * kind.Sway;
    if (const auto foam = t.Part("wake")) {  // it lies on the sea, however the boat rocks
        boat->WaterWake = engine::NewObject("surface", t.Object);
        boat->WaterWake->SetLocalPose({foam->LocalPosition(), engine::FromEuler(90, 0, 0)});
        foam->SetParent(boat->WaterWake);
        AddFoam(t, kind, boat->WaterWake);
    }
    if (const auto seat = t.Part("seat")) {  // named like the state of who sits there
        constexpr float AboveFloor = 0.5f;
        boat->PedPoint = engine::NewObject("Sits", t.Object);
        boat->PedPoint->SetLocalPosition(seat->LocalPosition() - engine::Up * AboveFloor);
    }
    const auto helm = t.Object->Add<game::AIBoatController>();
    helm->COM = {0, 0.2f, 0};
    helm->forwardForce = kind.Speed * 1.05f;  // the water takes as much at that speed
    helm->maxSpeed = kind.Speed;
    helm->turnSpeed = kind.Mass > 10000 ? 1.5f : 5;
    helm->obstacleLayers = game::LayerSelector("BoatObstacles");
    helm->boxSize = {2 * t.High.x, 1.2f, 2};
    helm->boxHeight = 0.9f;                      // where even the lowest has its hull
    constexpr float Sight = 20, Seconds = 2.5f;  // metres, and more the faster it is: two meet at twice the speed
    helm->detectionDistance = Sight + t.High.z + Seconds * kind.Speed;
    helm->arrivalDistance = 15;
    helm->smoothCornerRadius = 45;
    helm->waveHeight = 0.35f * kind.Sway;
    helm->swayPitchAngle *= 0.6f * kind.Sway;
    helm->swayRollAngle *= 0.6f * kind.Sway;
    if (kind.HasEngine) helm->EngineSource = t.AddSound("sounds/traffic/boat-loop", 180);
    return t.Object;
}

Fleet MakeAll() {
    Fleet fleet;
    for (const BoatKind& kind : Kinds) fleet.Add(Make(kind), kind.Share);
    return fleet;
}

}  // namespace

const Fleet& Boats() {
    static const Fleet fleet = MakeAll();
    return fleet;
}

}  // namespace content
