// For scripts: the played hero goes anywhere, at any hour. `2 call at pier`, `2 call night`, `2 call rain`. Before a
// kiosk or a planter he can try whether it is solid. `2 call on a train` lets him ride on its roof, as on a
// boat, a plane, a car. `2 call wanted` gives him another star, `2 call fall` strikes him down.
#include "content/city/CityPlan.h"
#include "content/city/Spots.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/traffic/AirWheeler.h"
#include "game/traffic/FourWheeler.h"
#include "game/traffic/RailWheeler.h"
#include "game/traffic/WaterWheeler.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace content {

namespace {

using game::TavroSkyControl;

constexpr std::pair<const char*, float> Hours[] = {
    {"morning", 8}, {"noon", 12}, {"evening", 17.3f}, {"dusk", 18.4f}, {"night", 22}};

constexpr std::pair<const char*, Furniture> Things[] = {
    {"before planter", Furniture::Planter},
    {"before kiosk", Furniture::Kiosk},
    {"before table", Furniture::CafeTable},
    {"before flowers", Furniture::FlowerBox},
    {"before lifeguard", Furniture::LifeguardTower},
    {"before signal", Furniture::Signal},
    {"before pennants", Furniture::Pennants},
    {"before banner", Furniture::Banner},
    {"before stall", Furniture::Stall},
    {"before gravestone", Furniture::Gravestone},
};

void Put(const CitySpot& spot) {
    game::VyrnController& hero = *game::VyrnController::Instance();
    hero.SetPositionForced(spot.Feet + engine::Up);
    hero.SetRotationForced(spot.Facing());
    game::CamControl::Instance()->SuddenCenter();
}

/// The ground of a far place comes soon after him.
engine::Routine Arrive(CitySpot spot) {
    constexpr double Comes = 0.6;  // seconds
    for (const double until = engine::Time::Now() + Comes; engine::Time::Now() < until; co_await engine::NextFrame())
        Put(spot);
}

void Go(const CitySpot& spot) {
    if (spot.IsInAir)
        Put(spot);
    else
        game::VyrnController::Instance()->StartRoutine(Arrive(spot));
}

/// Each of them must be what it says: ground to stand on, and room for him.
engine::Routine TryAllSpots() {
    constexpr float Off = 0.5f, Middle = 0.92f;  // metres; his middle above his feet
    constexpr double Sinks = 0.7;                // seconds until he stands
    for (const CitySpot& spot : CitySpots()) {
        if (spot.IsInAir) continue;
        co_await Arrive(spot);
        game::VyrnState::Instance()->state = game::VyrnState::State::Locomotion;
        co_await engine::Seconds(Sinks);
        const engine::Vec3 feet = game::VyrnController::Instance()->Object()->Position() - engine::Up * Middle;
        if (engine::Distance(feet, spot.Feet) > Off)
            engine::Log::Error("he doesn't stand ", spot.Name, " but at ", feet.x, " ", feet.y, " ", feet.z);
    }
}

void GoBefore(Furniture kind) {
    constexpr float Away = 4;  // metres, along the street
    const std::vector<CityPlan::Furnishing>& all = CityPlan::Whole().Furniture;
    const auto thing = std::ranges::find(all, kind, &CityPlan::Furnishing::Kind);
    if (thing != all.end()) Go({"", thing->Place - engine::Forward * Away, 0});
}

const CityPlan::Prop& Nearest(game::StaticRendererType kind) {
    const engine::Vec3 here = game::VyrnController::Instance()->Object()->Position();
    return *std::ranges::min_element(CityPlan::Whole().Props, {}, [&](const CityPlan::Prop& prop) {
        return prop.Kind == kind ? engine::Distance(prop.Place, here) : 1e9f;
    });
}

void GoBefore(game::StaticRendererType kind, float away) { Go({"", Nearest(kind).Place - engine::Forward * away, 0}); }

/// In the air, before the picture of the nearest one.
void FaceBoard(game::StaticRendererType kind) {
    constexpr float Away = 26, Height = 5;  // metres
    const CityPlan::Prop& board = Nearest(kind);
    const float aside = kind == game::StaticRendererType::CornerAnimatedBillboard ? -3.7f : 0;
    Go({"", board.Pose().ToWorld({aside, Height, Away}), board.Turn + 180});
}

/// Onto the roof of the nearest one that is under way.
template <class Vehicle>
void Board() {
    game::VyrnController& hero = *game::VyrnController::Instance();
    const engine::Vec3 here = hero.Object()->Position();
    auto all = engine::Scene::All<Vehicle>();
    std::erase_if(all, [](const engine::Ref<Vehicle>& one) {
        const engine::RigidBody& body = *one->Object()->template Get<engine::RigidBody>();
        return !body.IsKinematic && engine::SquaredLength(body.Velocity()) < 1;
    });
    const auto nearest = std::ranges::min_element(
        all, {}, [here](const engine::Ref<Vehicle>& one) { return engine::Distance(one->Object()->Position(), here); });
    if (nearest == all.end()) return engine::Log::Error("there is nothing to ride on");
    engine::Vec3 roof = (*nearest)->Object()->Position();
    for (const auto& box : (*nearest)->Object()->template InChildren<engine::Collider>())
        roof.y = std::max(roof.y, box->WorldBounds().Max().y);
    Put({"", roof + engine::Up * 0.3f, (*nearest)->Object()->EulerAngles().y});
}

void SetRain(bool rains) {
    TavroSkyControl& sky = *TavroSkyControl::Instance();
    sky.Rain = rains;
    sky.RainWeight = rains;
}

/// Owns what is offered, as long as the program runs.
const struct Guide : engine::Referable {
    Guide() {
        const auto offer = [this](const char* name, auto call) { engine::Script::Offer(name, {this, call}); };
        for (const CitySpot& spot : CitySpots()) offer(spot.Name, [&spot] { Go(spot); });
        offer("try all spots", [] { game::VyrnController::Instance()->StartRoutine(TryAllSpots()); });
        for (const auto& [name, hour] : Hours) offer(name, [hour = hour] { TavroSkyControl::SetTimeOfDay(hour); });
        for (const auto& [name, kind] : Things) offer(name, [kind = kind] { GoBefore(kind); });
        offer("before post", [] { GoBefore(game::StaticRendererType::Pole, 1.4f); });
        offer("before board", [] { FaceBoard(game::StaticRendererType::Billboard); });
        offer("before screen", [] { FaceBoard(game::StaticRendererType::AnimatedBillboard); });
        offer("before corner", [] { FaceBoard(game::StaticRendererType::CornerAnimatedBillboard); });
        offer("before tree", [] { GoBefore(game::StaticRendererType::Tree, 7); });
        offer("on a train", Board<game::RailWheeler>);
        offer("on a boat", Board<game::WaterWheeler>);
        offer("on a plane", Board<game::AirWheeler>);
        offer("on a car", Board<game::FourWheeler>);
        offer("rain", [] { SetRain(true); });
        offer("dry", [] { SetRain(false); });
        offer("wanted", [] {
            game::CityAliveManager& city = *game::CityAliveManager::Instance();
            city.SetHeatzone(game::VyrnController::Instance()->Object()->Position(), city.Pursuit.HeatLevel + 1);
        });
        offer("fall", [] {
            constexpr int Blows = 20;  // one alone never kills; in films none hurts
            game::VyrnState& hero = *game::VyrnState::Instance();
            for (int i = 0; i < Blows && !hero.IsDead(); ++i) hero.TakeDamage(game::VyrnState::MaxHealth);
        });
    }
} Offered;

}  // namespace
}  // namespace content
