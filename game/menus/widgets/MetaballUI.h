#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>
#include <vector>

namespace engine {
class Image;
class Material;
class Shader;
}  // namespace engine

namespace game {

/// Drops that melt into each other and flow from one arrangement into another, on the image of the same object.
class MetaballUI : public Component {
public:
    static constexpr const char* DefaultShader = "Vantrel/UI/Metaballs";
    static constexpr int MostBlobs = 5;

    struct Blob {
        Vec2 position{0};  ///< Shares of the image's height, from its middle.
        float radius = 0, smoothness = 0;

        Vec4 ToVector4() const { return {position, radius, smoothness}; }
    };

    std::shared_ptr<const Shader> metaballShader;  ///< The default one when none is set.
    int blobCount = 1;                             ///< 1..5
    float lerpFactor = 0;                          ///< How much of the second state shows, without the toggle.
    bool useToggle = false, stateToggle = false;   ///< On: the second state.
    float transitionSpeed = 5;                     ///< Changes of state a second.
    float Melt = 0.1f;
    std::vector<Blob> stateA{1}, stateB{1};
    Event<> onTrigger, onStateA, onStateB;  ///< It begins to change; it has arrived.

    void TriggerToggle();
    void SetState(bool toStateB);
    void SetLerpFactor(float value);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void KeepInRange();
    void Push(float share);
    Routine Flow(float goal);

    Fresh<std::shared_ptr<Material>> _material;
    float _share = 0;  // of the second state
    Fresh<RoutineHandle> _transition;
};

}  // namespace game
