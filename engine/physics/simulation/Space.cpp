/*
 * Gives each collider that is switched on a record and files it by place in one of four trees,
 * unless its shape is empty. News gathers as bits on the record, which waits in a queue until
 * `Refresh` brings its layer, scale, carrier, shape and tree up to date. After the simulation
 * moved a body, `Follow` takes the short way from the shape kept on the carrier, and `SkipOwnNews`
 * passes over what was written into the scene for it. All this state is static and shared.
 */
#include "engine/physics/simulation/Space.h"

#include "engine/physics/simulation/Simulation.h"

#include <deque>
#include <set>

namespace engine::physics {
namespace {

constexpr uint8_t Everything = MoveWatch::Moved | MoveWatch::Scaled | MoveWatch::Reparented | MoveWatch::Relayered;

// Records are used again, and trees, queue and bodies hold plain pointers to them; a deque that
// grows at its end leaves those valid.
struct Pool {
    std::deque<Solid> Solids;
    std::vector<Solid*> Free;
    uint32_t LastSession = 0;
    uint64_t LastAge = 0;
};
Pool pool;
std::vector<Solid*> queue;                             // to be looked at before the next question
std::set<std::pair<uint64_t, uint64_t>> ignoredPairs;  // instance ids, the smaller one first

MoveWatch& Watch() {
    static MoveWatch watch;
    return watch;
}

/// Of a collider's object in the space of the body above it; the same bits as long as nothing between them changes.
Pose PoseBelow(const SceneObject& top, const SceneObject& object) {
    Pose pose;
    const SceneObject* o = &object;
    // `top` must be the object itself or stand above it, as the walk ends only there. Without
    // rotations, a child at (1, 0, 0) below a parent at (0, 3, 0) with scale 2 comes to (2, 3, 0).
    for (; o != &top; o = o->Parent())
        pose = {o->LocalPosition() + o->LocalRotation() * (o->LocalScale() * pose.Position),
                o->LocalRotation() * pose.Rotation};
    // The walk stops short of the top's own scale, so distances take it here.
    if (&object != &top) pose.Position *= top.WorldScale();
    return pose;
}

std::pair<uint64_t, uint64_t> PairOf(const Collider& a, const Collider& b) {
    return std::minmax(a.InstanceId(), b.InstanceId());
}

}  // namespace

// ---- coming and going ----

void Space::Enter(Collider& collider) {
    if (pool.Free.empty()) pool.Free.push_back(&pool.Solids.emplace_back());
    Solid& solid = *pool.Free.back();
    pool.Free.pop_back();
    // The lists may still name it, and its way needs no new memory.
    solid = {.IsQueued = solid.IsQueued, .IsStirred = solid.IsStirred, .Way = std::move(solid.Way)};
    solid.Way.clear();

    // The age outlasts switching off and on; the session is new each time, so a reused record is
    // not mistaken for what it held before.
    if (!collider._age) collider._age = ++pool.LastAge;
    collider._solid = &solid;
    solid.Owner = &collider;
    solid.Object = collider.Object();
    solid.Age = collider._age;
    solid.Session = ++pool.LastSession;
    solid.IsCharacter = collider.IsCharacter();
    solid.IsOn = true;
    for (const auto& [a, b] : ignoredPairs)
        solid.HasIgnored |= a == collider.InstanceId() || b == collider.InstanceId();
    Watch().Add(*solid.Object);
    Changed(solid, Everything);
}

// Queue and `Stirred` may still name the record afterwards. `IsOn` makes `Refresh` pass over it,
// and the next `Enter` keeps both list flags, so it is not listed twice.
void Space::Leave(Collider& collider) {
    Solid* const found = collider._solid;
    if (!found) return;
    Solid& solid = *found;
    TakeOut(solid);
    Join(solid, nullptr);
    solid.IsOn = false;
    pool.Free.push_back(&solid);
    collider._solid = nullptr;
}

void Space::Forget(Collider& collider) {
    std::erase_if(ignoredPairs,
                  [id = collider.InstanceId()](const auto& pair) { return pair.first == id || pair.second == id; });
}

void Space::Changed(Solid& solid, uint8_t what) {
    solid.News |= what;
    if (solid.IsQueued) return;
    solid.IsQueued = true;
    queue.push_back(&solid);
}

static void LookForBodyAgain(SceneObject& top) {
    top.ForEach<Collider>([](const Ref<Collider>& collider) { Space::Changed(*collider, MoveWatch::Reparented); });
    for (SceneObject* child : top.Children()) LookForBodyAgain(*child);
}
void Space::Changed(Collider& collider, uint8_t what) {
    if (Solid* solid = collider._solid) Changed(*solid, what);
}

void Space::Enter(Body& body) {
    Watch().Add(body.Object);
    LookForBodyAgain(body.Object);
}
// `Join` takes each collider out of `body.Solids`, which ends the loop. `Everything` includes
// `Reparented`, so `Settle` looks for another body above.
void Space::Leave(Body& body) {
    while (!body.Solids.empty()) {
        Solid& solid = *body.Solids.back();
        Join(solid, nullptr);
        Changed(solid, Everything);
    }
}

void Space::Join(Solid& solid, Body* carrier) {
    if (solid.Carrier == carrier) return;
    if (solid.Carrier) {
        std::erase(solid.Carrier->Solids, &solid);
        solid.Carrier->NeedsShape = true;
    }
    solid.Carrier = carrier;
    if (!carrier) return;
    carrier->Solids.push_back(&solid);
    carrier->NeedsShape = true;
}

// ---- keeping up with the scene ----

void Space::Refresh() {
    TakeNews(false);
    for (size_t i = 0; i < queue.size(); ++i) {
        // Cleared before settling, so that a change made meanwhile queues the record again.
        queue[i]->IsQueued = false;
        if (queue[i]->IsOn) Settle(*queue[i]);
    }
    queue.clear();
}

void Space::SkipOwnNews() { TakeNews(true); }

void Space::TakeNews(bool isOwn) {
    const std::span news = Watch().Take();
    for (const auto& [object, what] : news)
        object->ForEach<RigidBody>([&](const Ref<RigidBody>& owner) {
            Body* body = Simulation::BodyOf(*owner);
            if (!body) return;
            if (what & MoveWatch::Reparented) Simulation::ForgetOrder();
            if (what & MoveWatch::Scaled) body->NeedsShape = true;
            if (!isOwn) Simulation::FollowObject(*body);
        });
    for (const auto& [object, what] : news)
        object->ForEach<Collider>([&](const Ref<Collider>& collider) {
            Solid* solid = collider->_solid;
            // Of its own news the simulation skips carried colliders, which `Follow` places; one
            // without a carrier must still be queued.
            if (solid && !(isOwn && solid->Carrier)) Changed(*solid, what);
        });
}

void Space::Settle(Solid& solid) {
    const uint8_t news = std::exchange(solid.News, 0);
    const bool isReshaped = news & (MoveWatch::Scaled | MoveWatch::Reparented);
    if (news & MoveWatch::Relayered) solid.Layer = uint8_t(solid.Object->Layer());
    // `IsTrigger` is read only here, so a change of it has to be announced as `Scaled` or
    // `Reparented`.
    if (isReshaped) {
        solid.Scale = solid.Object->WorldScale();
        solid.IsTrigger = solid.Owner->IsTrigger();
        if (solid.ForBodies) Simulation::ObstacleGone(solid);
    }
    if (news & MoveWatch::Reparented && !solid.IsCharacter) {
        const Ref<RigidBody> body = solid.Owner->Body();
        Join(solid, body ? Simulation::BodyOf(*body) : nullptr);
    }
    if (solid.Carrier) {
        const Pose pose = PoseBelow(solid.Carrier->Object, *solid.Object);
        // Compared exactly, which works because `PoseBelow` repeats the same bits: a body that
        // moves as a whole does not have its shape made anew.
        if (isReshaped || pose != solid.InCarrier) {
            solid.InCarrier = pose;
            solid.OnCarrier = solid.Owner->ShapeAt(pose, solid.Scale);
            solid.Carrier->NeedsShape = true;
        }
        solid.Now = solid.OnCarrier.Placed(solid.Carrier->Now);
    } else {
        solid.Now = solid.Owner->ShapeAt(solid.Object->Pose(), solid.Scale);
    }
    Place(solid);
}

void Space::Follow(Solid& solid) {
    solid.Now = solid.OnCarrier.Placed(solid.Carrier->Now);
    Place(solid);
}

void Space::Place(Solid& solid) {
    Tree<Solid*>* tree = solid.MovesByItself() ? &Moving : &Standing;
    if (solid.IsTrigger) tree = solid.MovesByItself() ? &MovingTriggers : &StandingTriggers;
    if (solid.Now.IsEmpty()) tree = nullptr;
    // `TakeOut` clears `In`, so a record that changes trees is added to the new one below, not
    // moved.
    if (solid.In != tree) TakeOut(solid);
    if (!tree) return;
    const float slack = solid.IsTrigger ? 0.25f : 0;  // their exact shapes are compared anyway
    solid.Bounds = solid.Now.Bounds();
    if (solid.In)
        tree->Move(solid.Leaf, solid.Bounds, slack);
    else
        solid.Leaf = tree->Add(&solid, solid.Bounds);
    solid.In = tree;
    if (solid.ForBodies) Simulation::ObstacleMoved(solid);
    if (solid.IsStirred) return;
    solid.IsStirred = true;
    Stirred.push_back(&solid);
}

void Space::TakeOut(Solid& solid) {
    if (solid.ForBodies) Simulation::ObstacleGone(solid);
    if (solid.In) solid.In->Remove(solid.Leaf);
    solid.In = nullptr;
}

// ---- who stops whom ----

bool Space::MayMeet(const Solid& a, const Solid& b) {
    if (!LayersCollide(a.Layer, b.Layer)) return false;
    // `HasIgnored` spares most pairs the search in the set. Both must have it, since `IgnorePair`
    // marks both sides.
    return !(a.HasIgnored && b.HasIgnored) || !ignoredPairs.contains(PairOf(*a.Owner, *b.Owner));
}

void Space::SetLayersCollide(int a, int b, bool collide) {
    // Written both ways, so that `LayersCollide` needs to read one row only: parting 2 and 5 sets
    // bit 5 of `_apart[2]` and bit 2 of `_apart[5]`. Layers run from 0 to 31.
    for (const auto& [of, other] : {std::pair{a, b}, {b, a}})
        _apart[of] = collide ? _apart[of] & ~(1u << other) : _apart[of] | 1u << other;
}

void Space::IgnorePair(Collider& a, Collider& b, bool ignore) {
    if (ignore)
        ignoredPairs.insert(PairOf(a, b));
    else
        ignoredPairs.erase(PairOf(a, b));
    for (Collider* collider : {&a, &b}) {
        // Set even when the pair may meet again: it is a hint, and the set decides. A collider
        // that is switched off gets it in `Enter`.
        if (Solid* solid = collider->_solid) solid->HasIgnored = true;
        Changed(*collider, MoveWatch::Scaled);  // bodies forget what they knew of it
    }
}

}  // namespace engine::physics
