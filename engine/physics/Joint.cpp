/*
 * Turns each enabled joint into a Bullet constraint and keeps it in step with the joint's fields.
 * Enabling only enters the joint in the solver's list; `Refresh` gathers what the constraint
 * depends on into a plan and rebuilds when that differs from the last one. A rebuild between the
 * same two bodies keeps the pose they first had, so angles are still counted from there. Plans
 * hold plain pointers to bodies, so a dying body drops the joints that name it.
 */
#include "engine/physics/Joint.h"

#include "engine/physics/simulation/Solver.h"
#include "engine/scene/SceneObject.h"

#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>

namespace engine {

using namespace physics;

/// All that a joint was made from.
struct JointPlan {
    SolverBody* Own;
    SolverBody* Connected;
    uint32_t OwnVersion, ConnectedVersion;
    Vec3 Anchor, Axis, SecondaryAxis, LowerAngles, UpperAngles;
    bool BodiesCollide, IsInWorldSpace;
    float Stiffness, DriveDamping;
    Quat TargetRotation;
    // Compares each member, so whatever is added to the plan also causes a rebuild when it
    // changes.
    bool operator==(const JointPlan&) const = default;
};

struct physics::SolverJoint {
    JointPlan Plan;
    Pose Apart;  ///< The own body seen from the other one, as they stood at first.
    Quat FirstRotation;
    std::unique_ptr<btGeneric6DofSpring2Constraint> Constraint;
};

static SolverBody* SolverBodyOf(const Ref<RigidBody>& body) {
    return body ? static_cast<SolverBody*>(Simulation::BodyOf(*body)) : nullptr;
}

void Joint::OnEnabled() { Solver::Get().Joints.push_back(this); }
void Joint::OnDisabled() {
    std::erase(Solver::Get().Joints, this);
    Drop();
}

void Joint::Drop() {
    SolverJoint* const joint = _made;
    if (!joint) return;
    if (joint->Constraint) {
        // Bullet keeps a plain pointer to the constraint, so it has to leave the solver before
        // `delete` frees it.
        Solver::Get().removeConstraint(joint->Constraint.get());
        joint->Plan.Own->WakeUp();
        if (joint->Plan.Connected) joint->Plan.Connected->WakeUp();
    }
    delete joint;
    _made = nullptr;
}

/// The joint's three axes in the own body's space.
static Quat AxesOf(const JointPlan& plan) {
    // Axis (1, 0, 0) with secondary axis (0, 1, 0) gives z = (0, 0, 1) and no turn at all.
    // Parallel axes leave z at zero, and then a turn that takes `Right` to `Axis` has to do.
    const Vec3 x = Normalised(plan.Axis), z = Normalised(glm::cross(x, plan.SecondaryAxis));
    return z == Vec3(0) ? FromTo(Right, plan.Axis) : glm::quat_cast(Mat3(x, glm::cross(z, x), z));
}

/// How far it turns.
static void Limit(btGeneric6DofSpring2Constraint& constraint, const JointPlan& plan) {
    for (int i = 0; i < 3; ++i) {
        // Limits of -20 and 70 degrees reach the solver as -70 and 20. Both ends must reach 180 to
        // free an axis.
        const bool isFree = plan.LowerAngles[i] <= -Joint::Free && plan.UpperAngles[i] >= Joint::Free;
        constraint.setLimit(i, 0, 0);
        // The solver counts angles the other way round; a lower limit above the upper one frees them.
        constraint.setLimit(3 + i, isFree ? 1 : Radians(-plan.UpperAngles[i]),
                            isFree ? -1 : Radians(-plan.LowerAngles[i]));
    }
}

/// What turns it back.
static void Drive(btGeneric6DofSpring2Constraint& constraint, const JointPlan& plan, Quat firstRotation) {
    Quat turn = Inverse(plan.TargetRotation);
    if (plan.IsInWorldSpace) {
        // Expresses the target along the joint's axes instead of the world's. For a body that
        // first stood unturned this is the identity and changes nothing.
        const Quat toJoint = Inverse(firstRotation * AxesOf(plan)) * AxesOf(plan);
        turn = toJoint * turn * Inverse(toJoint);
    }
    btVector3 angles;
    btGeneric6DofSpring2Constraint::matrixToEulerXYZ(btMatrix3x3(ToSolver(turn)), angles);
    for (int i = 0; i < 3; ++i) {
        constraint.enableSpring(3 + i, true);
        constraint.setStiffness(3 + i, plan.Stiffness);
        constraint.setDamping(3 + i, plan.DriveDamping);
        constraint.setEquilibriumPoint(3 + i, angles[i]);
    }
}

void Joint::Refresh() {
    SolverBody* const own = SolverBodyOf(Object()->Get<RigidBody>());
    SolverBody* const connected = SolverBodyOf(Connected);
    // An empty `Connected` passes and means the world; one that is set but has no body in the
    // simulation lets go instead.
    if (!own || own == connected || (Connected.Slot() != SlotId{} && !connected)) return Drop();  // held by nothing
    const JointPlan plan{own,          connected,     own->ShapeVersion, connected ? connected->ShapeVersion : 0,
                         Anchor,       Axis,          SecondaryAxis,     LowerAngles,
                         UpperAngles,  BodiesCollide, IsInWorldSpace,    Stiffness,
                         DriveDamping, TargetRotation};
    SolverJoint* joint = _made;
    if (joint && joint->Plan == plan) return;

    const Pose base = connected ? connected->Now : Pose();
    Pose apart = Inverse(base) * own->Now;
    Quat firstRotation = own->Now.Rotation;
    // Without this, changing the stiffness of a limb bent by 30 degrees would make the bent pose
    // its new zero. Must be read before `Drop` deletes the old joint.
    if (joint && joint->Plan.Own == own && joint->Plan.Connected == connected) {
        apart = joint->Apart;
        firstRotation = joint->FirstRotation;
    }
    Drop();
    _made = joint = new SolverJoint{plan, apart, firstRotation, nullptr};

    const Quat axes = AxesOf(plan);
    // Poses carry no scale, so the anchor is scaled here: 0.5 on an object of scale 2 lies 1 away.
    const Pose inOwn{Anchor * Object()->WorldScale(), axes};
    const Pose inConnected = Inverse(connected ? connected->Frame : Pose()) * apart * inOwn;
    joint->Constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        connected ? connected->Rigid : btTypedConstraint::getFixedBody(), own->Rigid, ToSolver(inConnected),
        ToSolver(Inverse(own->Frame) * inOwn));
    btGeneric6DofSpring2Constraint& constraint = *joint->Constraint;
    Limit(constraint, plan);
    if (Stiffness > 0) Drive(constraint, plan, firstRotation);
    for (SolverBody* body : {own, connected})
        if (body) body->Rigid.setSleepingThresholds(1, 1.5f);  // limbs tremble a little for ever
    Solver::Get().addConstraint(&constraint, !BodiesCollide);
    own->WakeUp();
    if (connected) connected->WakeUp();
}

physics::SolverBody::~SolverBody() {
    WakeNeighbours();
    // `Drop` wakes both bodies and takes out a constraint that refers to `Rigid`, so it has to run
    // while this body is still whole. It leaves the list itself alone, which keeps the loop valid.
    for (Joint* joint : Solver::Get().Joints) {
        const SolverJoint* made = joint->_made;
        if (made && (made->Plan.Own == this || made->Plan.Connected == this)) joint->Drop();
    }
    Solver::Get().removeRigidBody(&Rigid);
}

}  // namespace engine
