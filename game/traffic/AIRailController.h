#pragma once
#include "engine/core/Maths.h"
#include "game/traffic/RailWheeler.h"

namespace engine {
class Collider;
}

namespace game {

class RailwayManager;

/// Drives an engine and the cars behind it along a railway, until the track ends in the air. Each body rests on two
/// anchors, so it turns smoothly through bends.
class AIRailController : public DispatchedBehaviour {
public:
    Ref<RailwayManager> railwayManager;
    float hoverHeight = 0.35f;                   ///< Metres above the line.
    float railAnchorDistance = 2.25f;            ///< Metres from a body's middle to each anchor.
    float cruiseSpeed = 18;                      ///< m/s
    float driveAcceleration = 12;                ///< m/s²
    Ref<SceneObject> HeadExtension;              ///< Shown on the engine only.
    std::vector<Ref<RailWheeler>> rearSegments;  ///< The nearest first.
    float rearSegmentSpacing = 5.25f;            ///< Metres from body to body.
    bool positionRearSegmentsOnStart = true;
    bool configurePlatformCollider = true;  ///< Each body gets a box like this:
    Vec3 platformSize{2.5f, 0.2f, 5}, platformCenter{0};
    bool IsDerailed = false;

    void SetRailway(const Ref<RailwayManager>& manager, int pointIndex);
    void TeleportToWaypoint(int waypointIndex);  ///< At its speed, and back on the rails.
    void DerailTrain();
    bool ContainsTrainCollider(const Ref<Collider>& collider) const;
    void IgnoreCollisionWith(const Ref<Collider>& blocker, bool ignore);

private:
    struct TrackPoint {
        Vec3 Place{0}, Along{0};
        int Segment = 0;
        float Fraction = 0;
    };
    struct RailPose {
        Vec3 Center{0}, Heading{0};
    };

    void OnCreated() override;
    void OnStarted() override;
    void FixedUpdateMe() override;

    int WaypointCount() const;
    Vec3 SegmentStart(int segment) const;
    Vec3 SegmentWay(int segment) const;
    TrackPoint PointOn(int segment, float along) const;
    TrackPoint WalkBack(int segment, float fraction, float distance) const;
    TrackPoint WalkForward(int segment, float fraction, float distance) const;
    RailPose GetRailPose(int segment, float fraction) const;
    Quat LookRotationSafe(Vec3 heading, Quat current) const;

    void ConfigureBody(SceneObject& object, RigidBody& rigid) const;
    void SetUpCar(RailWheeler& car) const;
    void FindNearestSegment(Vec3 position, int& segment, float& fraction) const;
    void PlaceOnRail(int segment, float fraction, bool placeCars, bool keepSpeed);
    void PutBody(RigidBody& rigid, const RailPose& at) const;
    void MoveBody(RigidBody& rigid, const RailPose& at) const;
    void Advance(float distance);
    bool NextSegment();
    void UpdateRearCars();
    void StrikeHero();
    void ReleaseBody(RigidBody& rigid) const;

    Ref<RigidBody> body;
    Ref<RailWheeler> engineCar;
    std::vector<Ref<RigidBody>> rearBodies;
    std::vector<char> rearDerailed;
    int segmentIndex = 0;
    float segmentFraction = 0, speed = 0;
    bool stopped = false;
    double _strikesFrom = 0;  // game time
};

}  // namespace game
