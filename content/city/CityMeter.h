#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

namespace content {

/// What the city takes at the moment, in a corner of the picture: chunks at each level, things drawn, steps. For
/// developers: F3 shows and hides it.
class CityMeter : public engine::Component {
public:
    bool IsShown = false;

private:
    void OnFrame() override;
    std::string Report() const;

    engine::Ref<engine::Text> _text;
};

}  // namespace content
