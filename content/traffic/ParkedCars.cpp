/*
 * Fills part of the parking bays with cars that are drawn in batches as pictures, and swaps the
 * near ones for real vehicles. OnCreated draws the lots once; Gather then picks the cars around
 * the eye, and Show rebuilds the batches of one design from them. OnFrame moves cars between
 * picture and vehicle by distance. IsReal decides which of the two a bay shows, so it has to
 * change before Show is called.
 */
#include "content/traffic/ParkedCars.h"

#include "content/city/CityPlan.h"
#include "content/city/Palette.h"
#include "content/traffic/Traffic.h"
#include "content/vehicles/Vehicles.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/population/CityAliveManager.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace content {

using engine::Distance, engine::Ref, engine::SceneObject;

static constexpr const char* Designs[] = {"sedan", "hatchback", "off-roader", "sports car", "pick-up", "van"};
// The gap between 36 and 55 m keeps a car from being swapped back and forth when the eye lingers
// at one border.
static constexpr float SeenFrom = 300, RealWithin = 36, RealUntil = 55, SimpleFrom = 100;  // metres

void ParkedCars::OnCreated() {
    constexpr float Taken = 0.42f;
    for (const engine::Pose& bay : CityPlan::Whole().ParkingBays) {
        if (CityMap::ChanceAt(bay.Position, 61) > Taken) continue;
        // The factor keeps a chance of exactly 1 inside the table: 0.999 times 6 is 5.994, which
        // becomes index 5.
        const size_t design = size_t(CityMap::ChanceAt(bay.Position, 62) * 0.999f * float(std::size(Designs)));
        // The list doesn't grow after this loop, because _near holds pointers into it.
        _all.push_back({bay, design, palette::Choose(palette::CarPaint, CityMap::ChanceAt(bay.Position, 63))});
    }
    const auto coat = engine::Material::Create("Model", "parked cars");
    coat->Set("EndDistance", SeenFrom);
    coat->Set("Cold", 1);  // their lamps are off
    for (const char* design : Designs) {
        for (const auto level : {modelling::DetailLevel::Middle, modelling::DetailLevel::Far}) {
            const auto batch = std::make_shared<engine::InstancedBatch>(FindVehicle(design)->Mesh(level), coat);
            batch->Parts.resize(1);  // without the light of their lamps
            // For each design first the middle level, then the far one; Show finds them again as
            // design * 2 + isFar.
            _batches.push_back(batch);
        }
    }
}

void ParkedCars::OnFrame() {
    constexpr float Stride = 30;
    const auto camera = engine::Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->Object()->Position();
    // The starting value of _gatheredAround is so far away that the first frame gathers. The check
    // for cleared places comes first, so that its copy is renewed even when the eye has moved as
    // well.
    if (IsNewlyCleared() || Distance(eye, _gatheredAround) > Stride) Gather(eye);
    int made = 0;
    for (Car* car : _near) {
        const float away = Distance(car->Bay.Position, eye);
        // This comes before the swap: a vehicle about to be put away still stands in its bay, more
        // than 50 m off, so it has been taken off the traffic's list by then.
        OfferToLift(*car, eye);
        if (car->IsReal && !car->IsGone && away > RealUntil) {
            constexpr float Still = 0.3f;
            // A vehicle that was moved by more than 0.3 m or no longer exists leaves its bay
            // empty. IsReal stays set, which keeps the picture from coming back until Gather
            // resets the car.
            car->IsGone = !car->Real || Distance(car->Real->Position(), car->Bay.Position) > Still;
            if (car->IsGone) continue;
            Destroy(car->Real);
            car->IsReal = false;
            Show(car->Design);
        } else if (!car->IsReal && away < RealWithin && made++ == 0) {  // one in a frame
            MakeReal(*car);
            Show(car->Design);
        }
    }
    for (const auto& batch : _batches)
        if (batch->Count() > 0) batch->Draw();
}

/// A film or a fight wants the street for itself, or gives it back.
bool ParkedCars::IsNewlyCleared() {
    const auto now = game::CityAliveManager::Instance()->TrafficSpawner.Exclusions();
    // Compared one by one, so a zone that was added, removed or put in another place in the list
    // counts as a change.
    if (std::ranges::equal(now, _cleared)) return false;
    _cleared.assign(now.begin(), now.end());
    return true;
}

void ParkedCars::MakeReal(Car& car) {
    car.IsReal = true;
    car.Real = Instantiate(RoadVehicle(Designs[car.Design]), car.Bay, Object());
    const auto body = car.Real->Get<game::GenericVehicleVisual>();
    body->SetMaterialProperty();
    body->MPB().Set(game::ShaderIds::_BodyColor, car.Paint);
    body->RefreshFadeDistance();
    body->DisableAIControls();
}

/// The hero lifts what belongs to the traffic. Only those beside him count as such: it may have only so many cars.
void ParkedCars::OfferToLift(Car& car, Vec3 eye) {
    constexpr float Beside = 16;
    const bool isBeside = car.Real && Distance(car.Real->Position(), eye) < Beside;
    // Acts only when the answer changes, so the list isn't touched in each frame.
    if (isBeside == car.IsOffered) return;
    car.IsOffered = isBeside;
    game::AISpawner& traffic = game::CityAliveManager::Instance()->TrafficSpawner;
    isBeside ? traffic.AddManualSpawned(car.Real, true, false) : traffic.Remove(car.Real);
}

void ParkedCars::Gather(Vec3 around) {
    _near.clear();
    game::AISpawner& traffic = game::CityAliveManager::Instance()->TrafficSpawner;
    for (Car& car : _all) {
        // Where the vehicle is counts here, not its bay: one carried into a cleared place goes
        // away, and one carried along with him is kept although its bay is far.
        const bool isCleared = traffic.IsInsideExclusion(car.Real ? car.Real->Position() : car.Bay.Position);
        const bool wasTakenAlong = car.Real && Distance(car.Real->Position(), around) < SeenFrom;
        if (!isCleared && (wasTakenAlong || Distance(car.Bay.Position, around) < SeenFrom)) {
            _near.push_back(&car);
        } else if (car.IsReal) {  // everything is as before when he comes again
            if (car.Real) Destroy(car.Real);
            car.IsReal = car.IsGone = car.IsOffered = false;
        }
    }
    // Must be set before Show, which measures the detail level from here and not from the eye.
    _gatheredAround = around;
    for (size_t design = 0; design < std::size(Designs); ++design) Show(design);
}

void ParkedCars::Show(size_t design) {
    for (const bool isFar : {false, true}) {
        std::vector<engine::Mat4> places;
        std::vector<engine::Color> paints;
        for (const Car* car : _near) {
            const bool isBeyond = Distance(car->Bay.Position, _gatheredAround) > SimpleFrom;
            if (car->Design != design || car->IsReal || isBeyond != isFar) continue;
            places.push_back(engine::ToMatrix(car->Bay));
            paints.push_back(car->Paint);
        }
        // The far batch of design 2 is number 5. Empty lists are set too, or cars that have become
        // real would still be drawn.
        engine::InstancedBatch& batch = *_batches[design * 2 + isFar];
        batch.SetPlaces(places);
        batch.SetValues("Paint", paints);
    }
}

}  // namespace content
