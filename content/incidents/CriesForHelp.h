#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class GenericPedestrian;
}

namespace content {

/// Those who wait for the hero let him hear it when he is near, one after the other.
class CriesForHelp : public engine::Component {
public:
    using People = std::vector<engine::Ref<game::GenericPedestrian>>;

    std::string About;  ///< Their words: "subtitle/saved/ABOUT/1".
    People (*Who)(const engine::SceneObject& quest) = nullptr;

private:
    void OnStarted() override;
    engine::Routine Cry();
};

}  // namespace content
