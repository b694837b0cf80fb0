#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/view/shake/ShakeData.h"

#include <memory>
#include <vector>

namespace game {

/// Takes every shake of the camera, from a step to a falling tower, and adds them up. It moves its own object, which
/// stands between the camera and the rig that follows the hero.
class ShakeTransform : public DispatchedBehaviour {
public:
    using Target = ShakeTarget;

    /// One that ends.
    class ShakeEvent {
    public:
        ShakeEvent(std::shared_ptr<const ShakeTransformEventData> data, Ref<Transform> listener);

        /// A kick towards a point of the screen, 0..1, in place of a tremble.
        void SetManualRotation(Vec2 viewport);
        bool IsAlive() const { return lifeLeft > 0; }
        Target target() const { return data->target; }
        void Update(float step);

        std::shared_ptr<const ShakeTransformEventData> data;
        float totalTime, lifeLeft;  ///< Seconds.
        Ref<Transform> listener;
        bool isPositional = false;  ///< It is felt within `radius` metres of `position`, less the farther.
        Vec3 position{0};
        float radius = 0;
        float distanceWeight = 1;
        bool manualRotation = false;
        Vec3 noise{0};  ///< What it adds in this frame.

    private:
        Vec3 _noiseCoordinates;
        Vec3 _kick{0};
    };

    /// One that its owner raises and lowers.
    class ShakeLoop {
    public:
        explicit ShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data);

        bool shake = false;         ///< Whether it should be felt. It rises and falls by itself,
        bool manualUpdate = false;  ///< unless its owner calls `LerpWeight`.
        float weight = 0;           ///< 0..1
        void LerpWeight(float goal, float speed) { weight = MoveTowards(weight, goal, speed); }

        Target target() const { return data->target; }
        void Update(float step);

        std::shared_ptr<const ShakeTransformLoopData> data;
        Vec3 noise{0};  ///< What it adds in this frame.

    private:
        Vec3 _noiseCoordinates;
        float _drift = 0;
    };

    /// A place that trembles for a while: all of it is felt within the first distance, nothing beyond the second.
    class ShakeArea {
    public:
        ShakeArea(Ref<Transform> camera, float duration, Vec3 position, float minDistance, float maxDistance);

        float UpdateWeight(float step);  ///< 0..1; once a frame.
        bool IsAlive() const { return lifeLeft > 0; }

        float lifeLeft;  ///< Seconds.
        Vec3 position;
        Ref<Transform> camera;
        float minDistanceSq, maxDistanceSq;
    };

    // Sequences shake by these.
    Vec3 basePosition{0};  ///< Metres.
    Vec3 baseRotation{0};  ///< Degrees.

    // None without data.
    std::shared_ptr<ShakeEvent> AddShakeEvent(std::shared_ptr<const ShakeTransformEventData> data);
    /// Felt everywhere when the radius is not above 0.
    std::shared_ptr<ShakeEvent> AddShakeEvent(std::shared_ptr<const ShakeTransformEventData> data, Vec3 position,
                                              float radius);
    std::shared_ptr<ShakeEvent> AddShakeEvent(float amplitude, float frequency, float duration, Curve blendOverLifetime,
                                              Target target);
    std::shared_ptr<ShakeEvent> AddShakeEvent(float amplitude, float frequency, float duration, Curve blendOverLifetime,
                                              Target target, Vec3 position, float radius);
    /// It stays for good.
    std::shared_ptr<ShakeLoop> AddShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data);
    std::shared_ptr<ShakeLoop> AddShakeLoop(float amplitude, float frequency, Target target);

private:
    void OnStarted() override;
    void LateUpdateMe() override;

    Fresh<std::vector<std::shared_ptr<ShakeEvent>>> events;
    Fresh<std::vector<std::shared_ptr<ShakeLoop>>> loops;
};

}  // namespace game
