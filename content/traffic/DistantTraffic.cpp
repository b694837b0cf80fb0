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

/// Whether there is a street from one crossing to the next one north or east of it.
bool HasStreet(int avenue, int from, bool alongZ) {
    if (from < CityMap::FirstChunk || from >= CityMap::EndChunk) return false;
    const bool isLast = avenue == CityMap::EndChunk;
    const int beside = isLast ? avenue - 1 : avenue;
    if (alongZ) return CityMap::HasStreet({beside, from}, isLast ? Border::East : Border::West);
    return CityMap::HasStreet({from, beside}, isLast ? Border::North : Border::South);
}

/// Its form also reaches to the end of its stretch, or it would be taken for out of sight while it is there.
std::shared_ptr<engine::Mesh> MeshOf(const char* design) {
    engine::MeshData mesh = Simplified(FindVehicle(design)->Mesh(modelling::DetailLevel::Far)->Data(), Triangles);
    const auto last = uint32_t(mesh.Positions.size() - 1);
    mesh.Positions.push_back({0, 0, Stretch});
    const auto repeat = [&](auto& list) {
        if (!list.empty()) list.push_back(list[last]);
    };
    repeat(mesh.Normals), repeat(mesh.Openness), repeat(mesh.Uvs), repeat(mesh.Colors), repeat(mesh.Details);
    return engine::Mesh::Create(std::move(mesh), design);
}

}  // namespace

void DistantTraffic::OnCreated() {
    _material = engine::Material::Create("DistantCar");
    for (const char* design : Designs) {
        const auto batch = std::make_shared<engine::InstancedBatch>(MeshOf(design), _material);
        batch->Parts.resize(1);  // without the light of its lamps
        batch->CastShadows = engine::Shadows::Off;
        _batches.push_back(batch);
    }
}

void DistantTraffic::OnFrame() {
    constexpr float Stride = 100, RealWithin = 128;  // metres
    static const engine::PropertyId driven("Driven"), realTraffic("RealTraffic");
    const auto camera = engine::Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->Object()->Position();
    if (std::max(std::abs(eye.x - _gatheredAround.x), std::abs(eye.z - _gatheredAround.z)) > Stride) Gather(eye);

    const auto city = game::CityAliveManager::Instance();
    const float high = eye.y, real = city && city->TrafficSpawner.MaxSpawn > 0
                                         ? std::sqrt(std::max(RealWithin * RealWithin - high * high, 0.f))
                                         : 0;
    _material->Set(driven, float(std::fmod(engine::Time::Now() * Speed, double(Stretch))));
    _material->Set(realTraffic, Vec4(eye.x, eye.z, real, SeenFrom));
    for (const auto& batch : _batches)
        if (batch->Count() > 0) batch->Draw();
}

void DistantTraffic::Gather(Vec3 around) {
    struct List {
        std::vector<Mat4> Places;
        std::vector<engine::Color> Paints;
        std::vector<Vec4> Stretches;
    };
    std::vector<List> lists(_batches.size());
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
        }
    };
    for (int avenue = CityMap::FirstChunk; avenue <= CityMap::EndChunk; ++avenue)
        for (int first = CityMap::FirstChunk; first < CityMap::EndChunk; first += 2)
            for (const bool alongZ : {false, true})
                for (const int way : {-1, 1}) add(avenue, first, alongZ, way);
    for (size_t i = 0; i < lists.size(); ++i) {
        _batches[i]->SetPlaces(lists[i].Places);
        _batches[i]->SetValues("Paint", lists[i].Paints);
        _batches[i]->SetValues("Stretch", lists[i].Stretches);
    }
    _gatheredAround = around;
}

}  // namespace content
