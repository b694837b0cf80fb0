/*
 * Connects the component to its body in the simulation. `Enter` and `Leave` create and remove that
 * body, and the rest reaches it through `Current`, which brings it up to date first, or through
 * `Pushed`, which also wakes it and refuses kinematic ones. Without a body, pushes and moves do
 * nothing and questions get a fallback.
 */
#include "engine/physics/RigidBody.h"

#include "engine/physics/simulation/Solver.h"
#include "engine/physics/simulation/Space.h"

namespace engine {

using namespace physics;

void RigidBody::Enter() {
    // `Current` may have entered the body before `OnEnabled` gets here, so a second call must do
    // nothing.
    if (_body) return;
    Body& body = Simulation::Add(*this);
    _body = &body;
    Space::Enter(body);
}
void RigidBody::Leave() {
    Body* const body = _body;
    // Emptied before the removal, so a nested or later `Leave`, such as the destructor's after
    // `OnDisabled`, finds nothing to remove again.
    _body = nullptr;
    if (body) Simulation::Remove(*body);
}

/// The body with all that code did until now; none while it is switched off. Hooks of others may use it before its own.
SolverBody* RigidBody::Current() const {
    if (!_body && IsEnabled() && Object()->IsActive()) const_cast<RigidBody*>(this)->Enter();
    Body* const body = _body;
    if (!body) return nullptr;
    Space::Refresh();
    auto* const solved = static_cast<SolverBody*>(body);
    solved->Refresh();
    return solved;
}
SolverBody* RigidBody::Pushed() const {
    SolverBody* const body = Current();
    if (!body || body->IsKinematic()) return nullptr;
    // Bullet doesn't move a sleeping body, so a push would otherwise show no effect.
    body->WakeUp();
    return body;
}

// ---- velocities ----

Vec3 RigidBody::Velocity() const {
    const SolverBody* body = Current();
    return body ? FromSolver(body->Rigid.getLinearVelocity()) : Vec3(0);
}
Vec3 RigidBody::AngularVelocity() const {
    const SolverBody* body = Current();
    return body ? FromSolver(body->Rigid.getAngularVelocity()) : Vec3(0);
}
Vec3 RigidBody::VelocityAt(Vec3 worldPoint) const {
    // Turning adds speed with the distance from the centre of mass: at 2 rad/s about y, a point 3
    // m along x gets another 6 m/s towards -z.
    return Velocity() + glm::cross(AngularVelocity(), worldPoint - WorldCenterOfMass());
}
void RigidBody::SetVelocity(Vec3 velocity) {
    if (SolverBody* body = Pushed()) body->Rigid.setLinearVelocity(ToSolver(velocity));
}
void RigidBody::SetAngularVelocity(Vec3 velocity) {
    if (SolverBody* body = Pushed()) body->Rigid.setAngularVelocity(ToSolver(velocity));
}

// ---- pushes ----

void RigidBody::AddForce(Vec3 force, Push kind) {
    SolverBody* const body = Pushed();
    if (!body) return;
    btRigidBody& rigid = body->Rigid;
    const btVector3 f = ToSolver(force);
    switch (kind) {
        case Push::Force: return rigid.applyCentralForce(f);
        case Push::Impulse: return rigid.applyCentralImpulse(f);
        // Bullet divides forces by the mass, so it is multiplied in here: 3 m/s² on 4 kg becomes f
        // / 0.25 = 12 N.
        case Push::Acceleration: return rigid.applyCentralForce(f / rigid.getInvMass());
        case Push::VelocityChange: return rigid.setLinearVelocity(rigid.getLinearVelocity() + f);
    }
}

void RigidBody::AddTorque(Vec3 torque, Push kind) {
    SolverBody* const body = Pushed();
    if (!body) return;
    btRigidBody& rigid = body->Rigid;
    const btVector3 t = ToSolver(torque);
    switch (kind) {
        case Push::Force: return rigid.applyTorque(t);
        case Push::Impulse: return rigid.applyTorqueImpulse(t);
        // Inverting the inverse tensor gives the inertia in world axes, which cancels out when
        // Bullet applies the torque.
        case Push::Acceleration: return rigid.applyTorque(rigid.getInvInertiaTensorWorld().inverse() * t);
        case Push::VelocityChange: return rigid.setAngularVelocity(rigid.getAngularVelocity() + t);
    }
}

void RigidBody::AddForceAt(Vec3 force, Vec3 worldPoint, Push kind) {
    SolverBody* const body = Pushed();
    if (!body) return;
    btRigidBody& rigid = body->Rigid;
    // Bullet wants the point as an offset from the centre of mass, in world axes.
    const btVector3 f = ToSolver(force), from = ToSolver(worldPoint) - rigid.getCenterOfMassPosition();
    switch (kind) {
        case Push::Force: return rigid.applyForce(f, from);
        case Push::Impulse: return rigid.applyImpulse(f, from);
        case Push::Acceleration: return rigid.applyForce(f / rigid.getInvMass(), from);
        // An impulse instead of a set velocity, so that a push off the centre also turns the body.
        // On 2 kg, 3 m/s becomes 6 N·s.
        case Push::VelocityChange: return rigid.applyImpulse(f / rigid.getInvMass(), from);
    }
}

void RigidBody::AddExplosion(float force, Vec3 center, float radius, float lift, Push kind) {
    const SolverBody* const body = Pushed();
    if (!body) return;
    // Its nearest side counts, so that a truck feels what goes off beside it.
    const Vec3 middle = WorldCenterOfMass();
    // The centre of mass is the fallback when no solid comes closer; triggers don't count.
    Vec3 nearest = middle;
    for (const Solid* solid : body->Solids) {
        if (solid->IsTrigger || !solid->In) continue;
        const Vec3 point = solid->Now.ClosestPoint(center);
        if (SquaredDistance(point, center) < SquaredDistance(nearest, center)) nearest = point;
    }
    // With a radius of 10 and the nearest point 4 away the share is 0.6; beyond the radius it
    // turns negative and nothing is pushed.
    const float share = radius > 0 ? 1 - Distance(nearest, center) / radius : 1;
    // `lift` changes only the direction; the share is still measured from the real centre. When
    // the two points coincide there is no direction, and `Up` is taken.
    const Vec3 away = Normalised(middle - (center - Up * lift));
    if (share > 0) AddForceAt((away == Vec3(0) ? Up : away) * (force * share), nearest, kind);
}

// ---- places ----

void RigidBody::MoveTo(Vec3 position) {
    // Uses `Current`, as `Pushed` would refuse the kinematic bodies that this is meant for. They
    // only get a goal here, while others have their object moved at once.
    SolverBody* const body = Current();
    if (!body) return;
    if (body->IsKinematic())
        body->GoalPosition = position;
    else
        Object()->SetPosition(position);
}
void RigidBody::TurnTo(Quat rotation) {
    SolverBody* const body = Current();
    if (!body) return;
    if (body->IsKinematic())
        body->GoalRotation = rotation;
    else
        Object()->SetRotation(rotation);
}

Pose RigidBody::SimulatedPose() const {
    const SolverBody* body = Current();
    return body ? body->Now : Object()->Pose();
}
Vec3 RigidBody::WorldCenterOfMass() const {
    const SolverBody* body = Current();
    return body ? FromSolver(body->Rigid.getCenterOfMassPosition()) : Object()->Position();
}
bool RigidBody::IsAsleep() const {
    const SolverBody* body = Current();
    // A body that is switched off counts as asleep.
    return !body || !body->IsAwake();
}
// Called only for its waking; a kinematic body is left as it is.
void RigidBody::WakeUp() { Pushed(); }

}  // namespace engine
