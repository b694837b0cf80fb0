#pragma once
#include "engine/core/Fresh.h"
#include "engine/physics/Hit.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/traffic/Lane.h"

namespace engine {
class AudioSource;
class RigidBody;
}  // namespace engine

namespace game {

class GenericVehicleVisual;
class PedestrianVoice;

/// Drives a car, truck or bike along a path of the streets, beside the body that it moves. He knows the bends ahead,
/// keeps his distance, minds signals and whoever crosses, goes round what will not go away, and reverses when nothing
/// else helps.
class AIVehicleController : public DispatchedBehaviour {
public:
    // ---- what one hears ----
    AudioSelector hornSound;
    Ref<AudioSource> NPCVoiceSource;
    std::shared_ptr<PedestrianVoice> voiceData;
    Ref<AudioSource> engineSound, brakeSound;
    Vec2 pitchRange{0.8f, 2}, volumeRange{0.2f, 0.8f};  ///< Of the engine, from standing to the speed below.
    float maxSpeedForPitch = 20;                        ///< m/s

    // ---- how he drives ----
    Ref<TavroWaypoint> path;
    Lane::Manner Manner;
    float arrivalDistance = 3;  ///< Metres before a point of the path at which it counts as reached.
    bool isTwoWheeler = false;
    float engineForce = 1500;  ///< m/s² from standing, before `speedMultiplier`.
    float brakeStrength = 5;   ///< Of a frozen vehicle and of a trailer: m/s² for each m/s.
    float maxSpeed = 20;       ///< m/s
    float speedMultiplier = 0.8f;
    float turnSpeed = 1;    ///< rad/s that it turns at most.
    float turnDamping = 5;  ///< How hard it turns as he wants.

    // ---- what he sees ----
    LayerSelector obstacleLayers;
    Vec3 boxSize{2, 1, 2};          ///< Of the way that he needs; its length doesn't count.
    float boxHeight = 1;            ///< Of its middle.
    float detectionDistance = 10;   ///< Metres while he stands; farther the faster he is.
    float stuckThreshold = 3;       ///< Seconds until he reverses.
    Vec2 reverseDuration{0.5f, 1};  ///< Seconds.

    // ---- what others read ----
    bool obstacleDetected = false;  ///< Something that isn't driven stands in his way.
    bool isBraking = false;

    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex);
    void LoseControl();  ///< For good.
    /// All who are so near: who heads for it stops, gets out and runs; the others hurry.
    static void FleeFrom(Vec3 place, float radius);
    void OnPedestrian_Hit();            ///< He ran somebody over.
    bool OnHero_Hit();                  ///< He drove into him, who doesn't give way. False: he is already getting out.
    void Honk(float delay, bool loop);  ///< Once, or again and again until the way is free.

    static std::span<AIVehicleController* const> All() { return _all; }  ///< That are switched on.
    float Speed() const { return _speed; }                               ///< m/s, forwards.
    float OffLane() const;                                               ///< Metres from where he should be.
    const char* Why() const { return _why; }  ///< What keeps him from going faster, for who looks for faults.
    bool IsDriving() const { return !*controlLost && _lane; }

private:
    struct Ahead {
        Hit What;
        float Gap = 1000, Speed = 0;  // from the nose; along the own way
    };

    void OnCreated() override;
    void OnEnabled() override { _all.push_back(this); }
    void OnDisabled() override { std::erase(_all, this); }
    void OnStarted() override;
    void FixedUpdateMe() override;
    void UpdateMe() override;

    void DriveStep();
    bool Stands() const { return _speed < 0.3f && _speed > -0.3f; }
    void LosePatience(const Ahead& ahead);
    float Curve() const;
    float Throttle(const Ahead& ahead);
    void Steer(float curve);
    void HoldStill();
    void Brake(float strength);
    bool Chases() const;
    bool HasFoundHero();
    void PullUp();
    float ReverseStep(float& curve);
    void React(const Ahead& ahead, float push);
    void Shout();
    void GetOut();
    void LetOfficersOut();
    void UpdateEngineAudio();
    Routine HonkRoutine(float delay, bool loop);
    Routine EngineFadeRoutine();

    // What he sees: AIVehicleSight.cpp.
    Ahead Look(float reach) const;
    Hit CastAlong(float from, float to, float aside, float margin, LayerMask layers) const;
    bool IsOwn(const Hit& hit) const;
    bool IsDriven(const Hit& hit) const;
    bool IsFree(float aside, float reach) const;
    bool SwingsOut() const;
    float SignalAhead() const;
    float RoadEnd();
    bool HasRoad(float way) const;
    bool IsCrossed(const Lane::StopLine& line) const;
    bool IsCrossingFull(const Lane::StopLine& line) const;
    bool IsCutOff() const;
    bool IsSomebodyComing() const;
    bool IsLaneTaken() const;
    void TurnBack();
    void ThinkAside(const Ahead& ahead);
    void PassOthers(const Ahead& ahead);
    int Indicator() const;

    static inline std::vector<AIVehicleController*> _all;

    Ref<GenericVehicleVisual> vehicle;
    Ref<RigidBody> _body, _trailer;
    std::shared_ptr<const Lane> _lane;
    Fresh<bool> controlLost{false};
    int currentIndex = 0;
    float _halfLength = 2, _trailerRear = 0, _frontAxle = 1, _backAxle = -1;
    float _character = 1;  // how fast he likes to go

    float _at = 0, _speed = 0, _yaw = 0, _steer = 0;      // metres along the lane; m/s; rad/s; radians
    float _aside = 0, _asideWanted = 0, _asideUntil = 0;  // metres to the right; metres along the lane
    double _asideSince = 0;
    float stuckTime = 0, reverseTimer = 0, _patience = 0;  // seconds
    bool isReversing = false, obstacleReacted = false, _waitsAtSignal = false;
    bool _abandons = false;      // he stops, gets out and runs
    bool _hasFoundHero = false;  // he stops, and his officers get out
    float _keepsAway = 0;        // metres from the hero at which they do
    float _probed = 0;           // metres ahead that he has looked for a broken bridge
    float _roadEnds = -1;        // metres along the lane; below 0: it goes on
    float _stranded = 0;         // seconds that he has stood before it
    const char* _why = "";
    Hit obstacleHit;
    Ref<AudioSource> hornSource;
    RoutineHandle hornRoutine;
};

}  // namespace game
