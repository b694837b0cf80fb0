#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/city/TavroWaypoint.h"

namespace engine {
class Renderer;
}

namespace game {

class LODComponent;

/// A craft in orbit: floats along a path, rolls a little, and keeps away from others. Its first two children are what
/// one sees from close by and from afar.
class SpaceWheeler : public Component {
public:
    Ref<TavroWaypoint> waypoint;
    float FloatingSpeed = 20;                             ///< m/s
    float ArrivalDistance = 5;                            ///< Metres at which a point counts as reached.
    float TurnSpeed = 3;                                  ///< 1/s
    float FloatAmplitude = 0.5f, FloatFrequency = 0.75f;  ///< Metres, rad/s.
    float RollAmplitude = 3;                              ///< Degrees.

    // ---- others ----
    float AvoidanceDetectionRadius = 40, MinimumSeparation = 10;  ///< Metres.
    float AvoidanceLookAhead = 2.5f;                              ///< Seconds.
    float AvoidanceStrength = 1.5f;
    float FollowingSpeedMultiplier = 0.25f;  ///< Close behind another one.

    float FadeDistance = 300;  ///< Metres from which on it is gone, unless its `LODComponent` says it.
    float FadeDuration = 3;    ///< Seconds.

    static inline std::vector<Ref<SpaceWheeler>> Registry;  ///< All that are switched on.

    void SetWaypoint(const Ref<TavroWaypoint>& path, int targetIndex);
    void StartFade(bool fadeIn);  ///< Out: it destroys itself at the end.
    void RefreshFadeDistance();
    void ManageLOD(int level);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

    Vec3 Velocity() const;
    Vec3 Avoidance(float& speedFactor) const;
    void ShowDistance(float metres);
    Routine FadeRoutine(bool fadeIn);

    std::vector<Ref<Renderer>> renderers;
    RoutineHandle fadeRoutine;
    Ref<LODComponent> lodComponent;
    Ref<SceneObject> lod0Object, lod1Object;
    int targetIndex = 0;
    Fresh<float> phase{0.f};  // seconds; each has its own
    Fresh<float> lastBob{0.f};
    float fullFadeDistance = 0;
    Vec3 velocity{0};
};

}  // namespace game
