#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <array>
#include <vector>

namespace game {

class CityAliveManager;
class TavroWaypoint;

/// Sends police cars after the hero while he is wanted: down his street with their lights on, or round the next corner.
/// They drive like all traffic; where they find him their officers get out. Lies beside the `CityAliveManager`.
class Patrols : public DispatchedBehaviour {
public:
    int Car = -1;                           ///< Which of the road vehicles.
    std::array<int, 4> Wanted{0, 2, 3, 4};  ///< How many are near him at each level.

private:
    struct Start {
        Vec3 Place{0}, Way{0};
        Ref<TavroWaypoint> Lane;
        float Worth = 0;
    };

    void FixedUpdateMe() override;
    void Send(CityAliveManager& city);
    Start DrawStart(const CityAliveManager& city, Vec3 hero) const;
    void CallOff(CityAliveManager& city);

    std::vector<Ref<SceneObject>> _cars;
    double _next = 0;  // game time
};

}  // namespace game
