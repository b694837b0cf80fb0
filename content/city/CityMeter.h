#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
class CanvasGroup;
class Text;
}  // namespace engine

namespace content {

/// What the city takes at the moment, at the upper edge, beside the debug panel: chunks at each level, things drawn,
/// steps. For developers: F3 shows and hides it.
class CityMeter : public engine::Component {
public:
    engine::Ref<engine::CanvasGroup> Shown() const { return _shown; }  ///< It shows while this is enabled.

private:
    void OnCreated() override;
    void OnFrame() override;
    std::string Report() const;

    engine::Ref<engine::CanvasGroup> _shown;
    engine::Ref<engine::Text> _text;
};

}  // namespace content
