/*
 * Draws crowds of simple walkers far from the camera, where the population manager keeps no real
 * pedestrians. On creation a Passing gets one shared low mesh and a function that peoples a
 * stretch of street; each frame it is told the eye and two radii on the ground. The inner one
 * leaves room for real people, the outer one is the limit of sight.
 */
#include "content/people/DistantWalkers.h"

#include "content/city/CityMap.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "engine/core/Random.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "game/population/CityAliveManager.h"

#include <cmath>

namespace content {

using engine::Color;

namespace {

constexpr float SeenFrom = 250;  // metres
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

/// On both pavements; some go in pairs.
std::vector<Passer> PeopleOn(const Stretch& stretch) {
    constexpr float Closest = 4, Farthest = 34, Room = 1.5f, Pairs = 0.3f;
    std::vector<Passer> people;
    for (const int side : {-1, 1}) {
        // Seeded by stretch and side, so a stretch gets the same people whenever its list is made,
        // while its two pavements differ. One more or one fewer draw below changes everybody after
        // it.
        engine::RandomSource random{uint64_t(stretch.Seed * 2 + (side > 0))};
        const auto add = [&](float at, float aside) {
            const Color& wears = Clothes[size_t(random.Range(0, int(std::size(Clothes))))];
            people.push_back({at, float(side) * (CityMap::Walk + aside), wears});
        };
        for (float at = random.Range(0.f, Farthest); at < Stretch::Length - 1; at += random.Range(Closest, Farthest)) {
            const float aside = random.Range(-Room, Room);
            add(at, aside);
            // The companion walks 0.2 m ahead and 0.7 m nearer the middle of the pavement: aside
            // 1.0 gives 0.3, -1.0 gives -0.3. So a pair stays within Room.
            if (random.Chance(Pairs)) add(at + 0.2f, aside > 0 ? aside - 0.7f : aside + 0.7f);
        }
    }
    return people;
}

}  // namespace

void DistantWalkers::OnCreated() {
    constexpr double Speed = 1.3;  // m/s
    _people.emplace(Passing::Kind{{Passerby()}, PeopleOn, SeenFrom, Speed, true});
}

void DistantWalkers::OnFrame() {
    constexpr float RealWithin = 50, Fled = 140;  // metres
    const auto camera = engine::Camera::Main();
    const auto city = game::CityAliveManager::Instance();
    if (!camera || !city || city->PedestrianSpawner.IsGloballyExcluded()) return;
    const Vec3 eye = camera->Object()->Position();
    if (eye.y > SeenFrom) return;
    // Turns a distance from the eye into a radius on the ground, which is taken to lie at y = 0:
    // 50 m seen from 30 m up leaves 40 m. From 50 m up or higher it is 0, and the max keeps the
    // root real.
    const auto onGround = [&](float away) { return std::sqrt(std::max(away * away - eye.y * eye.y, 0.f)); };
    const bool areAfraid = city->inHeat() || game::Terror::IsShaken(eye);
    // After a fright the inner radius is a flat 140 m, whatever the height. With MaxSpawn at 0
    // there are no real people to leave room for, so it is 0.
    const float real = areAfraid ? Fled : city->PedestrianSpawner.MaxSpawn > 0 ? onGround(RealWithin) : 0;
    _people->Draw(eye, real, onGround(SeenFrom), &city->PedestrianSpawner);
}

}  // namespace content
