#include "content/traffic/DistantTraffic.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"
#include "content/vehicles/Vehicles.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "game/city/Signals.h"
#include "game/population/CityAliveManager.h"

#include <cmath>

namespace content {

using engine::Mat4, engine::Vec4, game::Signals;

namespace {

constexpr float Stretch = 2 * CityMap::Chunk;       // after it the signals repeat
constexpr double Speed = Stretch / Signals::Round;  // m/s
constexpr float SeenFrom = 650;                     // metres
constexpr size_t Triangles = 80;                    // of a car that is thirty pixels long at most
constexpr const char* Designs[] = {"sedan", "hatchback", "off-roader", "taxi", "van", "bus"};
constexpr float Shares[] = {0.32f, 0.3f, 0.16f, 0.1f, 0.09f, 0.03f};

struct Car {
    float At;  // metres along its stretch when time began
    size_t Design;
    engine::Color Paint;
};

size_t Choose(engine::RandomSource& random) {
    float chance = random.Value();
    for (size_t i = 0; i < std::size(Designs); ++i)
        if ((chance -= Shares[i]) <= 0) return i;
    return 0;
}

/// Those who come to the crossing at the beginning of the stretch while it is green; so is then every other one.
std::vector<Car> CarsOf(engine::Int2 crossing, bool alongZ, int seed) {
    constexpr float ToLine = 15, Closest = 9, Farthest = 26;
    engine::RandomSource random{uint64_t(seed)};
    std::vector<Car> cars;
    for (float at = random.Range(0.f, Closest); at < Stretch - Closest; at += random.Range(Closest, Farthest)) {
        const double arrives = double(Stretch - at - ToLine) / Speed;
        if (Signals::At(crossing, alongZ, arrives + Signals::Round) != Signals::Light::Green) continue;
        cars.push_back({at, Choose(random), palette::Choose(palette::CarPaint, random.Value())});
        if (cars.back().Design + 1 == std::size(Designs)) at += Closest;
    }
    return cars;
}

std::shared_ptr<engine::Mesh> MeshOf(const char* design) {
    return engine::Mesh::Create(Simplified(FindVehicle(design)->Mesh(modelling::DetailLevel::Far)->Data(), Triangles),
                                design);
}

}  // namespace

bool HasStreet(int avenue, int from, bool alongZ) {
    if (from < CityMap::FirstChunk || from >= CityMap::EndChunk) return false;
    const bool isLast = avenue == CityMap::EndChunk;
    const int beside = isLast ? avenue - 1 : avenue;
    if (alongZ) return CityMap::HasStreet({beside, from}, isLast ? Border::East : Border::West);
    return CityMap::HasStreet({from, beside}, isLast ? Border::North : Border::South);
}

Vec4 NearestCleared(const game::AISpawner& spawner, Vec3 eye) {
    Vec4 nearest(0);
    float distance = std::numeric_limits<float>::max();
    for (const auto& zone : spawner.Exclusions()) {
        if (!zone) continue;
        const Vec3 at = zone->Object()->Position();
        const float away = engine::Distance(at, eye);
        if (away >= distance) continue;
        distance = away;
        nearest = {at.x, at.z, zone->Radius, 0};
    }
    return nearest;
}

void DistantTraffic::OnCreated() {
    _material = engine::Material::Create("DistantCar");
    for (const char* design : Designs) {
        const auto batch = std::make_shared<engine::InstancedBatch>(MeshOf(design), _material);
        batch->Parts.resize(1);  // without the light of its lamps
        batch->CastShadows = engine::Shadows::Off;
        _fleets.push_back({batch, {}});
    }
}

void DistantTraffic::OnFrame() {
    constexpr float Stride = 100, RealWithin = 128;  // metres
    static const engine::PropertyId driven("Driven"), realTraffic("RealTraffic"), cleared("Cleared");
    const auto camera = engine::Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->Object()->Position();
    if (std::max(std::abs(eye.x - _gatheredAround.x), std::abs(eye.z - _gatheredAround.z)) > Stride) Gather(eye);

    const auto city = game::CityAliveManager::Instance();
    const float high = eye.y, real = city && city->TrafficSpawner.MaxSpawn > 0
                                         ? std::sqrt(std::max(RealWithin * RealWithin - high * high, 0.f))
                                         : 0;
    const float way = float(std::fmod(engine::Time::Now() * Speed, double(Stretch)));
    const Vec4 seen(eye.x, eye.z, real, SeenFrom);
    if (city && city->TrafficSpawner.IsGloballyExcluded()) return;
    _material->Set(driven, way);
    _material->Set(cleared, city ? NearestCleared(city->TrafficSpawner, eye) : Vec4(0));
    _material->Set(realTraffic, seen);
    for (const Fleet& fleet : _fleets) {
        if (fleet.Courses.empty()) continue;
        Place(fleet, way, seen);
        fleet.Batch->Draw();
    }
}

/// As the shader does it: most of them are behind the camera, too far away, or where the real ones are.
void DistantTraffic::Place(const Fleet& fleet, float driven, Vec4 realTraffic) const {
    static std::vector<engine::Bounds> bounds;
    const engine::Bounds car = fleet.Batch->Mesh->Bounds();
    const float length = std::max(car.Extents.x, car.Extents.z);
    bounds.clear();
    for (const Course& course : fleet.Courses) {
        const float way = std::fmod(course.At + driven, Stretch);
        const Vec3 at = course.Start + course.Along * way;
        const float away = std::hypot(at.x - realTraffic.x, at.z - realTraffic.y);
        const bool isThere = way > course.Low && way < course.High && away > realTraffic.z && away < realTraffic.w;
        bounds.push_back(isThere ? engine::Bounds{at + engine::Up * car.Center.y, {length, car.Extents.y, length}}
                                 : engine::InstancedBatch::Nowhere);
    }
    fleet.Batch->SetBounds(bounds);
}

void DistantTraffic::Gather(Vec3 around) {
    struct List {
        std::vector<Mat4> Places;
        std::vector<engine::Color> Paints;
        std::vector<Vec4> Stretches;
    };
    std::vector<List> lists(_fleets.size());
    for (Fleet& fleet : _fleets) fleet.Courses.clear();
    const auto add = [&](int avenue, int first, bool alongZ, int way) {
        const int begin = way > 0 ? first : first + 2;  // the crossing from which they come
        const Vec3 along = alongZ ? Vec3(0, 0, way) : Vec3(way, 0, 0), right(along.z, 0, -along.x);
        const float across = float(avenue) * CityMap::Chunk, from = float(begin) * CityMap::Chunk;
        const Vec3 start = (alongZ ? Vec3(across, 0, from) : Vec3(from, 0, across)) + right * CityMap::Lane;
        if (engine::Distance(start + along * (Stretch / 2), Vec3(around.x, 0, around.z)) > SeenFrom + Stretch) return;
        const bool near = HasStreet(avenue, way > 0 ? first : first + 1, alongZ),
                   far = HasStreet(avenue, way > 0 ? first + 1 : first, alongZ);
        if (!near && !far) return;
        constexpr float Beyond = 20;  // they don't shrink where it goes on
        const bool goesOn = HasStreet(avenue, way > 0 ? first + 2 : first - 1, alongZ),
                   cameFrom = HasStreet(avenue, way > 0 ? first - 1 : first + 2, alongZ);
        const float low = near ? (cameFrom ? -Beyond : 0) : Stretch / 2,
                    high = far ? (goesOn ? Stretch + Beyond : Stretch) : Stretch / 2;
        const engine::Int2 crossing = alongZ ? engine::Int2(avenue, begin) : engine::Int2(begin, avenue);
        const Mat4 place = engine::ToMatrix({start, engine::LookRotation(along)});
        for (const Car& car : CarsOf(crossing, alongZ, (avenue + 20) * 4 + int(alongZ) * 2 + (way > 0))) {
            List& list = lists[car.Design];
            list.Places.push_back(place);
            list.Paints.push_back(car.Paint);
            list.Stretches.emplace_back(car.At, low, high, 0);
            _fleets[car.Design].Courses.push_back({start, along, car.At, low, high});
        }
    };
    for (int avenue = CityMap::FirstChunk; avenue <= CityMap::EndChunk; ++avenue)
        for (int first = CityMap::FirstChunk; first < CityMap::EndChunk; first += 2)
            for (const bool alongZ : {false, true})
                for (const int way : {-1, 1}) add(avenue, first, alongZ, way);
    for (size_t i = 0; i < lists.size(); ++i) {
        _fleets[i].Batch->SetPlaces(lists[i].Places);
        _fleets[i].Batch->SetValues("Paint", lists[i].Paints);
        _fleets[i].Batch->SetValues("Stretch", lists[i].Stretches);
    }
    _gatheredAround = around;
}

}  // namespace content
