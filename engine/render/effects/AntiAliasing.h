#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/ImageEffect.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Smooths the steps along edges.
class AntiAliasing : public Component, public ImageEffect {
public:
    enum class Method : uint8_t {
        None,
        Fxaa,  ///< Softens whatever looks like a step. Cheapest.
        Smaa,  ///< Finds out how long each step is, and keeps letters and corners sharp.
        Taa,   ///< Gathers several pictures: calm also where things are finer than a pixel.
    };
    Method Kind = Method::Fxaa;
    bool IsFast = false;  ///< For phones: fewer steps are looked at.
    /// With Taa: the camera goes with it, and what is that near to it may have come along.
    Ref<SceneObject> Followed;
    float FollowedRadius = 2;  ///< Metres.

    /// Steps are found most cheaply in colours, the other two need light.
    int Place() const override { return Kind == Method::Fxaa ? Order::Colors + 1 : Order::AntiAliasing; }
    bool IsIdle() const override { return Kind == Method::None; }
    Vec2 Begin() override;
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    void DrawSmaa(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target);
    void DrawTaa(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target);

    struct History {
        std::shared_ptr<RenderTarget> Sum;  ///< What the pictures before add up to. None: there were none.
        Mat4 ToClip{1}, Before{1};          ///< Of the picture under way, and of the last.
        Vec3 Place{0}, Way{0};              ///< Of what is followed; since the last picture.
        uint32_t Frame = 0;
    };
    Fresh<History> _history;
};

}  // namespace engine
