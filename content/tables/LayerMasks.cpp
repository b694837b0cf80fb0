// Which layers questions to physics ask for, by the names that game code uses.
#include "content/Offered.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/Layers.h"

namespace content {

using enum game::Layers::Layer;

static constexpr engine::LayerMask On(std::initializer_list<game::Layers::Layer> layers) {
    engine::LayerMask mask = 0;
    for (const game::Layers::Layer layer : layers) mask |= 1u << layer;
    return mask;
}

static std::shared_ptr<engine::DataAsset> MakeMasks() {
    const auto database = std::make_shared<game::LayerDatabase>();
    database->entries = {
        {"Ground", On({Ground, Building})},  // what people stand on and hide behind
        {"HeroGround", On({Default, Prop, Ground, Building})},
        {"FlightWalls", On({Ground, Building})},
        {"FlightFront", On({Default, Prop, Ground, Building})},
        {"Laser", On({Default, Prop, Ground, Building, Npc, DestroyedProp})},  // his beam and breath,
        {"Blows", On({Default, Prop, Building, Npc, DestroyedProp})},          // and his fists
        {"PushesHero", On({Default})},                                         // what drives into him
        {"EnemyShoot", On({Default, Hero, Prop, Ground, Building})},
        {"Road", On({Ground, Building})},  // what vehicles stand on; bridges are buildings
        {"BoatObstacles", On({Default, Hero, Ground, Building})},
        {"TrafficObstacles", On({Default, Hero, Npc, DestroyedProp})},
        {"Camera", On({Ground, Building})},  // nothing thin and nothing that moves: it would jump
        {"MinimapWaypoint", On({Ground, MinimapWaypoint})},
        {"Preview", 1u << 30},  // the hero before a menu
    };
    return database;
}

static const Offered AddedMasks{game::LayerDatabase::Path, MakeMasks};

}  // namespace content
