/*
 * Draws simplified cars on the city's streets far from the camera, where single vehicles need no
 * behaviour of their own. `CarsOn` decides which cars a stretch has, and `OnCreated` hands it to
 * `Passing` together with the meshes. `OnFrame` then has them drawn, and tells how far the real
 * traffic reaches. `OnCreated` has to run first, as `_cars` is empty until then.
 */
#include "content/traffic/DistantTraffic.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"
#include "content/vehicles/Vehicles.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "game/city/Signals.h"
#include "game/population/CityAliveManager.h"

#include <cmath>

namespace content {

using game::Signals;

namespace {

// A car covers one stretch in just one round, so it meets the next signals at the same point of
// their cycle.
constexpr double Speed = Stretch::Length / Signals::Round;  // m/s: after a round the signals repeat
constexpr float SeenFrom = 650;                             // metres
constexpr size_t Triangles = 80;                            // of a car that is thirty pixels long at most
constexpr const char* Designs[] = {"sedan", "hatchback", "off-roader", "taxi", "van", "bus"};
// In the order of `Designs`, and 1 in sum.
constexpr float Shares[] = {0.32f, 0.3f, 0.16f, 0.1f, 0.09f, 0.03f};

// Takes the shares off a random number until nothing is left: 0.7 becomes 0.38, 0.08 and then
// -0.08, which gives the off-roader. Should rounding leave a rest after the last share, it is a
// sedan.
size_t Choose(engine::RandomSource& random) {
    float chance = random.Value();
    for (size_t i = 0; i < std::size(Designs); ++i)
        if ((chance -= Shares[i]) <= 0) return i;
    return 0;
}

/// Those who come to the crossing at its beginning while it is green; so is then every other one.
std::vector<Passer> CarsOn(const Stretch& stretch) {
    constexpr float ToLine = 15, Closest = 9, Farthest = 26;
    // Seeded by the stretch, so that it gets the same cars whenever it is asked for.
    engine::RandomSource random{uint64_t(stretch.Seed)};
    std::vector<Passer> cars;
    for (float at = random.Range(0.f, Closest); at < Stretch::Length - Closest; at += random.Range(Closest, Farthest)) {
        const double arrives = double(Stretch::Length - at - ToLine) / Speed;
        // A car may begin up to 6 m beyond the line, which makes `arrives` negative. One round
        // more keeps the time above 0 and doesn't change the light.
        if (Signals::At(stretch.Crossing, stretch.AlongZ, arrives + Signals::Round) != Signals::Light::Green) continue;
        const size_t design = Choose(random);
        cars.push_back({at, CityMap::Lane, palette::Choose(palette::CarPaint, random.Value()), design});
        // The last design is the bus, so it has to stay last. It takes 9 m more, and the next car
        // begins 18 to 35 m after it instead of 9 to 26.
        if (design + 1 == std::size(Designs)) at += Closest;
    }
    return cars;
}

std::shared_ptr<engine::Mesh> MeshOf(const char* design) {
    return engine::Mesh::Create(Simplified(FindVehicle(design)->Mesh(modelling::DetailLevel::Far)->Data(), Triangles),
                                design);
}

}  // namespace

void DistantTraffic::OnCreated() {
    Passing::Kind cars{{}, CarsOn, SeenFrom, Speed};
    // A passer names its design by number, so the looks must come in the order of `Designs`.
    for (const char* design : Designs) cars.Looks.push_back(MeshOf(design));
    _cars.emplace(cars);
}

void DistantTraffic::OnFrame() {
    constexpr float RealWithin = 128;  // metres
    const auto camera = engine::Camera::Main();
    const auto city = game::CityAliveManager::Instance();
    game::AISpawner* const real = city ? &city->TrafficSpawner : nullptr;
    if (!camera || (real && real->IsGloballyExcluded())) return;
    const Vec3 eye = camera->Object()->Position();
    // Real cars reach 128 m from the eye, which on the ground is a circle that shrinks with
    // height: about 80 m from 100 m up, and 0 from 128 m on, where `max` keeps the root from a
    // negative number. Without real traffic it is 0 as well.
    const float around =
        real && real->MaxSpawn > 0 ? std::sqrt(std::max(RealWithin * RealWithin - eye.y * eye.y, 0.f)) : 0;
    _cars->Draw(eye, around, SeenFrom, real);
}

}  // namespace content
