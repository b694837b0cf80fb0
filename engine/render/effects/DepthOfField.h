#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"

namespace engine {

/// Only what lies at one distance is sharp, as through the lens of a film camera.
class DepthOfField : public Component, public ImageEffect {
public:
    float FocusDistance = 10;  ///< Metres.
    float Aperture = 2.8f;     ///< As on a lens: lower numbers blur more.
    float FocalLength = 50;    ///< Millimetres: longer lenses blur more. At 1 all is sharp.

    int Place() const override { return Order::DepthOfField; }
    bool IsIdle() const override { return Blur() < 0.0005f; }
    Vec2 Begin() override;
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    /// Radius of the spot that a point far away becomes, as a share of the picture's height.
    float Blur() const;

    /// Of the picture under way: it is finished when the next frame has already set its own, and that may follow a cut.
    struct Shown {
        float Focus = 10, Blur = 0;
    };
    Fresh<Shown> _shown;
};

}  // namespace engine
