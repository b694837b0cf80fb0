/*
 * Keeps the bodies in step with the scene's objects and moves them in steps of fixed length. `Now`
 * is the simulated pose, `Before` the one at the start of the step, `Given` the last one handed to
 * the object and `Shown` what the object then read as. A step prepares the bodies, then the
 * joints, runs the solver, takes over and shows the new poses, and reports what met. Interpolated
 * poses may be shown between steps, so `BeginSteps` puts the simulated ones back first.
 */
#include "engine/core/Time.h"
#include "engine/physics/Joint.h"
#include "engine/physics/simulation/Calls.h"
#include "engine/physics/simulation/Solver.h"
#include "engine/physics/simulation/Space.h"

#include <algorithm>

namespace engine::physics {

static SolverBody& SolverBodyOf(Body& body) { return static_cast<SolverBody&>(body); }

// ---- bodies come, go and are put somewhere ----

Body& Simulation::Add(RigidBody& owner) {
    auto& bodies = Solver::Get().Bodies;
    bodies.push_back(std::make_unique<SolverBody>(owner));
    ForgetOrder();
    return *bodies.back();
}

void Simulation::Remove(Body& body) {
    // This comes first: the list owns the body, so `body` names nothing once it is erased.
    Space::Leave(body);
    std::erase_if(Solver::Get().Bodies, [&](const auto& one) { return one.get() == &body; });
}

// A move by code is noticed by comparing the object with `Shown`. With x at 1 in `Before`, 2 in
// `Now` and 1.5 shown, a move to 11.5 makes them 11 and 12, so interpolation goes on without a
// jump. A pose equal to `Given` takes over the new one unrounded. `Given` and `Shown` change last,
// as `shifted` still reads them.
void Simulation::FollowObject(Body& body) {
    const Pose seen = body.Object.Pose();
    if (seen == body.Shown) return;
    // While it is shown between two steps, the simulated pose goes as far as the shown one went.
    auto shifted = [&](Pose pose) {
        if (seen.Position != body.Shown.Position)
            pose.Position = pose.Position == body.Given.Position
                                ? seen.Position
                                : pose.Position + (seen.Position - body.Shown.Position);
        if (seen.Rotation != body.Shown.Rotation)
            pose.Rotation = pose.Rotation == body.Given.Rotation
                                ? seen.Rotation
                                : Normalised(seen.Rotation * Inverse(body.Shown.Rotation) * pose.Rotation);
        return pose;
    };
    SolverBody& solved = SolverBodyOf(body);
    solved.Before = shifted(body.Before);
    solved.SetPose(shifted(body.Now));
    solved.GoalPosition = {};
    solved.GoalRotation = {};
    // The search for pairs reads this and wakes whoever rested on the body; `Finish` clears it.
    solved.WasPut = true;
    solved.Given = solved.Shown = seen;
    if (solved.IsKinematic())
        solved.Stop();
    else
        solved.WakeUp();
    for (Solid* solid : solved.Solids) Space::Changed(*solid, MoveWatch::Moved);
}

void Simulation::ObstacleMoved(Solid& solid) {
    // Only the place changes, not the form. `false` has to match what the obstacle was built with,
    // or the place would refer to another origin.
    solid.ForBodies->Shape.At = SolverShape::PlaceOf(solid.Now, false);
    solid.ForBodies->Object.setWorldTransform(solid.ForBodies->Shape.At);
}

void Simulation::ObstacleGone(Solid& solid) {
    // Pairs still point at its proxy, so it waits in `Leaving` until `Solver::Step` has dropped
    // them.
    solid.ForBodies->IsGone = true;
    Solver::Get().Leaving.emplace_back(solid.ForBodies);
    solid.ForBodies = nullptr;
}

// ---- what the scene shows ----

static bool isOrdered = true;
void Simulation::ForgetOrder() { isOrdered = false; }

/// Bodies above others come first, so each one ends up where it shall, whatever its parents did.
static void Order(std::vector<std::unique_ptr<SolverBody>>& bodies) {
    for (const auto& body : bodies) {
        const SceneObject* const parent = body->Object.Parent();
        body->IsNested = parent && parent->InParents<RigidBody>();
        body->Depth = 0;
        for (const SceneObject* o = parent; o; o = o->Parent()) ++body->Depth;
    }
    std::ranges::stable_sort(bodies, {}, [](const auto& body) { return body->Depth; });
    isOrdered = true;
}

static void Show(Body& body, const Pose& pose) {
    // A nested body is written again even with an unchanged pose if its object was carried off by
    // a parent.
    if (pose == body.Given && !(body.IsNested && body.Object.Pose() != body.Shown)) return;
    body.Object.SetPose(pose);
    body.Given = pose;
    // Read back because the object may return a slightly different pose, which `FollowObject`
    // would take for a move.
    body.Shown = body.Object.Pose();
}

template <class PoseOf>
static void ShowAll(PoseOf poseOf) {
    auto& bodies = Solver::Get().Bodies;
    if (!isOrdered) Order(bodies);
    for (const auto& body : bodies) {
        // A nested kinematic body rides along with what it is attached to.
        if (body->IsNested && body->IsKinematic()) Simulation::FollowObject(*body);
        Show(*body, poseOf(*body));
    }
    Space::SkipOwnNews();
}

void Simulation::BeginSteps() {
    Space::Refresh();
    ShowAll([](const Body& body) { return body.Now; });
}

void Simulation::EndSteps(float shareOfNext) {
    Space::Refresh();
    ShowAll([&](const Body& body) {
        // With a share of 0.25, a way from 1 to 2 shows 1.25: the picture trails the simulation by
        // up to a step.
        return body.Owner.IsInterpolated && body.Before != body.Now ? Lerp(body.Before, body.Now, shareOfNext)
                                                                    : body.Now;
    });
}

// ---- a step ----

/// Sends a kinematic body to its goal, or lets it rest: one that is awake keeps awake all that it touches.
static void Drive(SolverBody& body) {
    btRigidBody& rigid = body.Rigid;
    if (!body.GoalPosition && !body.GoalRotation) {
        if (rigid.getActivationState() == ISLAND_SLEEPING) return;
        body.Stop();
        rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
        // One that was put stays awake for this step, as pairs are sought only for awake bodies.
        rigid.forceActivationState(body.WasPut ? ACTIVE_TAG : ISLAND_SLEEPING);
        return;
    }
    // `SetPose` moves both transforms to the goal. With the old one put back, Bullet derives the
    // velocity from the two: 0.1 m in a step of 0.02 s would make 5 m/s.
    const btTransform from = rigid.getWorldTransform();
    body.SetPose({body.GoalPosition.value_or(body.Now.Position), body.GoalRotation.value_or(body.Now.Rotation)});
    rigid.setInterpolationWorldTransform(from);  // its way gives it a velocity
    for (Solid* solid : body.Solids) Space::Follow(*solid);
    rigid.forceActivationState(ACTIVE_TAG);
    body.GoalPosition = {};
    body.GoalRotation = {};
}

static btVector3 Capped(const btVector3& velocity, float max) {
    const float length = velocity.length();
    return length > max ? velocity * (max / length) : velocity;
}

static void Prepare(SolverBody& body) {
    body.Refresh();
    body.Before = body.Now;
    if (body.IsKinematic()) return Drive(body);
    if (!body.IsAwake()) return;
    const RigidBody& owner = body.Owner;
    btRigidBody& rigid = body.Rigid;
    // Capped first, then damped: a speed of 20 with a maximum of 10, damping of 0.5 and a step of
    // 0.02 s gives 9.9. Very strong damping ends at zero and does not turn the body round.
    rigid.setLinearVelocity(Capped(rigid.getLinearVelocity(), owner.MaxSpeed) *
                            std::max(1 - owner.Damping * Time::Step, 0.f));
    rigid.setAngularVelocity(Capped(rigid.getAngularVelocity(), owner.MaxAngularSpeed) *
                             std::max(1 - owner.AngularDamping * Time::Step, 0.f));
}

/// Takes the new pose from the solver.
static void Finish(SolverBody& body) {
    body.WasPut = false;
    if (!body.IsAwake() || body.IsKinematic()) return;
    const Pose pose = body.PoseFromSolver();
    if (!IsFinite(pose.Position) || !IsFinite(Vec3(pose.Rotation.x, pose.Rotation.y, pose.Rotation.z))) {
        body.SetPose(body.Before);  // a push without end
        body.Stop();
        return;
    }
    body.Now = pose;
    for (Solid* solid : body.Solids) Space::Follow(*solid);
}

/// Of some the hooks never ran: they were used early, and switched off again before their turn.
void Simulation::DropUnused() {
    auto& bodies = Solver::Get().Bodies;
    for (size_t i = bodies.size(); i-- > 0;)
        if (!bodies[i]->Owner.IsActiveAndEnabled()) bodies[i]->Owner.Leave();
}

void Simulation::Step() {
    Solver& solver = Solver::Get();
    DropUnused();
    Space::Refresh();
    for (const auto& body : solver.Bodies) Prepare(*body);
    // After the bodies, whose `Refresh` may have built a new shape and moved `Frame`.
    for (Joint* joint : solver.Joints) joint->Refresh();
    solver.Step(Time::Step);
    for (const auto& body : solver.Bodies) Finish(*body);
    ShowAll([](const Body& body) { return body.Now; });
    solver.NoteMeetings();
    Calls::NoteTriggers();
    // Last, because the components called here may move, add or remove bodies.
    Calls::Deliver();
}

}  // namespace engine::physics
