#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <memory>

namespace game {

class VyrnController;

/// Somebody's wish that the hero look at a point. Who made it keeps it and changes it as he likes.
struct LookPriority {
    std::string name;
    int priority = 0;  ///< The highest one with a weight wins.
    float weight = 0;  ///< 0..1
    float smooth = 0;  ///< How fast the head follows, per second; 0: as it does by itself.
    Vec3 lookPosition{0};
};

/// Turns the hero's neck and head to what matters most.
class VyrnLookIK : public Part {
public:
    Event<> OnPostUpdate;  ///< The head is where it will be seen.
    bool enabled = true;
    float smooth = 5;                  ///< Per second.
    float maxYaw = 60, maxPitch = 40;  ///< Degrees.
    float neckRatio = 0.3f, headRatio = 0.7f;

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateIK(bool localEnable) { OnPostUpdate(); }  ///< After animation.
    void SetCutsceneMode(bool on) {}
    void SetCutsceneLookTarget(Ref<Transform> target) {}

    std::shared_ptr<LookPriority> RegisterLookTarget(std::string name, int priority, float initialWeight,
                                                     Vec3 initialLook, float individualSmooth) {
        return std::make_shared<LookPriority>(
            LookPriority{std::move(name), priority, initialWeight, individualSmooth, initialLook});
    }
    void UpdatePriorityOrder(const std::shared_ptr<LookPriority>& target, int newPriority) {}
    void UnregisterLookTarget(const std::shared_ptr<LookPriority>& target) {}
    void ResetAll() {}
};

}  // namespace game
