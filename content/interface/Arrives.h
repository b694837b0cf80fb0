#pragma once
#include "content/interface/Panel.h"
#include "engine/ui/Canvas.h"

namespace content {

/// Part of a page that comes in from a side each time the page opens. Not for what a layout group places.
class Arrives : public engine::Component {
public:
    static constexpr float Seconds = 0.28f;

    engine::Vec2 From{90, 0};  ///< Canvas units.
    float After = 0;           ///< Seconds.

    /// A group that does so.
    static Panel Put(const Panel& page, std::string name, const Spot& spot, float after = 0,
                     engine::Vec2 from = {90, 0});

private:
    void OnEnabled() override;
    void OnLateFrame() override;

    engine::Vec2 _shift{0};
    float _time = 0;
};

}  // namespace content
