/*
 * Lets Bullet move the bodies, with shapes made from our colliders and pairs found in our own
 * index. `Step` first judges the old pairs and finds new ones, then starts Bullet. Bullet looks
 * for contact points and calls `solveConstraints`, where they become meetings with colliders and
 * materials, and after that `integrateTransforms`, where fast bodies are held at walls.
 * `NoteMeetings` has to come later still, when the impulses are known. Bodies carry user index 1
 * and obstacles do not, which is how the callbacks tell them apart.
 */
#include "engine/physics/simulation/Solver.h"

#include "engine/physics/Physics.h"
#include "engine/physics/simulation/Calls.h"
#include "engine/physics/simulation/Space.h"

#include <algorithm>

namespace engine::physics {
namespace {

// `LetGo` is larger so that pairs do not come and go: at a gap of 0.1 m an old pair stays, but no
// new one is made.
constexpr float Reach = 0.06f;  ///< Colliders this near are looked at as a pair.
constexpr float LetGo = 0.15f;  ///< Until they are this far apart.
constexpr float HullMargin = 0.01f;

/// Gives the solver the triangles of a mesh.
class TrianglesForSolver final : public btConcaveShape {
public:
    explicit TrianglesForSolver(std::shared_ptr<const MeshForm> mesh) : _mesh(std::move(mesh)) {
        m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE;
        setMargin(0);
    }
    // Region and triangles are both in the mesh's own space. Part 0 goes along with each number: a
    // part that is not negative tells `SolidOf` that the number is that of a triangle.
    void processAllTriangles(btTriangleCallback* callback, const btVector3& min, const btVector3& max) const override {
        _mesh->InRegion({FromSolver(min), FromSolver(max)}, [&](uint32_t number) {
            const auto triangle = _mesh->At(number);
            btVector3 corners[3];
            for (int i = 0; i < 3; ++i) corners[i] = ToSolver(triangle.Corners[i]);
            callback->processTriangle(corners, 0, int(number));
        });
    }
    void getAabb(const btTransform& at, btVector3& min, btVector3& max) const override {
        const Box& own = _mesh->Bounds();
        btTransformAabb(ToSolver(own.Min), ToSolver(own.Max), getMargin(), at, min, max);
    }
    void setLocalScaling(const btVector3&) override {}
    const btVector3& getLocalScaling() const override { return _one; }
    void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }
    const char* getName() const override { return "triangles"; }

private:
    std::shared_ptr<const MeshForm> _mesh;
    btVector3 _one{1, 1, 1};
};

/// Axes along the edges of a core; a capsule has only one edge, which becomes y.
btMatrix3x3 AxesOf(const Convex& core) {
    // Bullet's capsule lies along y, so its axes are the turn from up to the single edge. For a
    // box, the direction of each edge becomes a column.
    if (core.HalfEdges[1] == Vec3(0)) return btMatrix3x3(ToSolver(FromTo(Up, core.HalfEdges[0])));
    btMatrix3x3 axes;
    for (int i = 0; i < 3; ++i) {
        const Vec3 axis = glm::normalize(core.HalfEdges[i]);
        for (int row = 0; row < 3; ++row) axes[row][i] = axis[row];
    }
    return axes;
}

}  // namespace

/// Where the weight of a solid mesh lies, more or less.
static Vec3 MiddleOf(const MeshForm& mesh) {
    if (mesh.Hull().empty()) return mesh.Bounds().Center();
    Vec3 sum(0);
    for (const Vec3& corner : mesh.Hull()) sum += corner;
    return sum / float(mesh.Hull().size());
}

// `canFall` has to be the same as for the form that is placed. Triangles that cannot fall keep the
// mesh's own origin. Any other mesh is placed by its middle, because Bullet takes the origin of a
// shape as its centre of mass.
btTransform SolverShape::PlaceOf(const Shape& shape, bool canFall) {
    if (!shape.Mesh) return btTransform(AxesOf(shape.Core), ToSolver(shape.Core.Center));
    if (shape.HasTriangles() && !canFall) return ToSolver(shape.At);
    return ToSolver(shape.At * Pose{MiddleOf(*shape.Mesh)});
}

SolverShape::SolverShape(const Shape& shape, bool canFall) : At(PlaceOf(shape, canFall)) {
    const Convex& core = shape.Core;
    if (shape.HasTriangles() && !canFall) {
        Form = std::make_unique<TrianglesForSolver>(shape.Mesh);
    } else if (shape.Mesh) {
        const Vec3 half = shape.Mesh->Bounds().HalfSize();
        Volume = std::max(half.x * half.y * half.z * 5, 1e-6f);  // a bit less than its box
        // Bullet does not support triangle meshes that move under forces, so one that can fall is
        // replaced by its box.
        if (shape.HasTriangles()) {
            Form = std::make_unique<btBoxShape>(ToSolver(half));
            return;
        }
        auto hull = std::make_unique<btConvexHullShape>();
        // Taken off the corners here and added again by `PlaceOf`, so they end up where the mesh
        // has them. The box is worked out once after the last corner, which is what `false` is
        // for.
        const Vec3 middle = MiddleOf(*shape.Mesh);
        for (const Vec3& corner : shape.Mesh->Hull()) hull->addPoint(ToSolver(corner - middle), false);
        hull->recalcLocalAabb();
        hull->setMargin(HullMargin);
        Form = std::move(hull);
    } else if (shape.IsBox()) {
        const Vec3 half{glm::length(core.HalfEdges[0]), glm::length(core.HalfEdges[1]), glm::length(core.HalfEdges[2])};
        Volume = 8 * half.x * half.y * half.z;
        Form = std::make_unique<btBoxShape>(ToSolver(half));
    } else {
        // A cylinder and one ball, made of the two round ends: half 0.5 and radius 0.5 give about
        // 1.31. Bullet also counts the height without the ends.
        const float half = glm::length(core.HalfEdges[0]), radius = core.Radius;
        Volume = Pi * radius * radius * (2 * half + radius * 4 / 3);
        if (half < 1e-4f)
            Form = std::make_unique<btSphereShape>(radius);
        else
            Form = std::make_unique<btCapsuleShape>(radius, 2 * half);
    }
}

// ---- bodies ----

static btRigidBody::btRigidBodyConstructionInfo Weightless(btCollisionShape* shape) {
    // The mass of 1 holds until `MakeShape` sets the real one. Zero would make the body static,
    // and Bullet does not list static bodies among those it moves when they are added. The
    // sleeping speeds are below Bullet's defaults of 0.8 and 1, so slow bodies stay awake longer.
    btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, shape, {1, 1, 1});
    info.m_linearSleepingThreshold = 0.3f;
    info.m_angularSleepingThreshold = 0.5f;
    return info;
}

// World gravity is switched off before the body is added, since Bullet would hand out its own at
// that moment; `Refresh` sets it for each body. Damping stays zero because `Prepare` applies the
// owner's. Bullet keeps this address as the user pointer, so the body must not move in memory.
SolverBody::SolverBody(RigidBody& owner) : Body(owner), Rigid(Weightless(&Compound)) {
    Now = Before = Given = Shown = Object.Pose();
    Rigid.setUserPointer(this);
    Rigid.setUserIndex(1);
    Rigid.setFlags(BT_DISABLE_WORLD_GRAVITY);
    Rigid.setDamping(0, 0);
    Solver::Get().addRigidBody(&Rigid, 1, 1);
}

void SolverBody::Refresh() {
    if (NeedsShape || Owner.Mass != _mass || Owner.IsKinematic != _isKinematic || Owner.CenterOfMass != _centerOfMass)
        MakeShape();
    const Vec3 gravity = Owner.UsesGravity ? Physics::Gravity : Vec3(0);
    if (gravity == _gravity) return;
    _gravity = gravity;
    Rigid.setGravity(ToSolver(gravity));
    WakeUp();
}

// Whoever leans on this body has to notice that its shape changes. Returning false keeps a pair in
// the cache; true would remove it.
void SolverBody::WakeNeighbours() {
    struct Waker final : btOverlapCallback {
        const btBroadphaseProxy* Of;
        bool processOverlap(btBroadphasePair& pair) override {
            if (pair.m_pProxy0 != Of && pair.m_pProxy1 != Of) return false;
            const btBroadphaseProxy* const other = pair.m_pProxy0 == Of ? pair.m_pProxy1 : pair.m_pProxy0;
            auto* const object = static_cast<btCollisionObject*>(other->m_clientObject);
            if (object->getUserIndex() == 1) object->activate(true);
            return false;
        }
    } waker;
    waker.Of = Rigid.getBroadphaseHandle();
    Solver::Get().getPairCache()->processAllOverlappingPairs(&waker, Solver::Get().getDispatcher());
}

void SolverBody::MakeShape() {
    Solver& solver = Solver::Get();
    WakeUp();
    WakeNeighbours();
    NeedsShape = false;
    _mass = Owner.Mass;
    _isKinematic = Owner.IsKinematic;
    _centerOfMass = Owner.CenterOfMass;

    // What was known about its contacts speaks of parts that are gone.
    solver.getPairCache()->cleanProxyFromPairs(Rigid.getBroadphaseHandle(), solver.getDispatcher());
    while (Compound.getNumChildShapes()) Compound.removeChildShapeByIndex(Compound.getNumChildShapes() - 1);
    // The compound holds bare pointers to the forms, so it is emptied before the parts that own
    // them.
    Parts.clear();
    PartOwners.clear();
    for (Solid* solid : Solids) {
        // `Parts` and `PartOwners` grow together, and `Join` adds children in the same order,
        // because `SolidOf` finds a collider by the number of the child.
        if (solid->IsTrigger || solid->OnCarrier.IsEmpty()) continue;
        Parts.emplace_back(solid->OnCarrier, !_isKinematic);
        PartOwners.push_back(solid);
    }

    const float mass = std::max(_mass, 0.001f);
    btVector3 inertia(0, 0, 0);
    // `Frame` says where the rigid body's origin lies within our body. A single part is used
    // directly, turn included, so its inertia stays along its own axes. Anything else becomes a
    // compound whose frame is only shifted.
    if (Parts.size() == 1 && !_centerOfMass) {
        Frame = FromSolver(Parts[0].At);
        Rigid.setCollisionShape(Parts[0].Form.get());
        Parts[0].Form->calculateLocalInertia(mass, inertia);
    } else {
        Join(inertia, mass);
        Rigid.setCollisionShape(&Compound);
    }
    // Read before `setMassProps`, which marks a body of zero mass as static. Writing these flags
    // afterwards leaves a kinematic body just kinematic.
    const int flags =
        Rigid.getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
    Rigid.setMassProps(_isKinematic ? 0 : mass, _isKinematic ? btVector3(0, 0, 0) : inertia);
    Rigid.setCollisionFlags(_isKinematic ? flags | btCollisionObject::CF_KINEMATIC_OBJECT : flags);
    if (_isKinematic) {
        Stop();
        Rigid.clearForces();
    }
    // With the gravity forgotten on both sides, `Refresh` sees a difference and sets it again.
    _gravity = Vec3(0);
    Rigid.setGravity({0, 0, 0});
    ++ShapeVersion;
    SetPose(Now);
}

/// Makes one shape of all parts and spreads the mass over them by their volume.
void SolverBody::Join(btVector3& inertia, float mass) {
    // Parts with volumes 1 and 3 at x = 0 and 4 have their common centre at 3, and a mass of 8
    // gives them 2 and 6. From there they lie at -3 and 1, which adds 2 * 9 + 6 * 1 = 24 to the
    // inertia about y and z.
    float volume = 0;
    btVector3 center(0, 0, 0);
    for (const SolverShape& part : Parts) {
        volume += part.Volume;
        center += part.At.getOrigin() * part.Volume;
    }
    Frame = {_centerOfMass ? *_centerOfMass : volume > 0 ? FromSolver(center / volume) : Vec3(0)};
    for (const SolverShape& part : Parts) {
        btTransform at = part.At;
        at.getOrigin() -= ToSolver(Frame.Position);
        Compound.addChildShape(at, part.Form.get());
        if (volume <= 0) continue;
        const float share = mass * part.Volume / volume;
        btVector3 own;
        part.Form->calculateLocalInertia(share, own);
        // The part's own inertia is turned into the axes of the whole, then its distance from the
        // centre is added by the parallel axis theorem. Only the diagonal is kept, as Bullet takes
        // inertia as three numbers.
        const btMatrix3x3 turned = at.getBasis().scaled(own) * at.getBasis().transpose();
        const btVector3& away = at.getOrigin();
        for (int i = 0; i < 3; ++i) inertia[i] += turned[i][i] + share * (away.length2() - away[i] * away[i]);
    }
    if (volume <= 0) inertia = btVector3(1, 1, 1) * (mass / 6);  // as a cube of one metre
}

// With both transforms alike, Bullet derives no velocity from the jump; `Drive` sets the second
// one back when it wants one. The inertia in world axes depends on the turn, so it has to follow.
void SolverBody::SetPose(const Pose& pose) {
    Now = pose;
    const btTransform place = ToSolver(pose * Frame);
    Rigid.setWorldTransform(place);
    Rigid.setInterpolationWorldTransform(place);
    Rigid.updateInertiaTensor();
}

Pose SolverBody::PoseFromSolver() const { return FromSolver(Rigid.getWorldTransform()) * Inverse(Frame); }

// Bullet meets an obstacle through the pairs that name its proxy, so the proxy is filled in by
// hand. Being asleep, the obstacle does not count as active, and Bullet skips its pair with a
// sleeping body. Group and mask match those of the bodies, or the cache would refuse the pair.
Obstacle::Obstacle(Solid& solid, int id) : Of(&solid), Shape(solid.Now, false) {
    Object.setCollisionShape(Shape.Form.get());
    Object.setWorldTransform(Shape.At);
    Object.setUserPointer(this);
    Object.forceActivationState(ISLAND_SLEEPING);
    Object.setBroadphaseHandle(&Proxy);
    Proxy.m_clientObject = &Object;
    Proxy.m_collisionFilterGroup = Proxy.m_collisionFilterMask = 1;
    Proxy.m_uniqueId = id;
}

// ---- who is near whom ----

/// Finds pairs of bodies and obstacles through our own index, which knows every collider already.
class Solver::Pairs final : public btBroadphaseInterface {
public:
    // The order matters: judging old pairs wakes those who rested on something that moved, then
    // sleepers near newcomers wake, and only then are pairs sought. Whoever was just woken thus
    // finds its pairs in the same step.
    void Update(Solver& solver) {
        struct Judge final : btOverlapCallback {
            bool processOverlap(btBroadphasePair& pair) override { return IsOver(pair); }
        } judge;
        _cache.processAllOverlappingPairs(&judge, solver.getDispatcher());
        solver.WakeAroundStirred();
        for (const auto& body : solver.Bodies)
            if (body->IsAwake()) FindFor(*body);
    }

private:
    struct Side {
        SolverBody* Body = nullptr;
        physics::Obstacle* Obstacle = nullptr;

        explicit Side(const btBroadphaseProxy* proxy) {
            const auto* object = static_cast<const btCollisionObject*>(proxy->m_clientObject);
            if (object->getUserIndex() == 1)
                Body = static_cast<SolverBody*>(object->getUserPointer());
            else
                Obstacle = static_cast<physics::Obstacle*>(object->getUserPointer());
        }
        bool IsGone() const { return Obstacle && Obstacle->IsGone; }
        // `IsGone` is asked first, because the collider behind `Of` may no longer exist by then.
        // `IsOver` likewise returns before it looks at the colliders of something gone.
        bool HasMoved() const { return Body ? Body->WasPut : IsGone() || Obstacle->Of->IsStirred; }
        bool IsAwake() const { return Body && Body->IsAwake(); }
        std::span<Solid* const> Solids() const {
            return Body ? std::span<Solid* const>(Body->Solids) : std::span(&Obstacle->Of, 1);
        }
    };

    /// Whoever rested on something that went or moved wakes up.
    static bool IsOver(const btBroadphasePair& pair) {
        const Side a(pair.m_pProxy0), b(pair.m_pProxy1);
        if (a.HasMoved() && b.Body) b.Body->WakeUp();
        if (b.HasMoved() && a.Body) a.Body->WakeUp();
        if (a.IsGone() || b.IsGone()) return true;
        // Two sleepers keep their pair and its contacts unchecked, so a stack at rest need not be
        // found again.
        if (!a.IsAwake() && !b.IsAwake()) return false;
        for (const Solid* one : a.Solids())
            for (const Solid* other : b.Solids())
                if (one->Bounds.Grown(Vec3(LetGo)).Overlaps(other->Bounds) && Space::MayMeet(*one, *other))
                    return false;
        return true;
    }

    void FindFor(SolverBody& body) {
        auto consider = [&](Solid* own, Solid* other) {
            auto* carrier = static_cast<SolverBody*>(other->Carrier);
            // Where forces move neither side there is nothing to solve, so a kinematic body pairs
            // only with bodies that can fall.
            if (carrier == &body || (body.IsKinematic() && (!carrier || carrier->IsKinematic()))) return;
            if (!Space::MayMeet(*own, *other)) return;
            _cache.addOverlappingPair(body.Rigid.getBroadphaseHandle(), ProxyOf(*other));
        };
        for (Solid* own : body.Solids) {
            if (own->IsTrigger || !own->In) continue;
            const Box region = own->Bounds.Grown(Vec3(Reach));
            Space::Moving.Overlap(region, [&](Solid* other) { consider(own, other); });
            if (!body.IsKinematic()) Space::Standing.Overlap(region, [&](Solid* other) { consider(own, other); });
        }
    }

    btBroadphaseProxy* ProxyOf(Solid& solid) {
        if (solid.Carrier) return static_cast<SolverBody*>(solid.Carrier)->Rigid.getBroadphaseHandle();
        // Made when the first body comes near, and kept until `ObstacleGone` hands it to
        // `Leaving`. Bodies and obstacles draw their numbers from one counter, because the cache
        // tells pairs apart by them.
        if (!solid.ForBodies) solid.ForBodies = new Obstacle(solid, ++_lastId);
        return &solid.ForBodies->Proxy;
    }

    btBroadphaseProxy* createProxy(const btVector3& min, const btVector3& max, int, void* object, int group, int mask,
                                   btDispatcher*) override {
        auto* proxy = new btBroadphaseProxy(min, max, object, group, mask);
        proxy->m_uniqueId = ++_lastId;
        return proxy;
    }
    void destroyProxy(btBroadphaseProxy* proxy, btDispatcher* dispatcher) override {
        _cache.removeOverlappingPairsContainingProxy(proxy, dispatcher);
        delete proxy;
    }
    void setAabb(btBroadphaseProxy*, const btVector3&, const btVector3&, btDispatcher*) override {}
    void getAabb(btBroadphaseProxy* proxy, btVector3& min, btVector3& max) const override {
        min = proxy->m_aabbMin;
        max = proxy->m_aabbMax;
    }
    void rayTest(const btVector3&, const btVector3&, btBroadphaseRayCallback&, const btVector3&,
                 const btVector3&) override {}
    void aabbTest(const btVector3&, const btVector3&, btBroadphaseAabbCallback&) override {}
    // Nothing is left to do here: `Update` has run before Bullet starts its step.
    void calculateOverlappingPairs(btDispatcher*) override {}
    btOverlappingPairCache* getOverlappingPairCache() override { return &_cache; }
    const btOverlappingPairCache* getOverlappingPairCache() const override { return &_cache; }
    void getBroadphaseAabb(btVector3& min, btVector3& max) const override {
        min = btVector3(-1e6f, -1e6f, -1e6f);
        max = -min;
    }
    void printStats() override {}

    btHashedOverlappingPairCache _cache;
    int _lastId = 0;
};

// ---- the world of bodies ----

Solver::Solver(btCollisionConfiguration* configuration, btDispatcher* dispatcher, Pairs* pairs,
               btConstraintSolver* solver)
    : btDiscreteDynamicsWorld(dispatcher, pairs, solver, configuration), _pairs(*pairs) {}

Solver& Solver::Get() {
    // It lives as long as the program: what is destroyed at the very end may still ask for it.
    static auto* configuration = new btDefaultCollisionConfiguration;
    static auto* solver = new Solver(configuration, new btCollisionDispatcher(configuration), new Pairs,
                                     new btSequentialImpulseConstraintSolver);
    return *solver;
}

/// What came or moved by code finds bodies that sleep in its place.
void Solver::WakeAroundStirred() {
    for (const Solid* solid : Space::Stirred) {
        // A collider on a body counts only if code put that body there. In ordinary motion, Bullet
        // wakes the sleepers that an awake body touches.
        if (!solid->IsOn || !solid->In || solid->IsTrigger || (solid->Carrier && !solid->Carrier->WasPut)) continue;
        Space::Moving.Overlap(solid->Bounds.Grown(Vec3(0.01f)), [&](Solid* other) {
            if (other->Carrier && other->Carrier != solid->Carrier && Space::MayMeet(*solid, *other))
                static_cast<SolverBody*>(other->Carrier)->WakeUp();
        });
    }
}

void Solver::Step(float seconds) {
    _pairs.Update(*this);
    Leaving.clear();  // no pair names them any more
    // With zero substeps Bullet makes one step of exactly this length and carries no remainder
    // over.
    stepSimulation(seconds, 0);
}

// ---- meetings ----

static Solid* SolidOf(const btCollisionObject* object, int part, int index) {
    if (object->getUserIndex() != 1) return static_cast<Obstacle*>(object->getUserPointer())->Of;
    const auto* body = static_cast<const SolverBody*>(object->getUserPointer());
    const auto& owners = body->PartOwners;
    // A single part may be in use without a compound, and then the index is not the number of a
    // child.
    if (owners.size() == 1) return owners[0];
    // A negative part means that no triangle was met, so the index is that of a child in the
    // compound.
    if (part < 0) return index >= 0 && index < int(owners.size()) ? owners[index] : nullptr;
    for (Solid* solid : owners)  // the number is that of a triangle
        if (solid->OnCarrier.HasTriangles()) return solid;
    return nullptr;
}

static uint64_t KeyOf(const Solid& a, const Solid& b) {
    // The order of the two does not matter: sessions 7 and 3 give 3 in the upper half and 7 in the
    // lower either way. Switching a collider on gives it a new session, so one that went and came
    // back counts as a new meeting.
    return uint64_t(std::min(a.Session, b.Session)) << 32 | std::max(a.Session, b.Session);
}

static Vec3 VelocityOf(const btCollisionObject* object) {
    const btRigidBody* body = btRigidBody::upcast(object);
    return body ? FromSolver(body->getLinearVelocity()) : Vec3(0);
}

// Runs after contacts are found and before they are solved. Friction and bounciness can still be
// set then, and the velocities are those of the impact, not what is left after it.
void Solver::GatherMeetings() {
    std::swap(_meetings, _meetingsBefore);
    _meetings.clear();
    btDispatcher& dispatcher = *getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        btPersistentManifold* points = dispatcher.getManifoldByIndexInternal(i);
        if (!points->getNumContacts()) continue;
        const btManifoldPoint& point = points->getContactPoint(0);
        Solid* first = SolidOf(points->getBody0(), point.m_partId0, point.m_index0);
        Solid* second = SolidOf(points->getBody1(), point.m_partId1, point.m_index1);
        if (!first || !second || !Space::MayMeet(*first, *second)) {
            points->clearManifold();  // another part of the same two bodies met it
            continue;
        }
        const SurfaceMaterial &a = first->Owner->Material(), &b = second->Owner->Material();
        for (int k = 0; k < points->getNumContacts(); ++k) {
            // The mean of both, so 0.2 and 0.6 give 0.4; Bullet by itself would multiply them.
            points->getContactPoint(k).m_combinedFriction = (a.Friction + b.Friction) * 0.5f;
            points->getContactPoint(k).m_combinedRestitution = (a.Bounciness + b.Bounciness) * 0.5f;
        }
        const Vec3 velocity = VelocityOf(points->getBody0()) - VelocityOf(points->getBody1());
        _meetings.push_back({KeyOf(*first, *second), first, second, points, velocity, false});
    }
    std::ranges::sort(_meetings, {}, &Meeting::Key);
    auto before = _meetingsBefore.begin();
    for (Meeting& meeting : _meetings) {
        while (before != _meetingsBefore.end() && before->Key < meeting.Key) ++before;
        meeting.HasBegun = before != _meetingsBefore.end() && before->Key == meeting.Key && before->HasBegun;
    }
}

/// Two shapes near each other are looked at early. They touch when one pushes the other, or when no gap is left.
static bool DoTouch(const btPersistentManifold& points) {
    for (int i = 0; i < points.getNumContacts(); ++i) {
        const btManifoldPoint& point = points.getContactPoint(i);
        // A body can be pushed back before the gap closes, so the impulse counts as well. It is
        // known only after solving.
        if (point.getAppliedImpulse() > 0 || point.getDistance() <= 0) return true;
    }
    return false;
}

void Solver::NoteMeetings() {
    for (Meeting& meeting : _meetings) {
        if (meeting.HasBegun || !DoTouch(*meeting.Points)) continue;
        meeting.HasBegun = true;
        ContactPoint points[Calls::MaxPoints];
        const size_t count = std::min<size_t>(meeting.Points->getNumContacts(), Calls::MaxPoints);
        for (size_t i = 0; i < count; ++i) {
            const btManifoldPoint& point = meeting.Points->getContactPoint(int(i));
            points[i] = {FromSolver(point.getPositionWorldOnB()), FromSolver(point.m_normalWorldOnB)};
        }
        Calls::NoteContact(*meeting.First, *meeting.Second, meeting.Velocity, std::span(points).first(count));
    }
    // What the old list has and the new one lacks is over, and is told without points or velocity.
    // A meeting lasts as long as Bullet keeps a contact point, even across a small gap.
    auto now = _meetings.begin();
    for (const Meeting& before : _meetingsBefore) {
        while (now != _meetings.end() && now->Key < before.Key) ++now;
        const bool lasts = now != _meetings.end() && now->Key == before.Key;
        // An end is told only where a beginning was. If a collider has got another session since,
        // the key no longer fits and nothing is told here.
        if (lasts || !before.HasBegun || before.Key != KeyOf(*before.First, *before.Second)) continue;
        Calls::NoteContact(*before.First, *before.Second, Vec3(0), {});
    }
}

void Solver::solveConstraints(btContactSolverInfo& info) {
    GatherMeetings();
    btDiscreteDynamicsWorld::solveConstraints(info);
}

// ---- fast bodies ----

/// How much of its way in this step leads up to a wall and a hair into it, so that they meet in the next step. What it
/// only grazes is left to the contacts. Everybody is stopped who could else fall through a floor.
static float FreeShare(const SolverBody& body, Vec3 way) {
    // In metres per step: with `IsFast` a body is checked from 5 cm on, others from 40 cm. A body
    // without motion also returns early, before the division by its length.
    constexpr float Tolerated = 0.05f, TooFar = 0.4f, Hair = 0.01f;
    const float length = glm::length(way);
    if (length < (body.Owner.IsFast ? Tolerated : TooFar)) return 1;
    const Vec3 direction = way / length;
    float free = length;
    for (const Solid* own : body.Solids) {
        if (own->IsTrigger || !own->In || own->Now.HasTriangles()) continue;
        auto meet = [&](const Solid* other) {
            const auto* carrier = static_cast<const SolverBody*>(other->Carrier);
            if (carrier && carrier->IsAwake() && !carrier->IsKinematic()) return;  // it may fly the same way
            Impact impact;
            if (!Space::MayMeet(*own, *other) || !Cast(own->Now.Core, direction, free, other->Now, impact)) return;
            // How deep it would get, measured square to the surface. Going 1 m straight at a wall
            // 0.3 m away makes 0.7, so `free` becomes 0.3 and the share 0.31. Gliding along it
            // with a dot product of -0.05 makes 0.035, which is let pass.
            const float depth = -glm::dot(direction, impact.Normal) * (length - impact.Distance);
            if (depth > Tolerated) free = impact.Distance;
        };
        Space::Cast(own->Bounds.Center(), direction, own->Bounds.HalfSize(), free, false, meet);
    }
    return free < length ? (free + Hair) / length : 1;
}

// Bullet moves a body by velocity times seconds, so a smaller velocity shortens the way. The true
// one is put back afterwards, because the next step needs the full speed for the bounce and for
// the velocity it reports. The list is static to keep its memory between steps.
void Solver::integrateTransforms(btScalar seconds) {
    static std::vector<std::pair<btRigidBody*, btVector3>> held;
    held.clear();
    for (const auto& body : Bodies) {
        if (body->IsKinematic() || !body->IsAwake()) continue;
        const btVector3 velocity = body->Rigid.getLinearVelocity();
        const float share = FreeShare(*body, FromSolver(velocity) * seconds);
        if (share >= 1) continue;
        held.push_back({&body->Rigid, velocity});
        body->Rigid.setLinearVelocity(velocity * share);
    }
    btDiscreteDynamicsWorld::integrateTransforms(seconds);
    for (const auto& [rigid, velocity] : held) rigid->setLinearVelocity(velocity);
}

}  // namespace engine::physics
