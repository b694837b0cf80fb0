// For scripts: the played hero goes anywhere, at any hour. `2 call at pier`, `2 call night`, `2 call rain`. Before a
// kiosk or a planter he can try whether it is solid. `2 call wanted` gives him another star, `2 call fall` strikes him
// down.
#include "content/city/CityPlan.h"
#include "content/scenes/game/GameScene.h"
#include "engine/input/Script.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/CamControl.h"

#include <algorithm>

namespace content {

namespace {

using game::TavroSkyControl;

// One place to be offered by name; Feet is where the soles belong, and Go adds its own lift.
struct Visit {
    const char* Name;
    Vec3 Feet;
    float Turn;  ///< Degrees.
};
constexpr Visit Visits[] = {
    {"at start", HeroStart, 0},
    {"at avenue", {-311.2f, 0.2f, -330}, 0},
    {"at shops", {-139, 0.2f, -290}, 0},
    {"at gardens", {-1039, 0.2f, -520}, 0},
    {"at park", {-300, 0.2f, 330}, 0},
    {"opposite park", {-225, 0.2f, 290}, 0},
    {"behind shops", {-225, 0.2f, 245}, 0},
    {"at pier", {-1190, 0.2f, 0}, -90},
    {"at carousel", {-1358, 3.2f, 4}, 180},
    {"at graveyard", {-825, 0.2f, -880}, 0},
    {"at harbour", {600, 0.2f, -1206}, 180},
    {"at bridge", {1045, 0.2f, 0}, 90},
    {"beside bridge", {1425, 17, -70}, 0},
    {"at station", {10.6f, 0.2f, -590.9f}, 90},
    {"at airport", {2020, 0.2f, -85}, 0},
    {"at runway", {1780, 0.2f, -225}, 90},
    {"at statue", {0, 4.2f, -1595}, 180},
    {"above avenue", {-300, 150, -560}, 0},
    {"in clouds", {0, 640, 0}, 0},
    {"above clouds", {0, 1960, 0}, 0},
    {"in space", {0, 2600, 0}, 0},
};
// Hours with decimal fractions, not minutes: 17.3 is 17:18 and 18.4 is 18:24.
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

// Sets him down one unit above the given feet, so a place at height 0.2 puts him at 1.2 and he
// does not begin inside the ground. The camera comes last, since it has to centre on the new place
// and turning.
void Go(const Visit& visit) {
    game::VyrnController& hero = *game::VyrnController::Instance();
    const engine::Quat turn = engine::FromEuler(0, visit.Turn, 0);
    hero.SetPositionForced(visit.Feet + engine::Up);
    hero.SetRotationForced(turn);
    game::CamControl::Instance()->SuddenCenter();
}

// Takes the first piece of this kind in the order of the plan, not the nearest. He stands 4 m back
// along Forward with turn 0, so he looks straight at it: a piece at z = 10 puts him at z = 6. If
// the plan has none, he stays where he is.
void GoBefore(Furniture kind) {
    constexpr float Away = 4;  // metres, along the street
    const std::vector<CityPlan::Furnishing>& all = CityPlan::Whole().Furniture;
    const auto thing = std::ranges::find(all, kind, &CityPlan::Furnishing::Kind);
    if (thing != all.end()) Go({"", thing->Place - engine::Forward * Away, 0});
}

// Props of other kinds count as 1e9 away, so a prop of the right kind wins by its real distance.
// The plan must hold at least one of the kind asked for. The result refers into the plan itself
// and is no copy.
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
    // The standpoint is given in the board's own space, 26 m out and 5 m up, and turned into the
    // world by its pose, so it fits a board at whatever angle. Adding 180 degrees makes him look
    // back at it: a board turned 90 gives him 270.
    const CityPlan::Prop& board = Nearest(kind);
    const float aside = kind == game::StaticRendererType::CornerAnimatedBillboard ? -3.7f : 0;
    Go({"", board.Pose().ToWorld({aside, Height, Away}), board.Turn + 180});
}

// The bool becomes 1 or 0 as the weight, which thus jumps straight to its end value.
void SetRain(bool rains) {
    TavroSkyControl& sky = *TavroSkyControl::Instance();
    sky.Rain = rains;
    sky.RainWeight = rains;
}

/// Owns what is offered, as long as the program runs.
const struct Guide : engine::Referable {
    // Runs while the program's static objects are set up, before main, so it only registers calls.
    // The instances of hero, sky and city are looked up inside the calls, when a script asks for
    // them.
    Guide() {
        const auto offer = [this](const char* name, auto call) { engine::Script::Offer(name, {this, call}); };
        // Catching by reference holds here because the table is static and outlasts the calls;
        // hours and kinds are copied into theirs.
        for (const Visit& visit : Visits) offer(visit.Name, [&visit] { Go(visit); });
        for (const auto& [name, hour] : Hours) offer(name, [hour = hour] { TavroSkyControl::SetTimeOfDay(hour); });
        for (const auto& [name, kind] : Things) offer(name, [kind = kind] { GoBefore(kind); });
        offer("before post", [] { GoBefore(game::StaticRendererType::Pole, 1.4f); });
        offer("before board", [] { FaceBoard(game::StaticRendererType::Billboard); });
        offer("before screen", [] { FaceBoard(game::StaticRendererType::AnimatedBillboard); });
        offer("before corner", [] { FaceBoard(game::StaticRendererType::CornerAnimatedBillboard); });
        offer("before tree", [] { GoBefore(game::StaticRendererType::Tree, 7); });
        offer("rain", [] { SetRain(true); });
        offer("dry", [] { SetRain(false); });
        offer("wanted", [] {
            // The zone is centred on where he stands at the call, and the level rises by one from
            // its present value, so repeated calls add up.
            game::CityAliveManager& city = *game::CityAliveManager::Instance();
            city.SetHeatzone(game::VyrnController::Instance()->Object()->Position(), city.HeatLevel + 1);
        });
        offer("fall", [] {
            constexpr int Blows = 20;  // one alone never kills; in films none hurts
            game::VyrnState& hero = *game::VyrnState::Instance();
            // Death is asked about before each blow, so none follows the fatal one, and the count
            // ends the loop where he cannot die.
            for (int i = 0; i < Blows && !hero.IsDead(); ++i) hero.TakeDamage(game::VyrnState::MaxHealth);
        });
    }
} Offered;

}  // namespace
}  // namespace content
