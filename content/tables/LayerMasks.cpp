// Which layers questions to physics ask for, by the names that game code uses.
#include "content/Offered.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/Layers.h"

namespace content {

using game::Layers;

static constexpr engine::LayerMask On(std::initializer_list<Layers::Layer> layers) {
    engine::LayerMask mask = 0;
    for (const Layers::Layer layer : layers) mask |= 1u << layer;
    return mask;
}

static std::shared_ptr<engine::DataAsset> MakeMasks() {
    const auto database = std::make_shared<game::LayerDatabase>();
    database->entries = {
        {"Ground", On({Layers::Ground, Layers::Building})},  // what people stand on and hide behind
        {"HeroGround", On({Layers::Default, Layers::Prop, Layers::Ground, Layers::Building})},
        {"FlightWalls", On({Layers::Ground, Layers::Building})},
        {"FlightFront", On({Layers::Default, Layers::Prop, Layers::Ground, Layers::Building})},
        {"Laser", On({Layers::Default, Layers::Prop, Layers::Ground, Layers::Building, Layers::Npc,
                      Layers::DestroyedProp})},  // his beam and breath,
        {"Blows",
         On({Layers::Default, Layers::Prop, Layers::Building, Layers::Npc, Layers::DestroyedProp})},  // and his fists
        {"PushesHero", On({Layers::Default})},  // what drives into him
        {"EnemyShoot", On({Layers::Default, Layers::Hero, Layers::Prop, Layers::Ground, Layers::Building})},
        {"Road", On({Layers::Ground, Layers::Building})},  // what vehicles stand on; bridges are buildings
        {"BoatObstacles", On({Layers::Default, Layers::Hero, Layers::Ground, Layers::Building})},
        {"TrafficObstacles", On({Layers::Default, Layers::Hero, Layers::Npc, Layers::DestroyedProp})},
        {"Camera", On({Layers::Ground, Layers::Building})},  // nothing thin and nothing that moves: it would jump
        {"MinimapWaypoint", On({Layers::Ground, Layers::MinimapWaypoint})},
        {"Preview", 1u << 30},  // the hero before a menu
    };
    return database;
}

static const Offered Added{game::LayerDatabase::Path, MakeMasks};

}  // namespace content
