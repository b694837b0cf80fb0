#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {
class GenericPedestrian;
class SingleBuilding;
enum class QuestResult;
}  // namespace game

namespace content {

/// Some who fled up the stairs of a burning house. They wave from its edge as soon as the hero comes near; he may carry
/// them down, or put out the fire. If the house comes down they fall, and he can still catch them.
class PeopleOnRoof : public engine::Component {
public:
    using People = std::vector<engine::Ref<game::GenericPedestrian>>;
    People Waiting() const;

private:
    void OnStarted() override;
    void OnFrame() override;
    void Come(const game::SingleBuilding& house, engine::Vec3 hero);
    void OnOver(game::QuestResult result);

    People _people;
    double _next = 0;  // game time of the next look for a place
};

}  // namespace content
