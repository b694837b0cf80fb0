#pragma once
#include "engine/render/Occluders.h"
#include "engine/scene/Component.h"

#include <vector>

namespace game {
class SingleBuilding;
}
namespace engine {
class Camera;
}

namespace content {

/// Down in the streets the next houses hide most of the city. Tells the main camera which ones, so that what stands
/// behind them need not be drawn.
class HidingHouses : public engine::Component {
private:
    /// The largest box that a house fills.
    struct House {
        engine::Ref<const game::SingleBuilding> Building;
        engine::Occluders::Box Box;
        float Size;  ///< Square metres of its largest side.
    };

    void OnEnabled() override;
    void OnDisabled() override;
    void Choose(engine::Camera& camera);
    void Gather(engine::Vec3 around);

    std::vector<House> _houses;
    engine::Vec3 _gatheredAround{1e9f};
};

}  // namespace content
