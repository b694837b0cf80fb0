/*
 * Puts a van on the pavement with its doors open, sheets streaming out of it and bundles lying
 * behind it. PutMoneyTransport first builds a placeholder under the quest, carrying the load and
 * the alarm. A component on it measures the distance to the hero each frame; once he is within 200
 * metres it spawns a traffic van at its own pose, hangs load and alarm on that van and switches
 * itself off. The end of the quest destroys the alarm and releases the van to the traffic spawner.
 * The quest has to be a parent of the placeholder, for the component looks up the hierarchy for
 * its QuestInstance.
 */
#include "content/incidents/MoneyTransport.h"

#include "content/effects/Emitter.h"
#include "content/incidents/Lingers.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Shapes.h"
#include "content/traffic/Traffic.h"
#include "engine/core/Random.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/population/AIRuntimeRadius.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/QuestInstance.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace content {

using namespace engine;
using modelling::Finish, modelling::Ink;

namespace {

constexpr uint32_t Green = 0x2F5D50;
constexpr Color Note = Color::Hex(0xBFD6B4), Pale = Color::Hex(0xE4EBD2);

// The size holds for nine tenths of a sheet's life and then runs to zero, so that it shrinks away
// and does not blink out.
const Emitter Notes{.Name = "notes",
                    .Of = Emitter::Stuff::Sheets,
                    .Count = 16,
                    .Streams = true,
                    .Radius = 0.5f,
                    .Spread = 40,
                    .Speed = {2.5f, 6},
                    .Life = {5, 9},
                    .Size = {0.13f, 0.2f},
                    .Drag = 1.1f,
                    .Gravity = 0.1f,
                    .Growth = Curve{{0, 1}, {0.9f, 1}, {1, 0}},
                    .From = Note,
                    .To = Pale};

/// Of the van: it is dark behind them.
modelling::Model OpenDoors() {
    constexpr float Low = 0.46f, High = 2.08f, Half = 0.78f, Back = -2.64f, Ajar = 18;  // metres, degrees
    modelling::Model doors;
    doors += modelling::Box({-Half, Low, Back - 0.03f}, {Half, High, Back}, Ink(0x15181B));
    // Each leaf is modelled with its hinge at the origin and reaching backwards, so Turn must come
    // before At: it swings on the hinge, which then goes to x = 0.86 or -0.86. The sign of side
    // mirrors the angle.
    for (const float side : {-1.f, 1.f})
        doors += modelling::Box({-0.03f, Low, -Half}, {0.03f, High, 0}, Ink(Green, Finish::Coat))
                     .Turn(0, -side * Ajar, 0)
                     .At(side * (Half + 0.08f), 0, Back);
    return doors;
}

modelling::Model Bundles() {
    constexpr int Count = 26;
    constexpr Vec2 Along{-5.2f, -1.4f}, Out{1.2f, 3.6f};  // metres
    // The seed is fixed, so the bundles lie the same way each time. Another draw, or another order
    // of draws, moves all that follow.
    RandomSource chance(9);
    modelling::Model bundles;
    for (int i = 0; i < Count; ++i) {
        const Vec3 at{chance.Range(Along.x, Along.y), 0, chance.Range(Out.x, Out.y)};
        const float turn = chance.Range(0.f, 180.f);
        bundles += modelling::Box({-0.11f, 0, -0.05f}, {0.11f, 0.07f, 0.05f}, Ink(0x9DBB8E)).Turn(0, turn, 0).At(at);
        // The band stands out 2 mm at the sides and 3 mm on top, or it would share its faces with
        // the bundle and flicker. It needs the same turn and place.
        bundles += modelling::Box({-0.02f, 0, -0.052f}, {0.02f, 0.073f, 0.052f}, Ink(0xEDE6D0)).Turn(0, turn, 0).At(at);
    }
    return bundles;
}

/// The van is one of the traffic: one can lift it, throw it and burn it. It comes when he is near, and stays until he
/// has gone.
class Transport : public Component {
public:
    Ref<SceneObject> Load, Alarm;  ///< What goes with it; the second is quiet when all is over.

private:
    void OnFrame() override {
        constexpr float Near = 200;  // metres
        if (Distance(game::VyrnController::Instance()->Object()->Position(), Object()->Position()) > Near) return;
        const Ref<SceneObject> van = Instantiate(RoadVehicle("van"), Object()->Pose());
        const auto body = van->Get<game::GenericVehicleVisual>();
        body->SetMaterialProperty();
        // The same green as the door leaves, which are separate models and would otherwise look
        // foreign on the van.
        body->MPB().Set(game::ShaderIds::_BodyColor, Color::Hex(Green));
        body->RefreshFadeDistance();
        body->DisableAIControls();
        // The van was made at this object's pose, so both parts sit on it just as they sat here.
        for (const Ref<SceneObject>& part : {Load, Alarm}) part->SetParent(van);
        game::CityAliveManager::Instance()->TrafficSpawner.AddManualSpawned(van, true, false);
        // The handler holds its own copies of van and alarm and does not reach back into this
        // component. The alarm may already be gone by then, hence the test.
        Object()->InParents<game::QuestInstance>()->OnQuestEnd.Add(body.Raw(), [van, alarm = Alarm](game::QuestResult) {
            if (alarm) Destroy(alarm);
            game::CityAliveManager::Instance()->TrafficSpawner.UnSkipAutoDestroy(van);
        });
        // Without this the next frame would spawn another van.
        SetEnabled(false);
    }
};

}  // namespace

void PutMoneyTransport(const Ref<SceneObject>& quest, const Ref<SceneObject>& alarm) {
    constexpr float Crooked = 97;  // degrees: it stands along the wall, more or less
    // Hold lies 14 cm inside the dark panel at z = -2.64, between the lower and upper edge of the
    // doors.
    constexpr Vec3 Roof{0, 2.45f, -0.4f}, Hold{0, 1.2f, -2.5f};
    const modelling::Surfaces surfaces("money transport");
    const Ref<SceneObject> place = NewObject("van", quest);
    place->SetLocalPose({VanAt, FromEuler(0, Crooked, 0)});
    const auto transport = place->Add<Transport>();
    const auto street = place->Add<game::AIRuntimeRadius>();  // nobody parks before it
    street->Radius = 10;
    street->BlockedTypes = game::SpawnBlockFlags::LandVehicle;
    transport->Alarm = alarm;
    alarm->SetParent(place);
    alarm->SetLocalPosition(Roof);
    transport->Load = NewObject("load", place);
    modelling::Assemble(OpenDoors(), surfaces, transport->Load.Raw());
    const Ref<ParticleSystem> notes = Add(Notes, NewObject(Notes.Name, transport->Load));
    notes->Object()->SetLocalPosition(Hold);
    notes->Shape.Axis = Normalised(Vec3(0, 0.8f, -1));
    // These hang on the quest and not on the van, so they stay on the ground when it is lifted.
    // Turned by 97 degrees, the van has its tail near x = -1.2, and the bundles start at -1.4.
    const Ref<SceneObject> bundles = NewObject("bundles", quest);
    modelling::Assemble(Bundles(), surfaces, bundles.Raw());
    bundles->Add<Outlives>()->Seconds = 25;
}

}  // namespace content
