#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"

namespace engine {

/// Bright things shine beyond their edges.
class Bloom : public Component, public ImageEffect {
public:
    float Intensity = 4;     ///< 4 adds a third of that shine, 10 all of it. 0: none.
    float Threshold = 0.8f;  ///< Only what is brighter shines. A white wall in the sun has about 1.

    int Place() const override { return Order::Bloom; }
    bool IsIdle() const override { return Intensity <= 0; }
    bool DrawsOver() const override { return true; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;
};

}  // namespace engine
