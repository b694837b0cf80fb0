#pragma once
// The library that solves forces, contacts and joints, seen from our side. It is dear to include: only Solver.cpp,
// Simulation.cpp, RigidBody.cpp and Joint.cpp do.
#include "engine/physics/simulation/Simulation.h"

#include <btBulletDynamicsCommon.h>

namespace engine {
class Joint;
}

namespace engine::physics {

inline btVector3 ToSolver(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToSolver(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToSolver(const Pose& pose) { return btTransform(ToSolver(pose.Rotation), ToSolver(pose.Position)); }
inline Vec3 FromSolver(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromSolver(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }
inline Pose FromSolver(const btTransform& t) { return {FromSolver(t.getOrigin()), FromSolver(t.getRotation())}; }

/// A shape as the solver wants it: its own form, and where that lies.
struct SolverShape {
    /// `canFall`: a mesh is taken as a block.
    SolverShape(const Shape& shape, bool canFall);

    static btTransform PlaceOf(const Shape& shape, bool canFall);

    std::unique_ptr<btCollisionShape> Form;
    btTransform At;
    float Volume = 0;
};

/// A body as the solver has it. Its place there is that of the centre of mass.
struct SolverBody final : Body {
    explicit SolverBody(RigidBody& owner);
    ~SolverBody();

    /// Catches up with its colliders and with what was written into the component.
    void Refresh();
    void SetPose(const Pose& pose);  ///< At once, without a way.
    Pose PoseFromSolver() const;
    void Stop() {
        Rigid.setLinearVelocity({0, 0, 0});
        Rigid.setAngularVelocity({0, 0, 0});
    }
    void WakeUp() { Rigid.activate(true); }
    void WakeNeighbours();  ///< Who rests on it, before something about it goes.
    bool IsAwake() const { return Rigid.isActive(); }
    bool IsKinematic() const { return Rigid.isKinematicObject(); }

    btCompoundShape Compound;  ///< Of several parts; one alone is taken as it is.
    std::vector<SolverShape> Parts;
    std::vector<Solid*> PartOwners;  ///< The collider of each part.
    btRigidBody Rigid;
    Pose Frame;                        ///< Of the solver's body in the object's space.
    uint32_t ShapeVersion = 0;         ///< Joints measure from the centre of mass.
    std::optional<Vec3> GoalPosition;  ///< Where a kinematic one is in the next step.
    std::optional<Quat> GoalRotation;

private:
    void MakeShape();
    void Join(btVector3& inertia, float mass);

    // What the solver was told last.
    float _mass = -1;
    bool _isKinematic = false;
    std::optional<Vec3> _centerOfMass;
    Vec3 _gravity{0};
};

/// A collider that stands by itself, made for the solver when a body comes near.
struct Obstacle {
    Obstacle(Solid& solid, int id);

    Solid* Of;
    SolverShape Shape;
    btCollisionObject Object;
    btBroadphaseProxy Proxy;
    bool IsGone = false;
};

/// Two colliders that press against each other, or just met.
struct Meeting {
    uint64_t Key;  ///< The sessions of both.
    Solid* First;
    Solid* Second;
    btPersistentManifold* Points;
    Vec3 Velocity;  ///< Of the first seen from the second, before they stopped each other.
    bool HasBegun;
};

class Solver final : public btDiscreteDynamicsWorld {
public:
    static Solver& Get();

    void Step(float seconds);
    void NoteMeetings();  ///< Tells `Calls` what began and ended in the last step.

    std::vector<std::unique_ptr<SolverBody>> Bodies;
    std::vector<std::unique_ptr<Obstacle>> Leaving;  ///< Their colliders are gone; bodies are told in the next step.
    std::vector<Joint*> Joints;                      ///< Those that are switched on.

private:
    class Pairs;
    Solver(btCollisionConfiguration* configuration, btDispatcher* dispatcher, Pairs* pairs, btConstraintSolver* solver);

    void solveConstraints(btContactSolverInfo& info) override;
    void integrateTransforms(btScalar seconds) override;
    void GatherMeetings();
    void WakeAroundStirred();

    Pairs& _pairs;
    std::vector<Meeting> _meetings, _meetingsBefore;  // by key
};

}  // namespace engine::physics
