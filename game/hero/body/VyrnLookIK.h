#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <memory>
#include <vector>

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

    void Initialize(Ref<VyrnController> controller);
    void UpdateIK(bool localEnable);  ///< After animation.
    void SetCutsceneMode(bool on);
    void SetCutsceneLookTarget(Ref<Transform> target) { _cutsceneLookTarget = target; }

    std::shared_ptr<LookPriority> RegisterLookTarget(std::string name, int priority, float initialWeight,
                                                     Vec3 initialLook, float individualSmooth);
    void UpdatePriorityOrder(const std::shared_ptr<LookPriority>& target, int newPriority);
    void UnregisterLookTarget(const std::shared_ptr<LookPriority>& target);
    void ResetAll();

private:
    /// A bone that turns to the target, by its share of the way.
    struct Joint {
        Ref<Transform> Bone;
        Quat Rest{1, 0, 0, 0}, Smoothed{1, 0, 0, 0};  // against its parent
        void Follow(Quat look, float share, float step, float weight);
    };

    void Sort();
    Quat LookAt(Vec3 point) const;  // as the upper chest sees it

    Ref<VyrnController> _hero;
    Joint _neck, _head;
    Ref<Transform> _upperChest;
    bool _active = false;
    float _currentWeight = 0;
    Vec3 _lookedAt{0};  // also while he turns away from it
    Ref<Transform> _cutsceneLookTarget;
    std::vector<std::shared_ptr<LookPriority>> _targets;  // by rising priority
};

}  // namespace game
