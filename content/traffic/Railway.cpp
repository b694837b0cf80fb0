/*
 * Builds the city's railway: a template of one train car with its body, sounds and a rail
 * controller that is still switched off, and a line object that holds the closed track and refers
 * to that template.
 */
#include "content/city/CityPaths.h"
#include "content/traffic/Traffic.h"
#include "content/traffic/VehicleTemplate.h"
#include "engine/audio/AudioSource.h"
#include "game/traffic/AIRailController.h"
#include "game/traffic/RailwayManager.h"

namespace content {

using engine::Ref, engine::SceneObject;

static Ref<SceneObject> MakeTrain() {
    constexpr float SeenFrom = 900, Length = 12.2f, Gap = 0.7f, Mass = 20000;
    const VehicleTemplate t(*FindVehicle("train"), SeenFrom);
    DestroyNow(t.Far);
    t.AddBox({-1.3f, 0.3f, -Length / 2}, {1.3f, 3.6f, Length / 2});
    t.AddBody(Mass, {0, 1.4f, 0})->IsKinematic = true;
    const auto car = t.Object->Add<game::RailWheeler>();
    t.SetUp(*car);
    car->LoopTrack = t.AddSound("sounds/traffic/train-loop", 200);
    car->LoopTrack->MinDistance = 12;
    car->FallTrack = t.AddSound("sounds/traffic/crash-hard", 300);
    car->FireScale = 4;
    const auto engine = t.Object->Add<game::AIRailController>();
    engine->SetEnabled(false);  // only one of them drives
    engine->HeadExtension = t.Part("head");
    engine->HeadExtension->SetActive(false);
    engine->hoverHeight = 0;
    engine->railAnchorDistance = 4;
    // From one car to the next it is 12.2 + 0.7 = 12.9 m.
    engine->rearSegmentSpacing = Length + Gap;
    engine->platformSize = {2.6f, 3.3f, Length};
    engine->platformCenter = {0, 1.95f, 0};
    return t.Object;
}

void AddRailway() {
    // Made at the first call and shared by later ones.
    static const Ref<SceneObject> train = MakeTrain();
    const Ref<SceneObject> line = engine::NewObject("railway");
    // The object stays inactive while it is filled, so that the manager starts with its track and
    // train in place.
    line->SetActive(false);
    const auto railway = line->Add<game::RailwayManager>();
    for (const engine::Pose& rail : RailLoop()) railway->waypoints.push_back({rail.Position, rail.Position});
    // The first point comes again at the end to close the loop, so RailLoop must not be empty.
    railway->waypoints.push_back(railway->waypoints.front());
    railway->Train = train;
    line->SetActive(true);
}

}  // namespace content
