#include "content/people/DistantWalkers.h"

#include "content/city/CityMap.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/traffic/DistantTraffic.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "game/population/CityAliveManager.h"

#include <cmath>

namespace content {

using engine::Color, engine::Mat4, engine::Vec4;

namespace {

constexpr float Stretch = 2 * CityMap::Chunk;  // after it the next people are the same ones
constexpr double Speed = 1.3;                  // m/s
constexpr float SeenFrom = 250, Beyond = 20;   // metres; they do not shrink where the street goes on
constexpr Color Clothes[] = {Color::Hex(0x2F4A6B), Color::Hex(0xE9E3D6), Color::Hex(0xC4552F), Color::Hex(0x3E7F78),
                             Color::Hex(0x30333C), Color::Hex(0xD9A441), Color::Hex(0x8A5A48), Color::Hex(0x7E9BB5)};

/// Ten pixels high at most: two legs, what somebody wears, a head.
std::shared_ptr<engine::Mesh> Passerby() {
    using namespace modelling;
    constexpr Ink trousers(0x39404E), skin(0xB98763);
    const auto ring = [](float height, float wide, float deep) {
        return Ring{{-wide, height, -deep}, {wide, height, -deep}, {wide, height, deep}, {-wide, height, deep}};
    };
    Model person;
    for (const float side : {-0.1f, 0.1f}) person += Spike({side, 0.9f, 0}, {side, 0, 0}, 0.095f, trousers);
    person += Loft({ring(0.8f, 0.17f, 0.12f), ring(1.46f, 0.23f, 0.13f)}, ink::Paint);
    person += Lathe({{0, 1.45f}, {0.13f, 1.62f}, {0, 1.82f}}, 4, skin);
    return engine::Mesh::Create(person.Mesh(), "passer-by");
}

struct Person {
    float At, Aside;  // metres along the stretch when time began, and from the middle of the pavement
    Color Wears;
};

/// Some go in pairs.
std::vector<Person> PeopleOf(int seed) {
    constexpr float Closest = 4, Farthest = 34, Room = 1.5f, Pairs = 0.3f;
    engine::RandomSource random{uint64_t(seed)};
    std::vector<Person> people;
    const auto add = [&](float at, float aside) {
        people.push_back({at, aside, Clothes[size_t(random.Range(0, int(std::size(Clothes))))]});
    };
    for (float at = random.Range(0.f, Farthest); at < Stretch - 1; at += random.Range(Closest, Farthest)) {
        const float aside = random.Range(-Room, Room);
        add(at, aside);
        if (random.Chance(Pairs)) add(at + 0.2f, aside > 0 ? aside - 0.7f : aside + 0.7f);
    }
    return people;
}

}  // namespace

void DistantWalkers::OnCreated() {
    _material = engine::Material::Create("DistantCar", "distant walkers");
    _material->SetKeyword("WALKS", true);
    _batch = std::make_shared<engine::InstancedBatch>(Passerby(), _material);
    _batch->CastShadows = engine::Shadows::Off;
}

void DistantWalkers::OnFrame() {
    constexpr float Stride = 60, RealWithin = 50, Fled = 140;  // metres
    static const engine::PropertyId driven("Driven"), realTraffic("RealTraffic"), cleared("Cleared");
    const auto camera = engine::Camera::Main();
    const auto city = game::CityAliveManager::Instance();
    if (!camera || !city || city->PedestrianSpawner.IsGloballyExcluded()) return;
    const Vec3 eye = camera->Object()->Position();
    if (eye.y > SeenFrom) return;
    if (std::max(std::abs(eye.x - _gatheredAround.x), std::abs(eye.z - _gatheredAround.z)) > Stride) Gather(eye);
    if (_courses.empty()) return;

    const auto onGround = [&](float away) { return std::sqrt(std::max(away * away - eye.y * eye.y, 0.f)); };
    const bool areAfraid = city->inHeat() || game::Terror::IsShaken(eye);
    const float real = areAfraid ? Fled : city->PedestrianSpawner.MaxSpawn > 0 ? onGround(RealWithin) : 0;
    const float walked = float(std::fmod(engine::Time::Now() * Speed, double(Stretch)));
    const Vec4 seen(eye.x, eye.z, real, onGround(SeenFrom));
    _material->Set(driven, walked);
    _material->Set(cleared, NearestCleared(city->PedestrianSpawner, eye));
    _material->Set(realTraffic, seen);
    Place(walked, seen);
    _batch->Draw();
}

/// As the shader does it: most of them are behind the camera, too far away, or where the real ones are.
void DistantWalkers::Place(float walked, Vec4 realPeople) const {
    static std::vector<engine::Bounds> bounds;
    bounds.clear();
    const float nearest = realPeople.z * realPeople.z, farthest = realPeople.w * realPeople.w;
    for (const Course& course : _courses) {
        const float way = course.At + walked - (course.At + walked < Stretch ? 0 : Stretch);
        const Vec3 at = course.Start + course.Along * way;
        const float away = engine::SquaredLength({at.x - realPeople.x, 0, at.z - realPeople.y});
        const bool isThere = way > course.Low && way < course.High && away > nearest && away < farthest;
        bounds.push_back(isThere ? engine::Bounds{at + engine::Up, Vec3(1)} : engine::InstancedBatch::Nowhere);
    }
    _batch->SetBounds(bounds);
}

void DistantWalkers::Gather(Vec3 around) {
    std::vector<Mat4> places;
    std::vector<Color> wear;
    std::vector<Vec4> stretches;
    _courses.clear();
    const auto add = [&](int avenue, int first, bool alongZ, int way) {
        const bool near = HasStreet(avenue, way > 0 ? first : first + 1, alongZ),
                   far = HasStreet(avenue, way > 0 ? first + 1 : first, alongZ);
        const float across = float(avenue) * CityMap::Chunk, from = float(way > 0 ? first : first + 2) * CityMap::Chunk;
        const Vec3 along = alongZ ? Vec3(0, 0, way) : Vec3(way, 0, 0), right(along.z, 0, -along.x);
        const Vec3 start = alongZ ? Vec3(across, 0, from) : Vec3(from, 0, across);
        const float low = near ? 0 : Stretch / 2, high = far ? Stretch : Stretch / 2;
        if (!near && !far) return;
        if (engine::Distance(start + along * (Stretch / 2), Vec3(around.x, 0, around.z)) > SeenFrom + Stretch / 2)
            return;
        for (const int side : {-1, 1})
            for (const Person& person : PeopleOf(((avenue + 20) * 4 + int(alongZ) * 2 + (way > 0)) * 2 + (side > 0))) {
                const Vec3 begins = start + right * (float(side) * (CityMap::Walk + person.Aside));
                places.push_back(engine::ToMatrix({begins, engine::LookRotation(along)}));
                wear.push_back(person.Wears);
                stretches.emplace_back(person.At, low - Beyond, high + Beyond, 0);
                _courses.push_back({begins, along, person.At, low, high});
            }
    };
    for (int avenue = CityMap::FirstChunk; avenue <= CityMap::EndChunk; ++avenue)
        for (int first = CityMap::FirstChunk; first < CityMap::EndChunk; first += 2)
            for (const bool alongZ : {false, true})
                for (const int way : {-1, 1}) add(avenue, first, alongZ, way);
    _batch->SetPlaces(places);
    _batch->SetValues("Paint", wear);
    _batch->SetValues("Stretch", stretches);
    _gatheredAround = around;
}

}  // namespace content
