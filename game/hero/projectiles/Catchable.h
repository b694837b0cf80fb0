#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"
#include "game/hero/laser/LaserType.h"

namespace game {

class ProjectileBase;
class ScreenMarker;
class VyrnController;

/// On a projectile that the hero may take out of the air: his beam bursts it, his fist sends it back, and for a moment
/// before it arrives he can catch it and throw it at whoever fired it. Needs a `ProjectileBase`, and for beam and fist
/// their targets, beside it.
class Catchable : public Component {
public:
    Ref<Transform> Sender;   ///< None: it goes where the player looks.
    Ref<ScreenMarker> Hint;  ///< Shows while he can catch it.
    float Moment = 1;        ///< Seconds before it arrives.
    float Returns = 85;      ///< m/s

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

    bool IsInReach() const;
    void Offer(bool offers);
    Routine Catch();
    void EndCatch();
    void SendBack();
    void OnBeam(Vec3, Vec3, LaserType);
    void OnBlow(float) { SendBack(); }
    void StrikeSender();

    Ref<ProjectileBase> _shot;
    Ref<VyrnController> _hero;
    RoutineHandle _catch;
    bool _isOffered = false, _isReturned = false;
};

}  // namespace game
