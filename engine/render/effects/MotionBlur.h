#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// What passes the camera is drawn out along its way, as on a film. Costs nothing while the camera stands.
class MotionBlur : public Component, public ImageEffect {
public:
    float ShutterAngle = 180;  ///< Degrees of 360 in which each picture takes in light.
    /// The camera flies with it: what is that near to it moves along and stays sharp.
    Ref<SceneObject> Followed;
    float FollowedRadius = 2;  ///< Metres.

    int Place() const override { return Order::MotionBlur; }
    bool IsIdle() const override;
    Vec2 Begin() override;
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    struct Moment {
        Mat4 ToClip{1};
        Vec3 Followed{0};
        uint32_t Frame = 0;
        Vec3 Eye{0}, Ahead{0, 0, 1};
        float Way = 0, Turn = 0;  ///< Since the one before: metres, degrees.
    };
    bool HasJumped() const;

    Moment _now, _before;
};

}  // namespace engine
