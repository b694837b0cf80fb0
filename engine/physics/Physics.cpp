/*
 * Answers questions about the scene and passes steps and collision rules on to the simulation.
 * Casts and overlaps first refresh `Space`, let it propose solids near the probe, then filter
 * these by layer and test their exact shapes. What is met becomes a `Hit` or a collider reference,
 * in an order that doesn't depend on how `Space` visits the solids. `Collider::CastRay` and
 * `Penetration` go straight to the shapes and need no `Space`.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/simulation/Simulation.h"
#include "engine/physics/simulation/Space.h"

#include <algorithm>

namespace engine {

using namespace physics;

/// What a question is about.
struct Wanted {
    // The call operator checks layers only; `TriggersToo` is handed to `Space`, which gets it with
    // each search.
    LayerMask Layers;
    bool TriggersToo;
    Wanted(LayerMask layers, Triggers triggers) : Layers(layers), TriggersToo(triggers == Triggers::Included) {}
    // Shifts first, then takes the lowest bit. `DefaultLayers` has bit 2 clear, so a solid on
    // layer 2 gives 0 and is passed over. Layers must lie between 0 and 31.
    bool operator()(const Solid* solid) const { return Layers >> solid->Layer & 1; }
};

static Hit HitOf(const Solid& solid, const Impact& impact) {
    Hit hit;
    hit.Collider = solid.Owner;
    hit.Object = solid.Object;
    // Without a carrier `Body` stays empty and `Owner` falls back to the collider's object.
    if (solid.Carrier) hit.Body = &solid.Carrier->Owner;
    hit.Owner = solid.Carrier ? &solid.Carrier->Object : solid.Object;
    hit.Point = impact.Point;
    hit.Normal = impact.Normal;
    hit.Distance = impact.Distance;
    return hit;
}

// ---- casts ----

/// `meet(solid, length, impact)` tells whether and where one collider is met.
template <class Meet>
static Hit Nearest(Vec3 from, Vec3 way, Vec3 grown, float length, const Wanted& wanted, Meet meet) {
    if (way == Vec3(0)) return {};
    Space::Refresh();
    const Solid* nearest = nullptr;
    Impact impact;
    // `length` is captured by reference: each hit shortens it, so later solids are tested only as
    // far as the nearest one so far.
    Space::Cast(from, way, grown, length, wanted.TriggersToo, [&](const Solid* solid) {
        Impact here;
        if (!wanted(solid) || !meet(solid->Now, length, here)) return;
        // At equal distance the lower `Age` wins. Of two solids met at 5 with ages 3 and 7, the
        // one with 3 is kept whichever comes first.
        if (nearest && here.Distance == length && nearest->Age < solid->Age) return;
        nearest = solid;
        impact = here;
        length = here.Distance;
    });
    return nearest ? HitOf(*nearest, impact) : Hit();
}

template <class Meet>
static void All(std::vector<Hit>& hits, Vec3 from, Vec3 way, Vec3 grown, float length, const Wanted& wanted,
                Meet meet) {
    // Emptied before the check below, so a direction of zero leaves no hits of an earlier question
    // behind.
    hits.clear();
    if (way == Vec3(0)) return;
    Space::Refresh();
    // Keeps its memory from call to call. As it is shared, two of these casts must not run at the
    // same time.
    static std::vector<std::pair<const Solid*, Impact>> met;
    met.clear();
    Space::Cast(from, way, grown, length, wanted.TriggersToo, [&](const Solid* solid) {
        Impact here;
        if (wanted(solid) && meet(solid->Now, length, here)) met.push_back({solid, here});
    });
    // Distance decides, then age: hits at 4, 2 and 2 with ages 1, 9 and 5 come out with ages 5, 9,
    // 1.
    std::ranges::sort(met, {}, [](const auto& one) { return std::pair(one.second.Distance, one.first->Age); });
    for (const auto& [solid, impact] : met) hits.push_back(HitOf(*solid, impact));
}

static auto RayAt(Vec3 from, Vec3 way) {
    return [=](const Shape& shape, float length, Impact& impact) {
        return physics::CastRay(from, way, length, shape, impact);
    };
}
// The lambda holds its own copy of the probe, so callers may pass a temporary one.
static auto ProbeAt(const Convex& probe, Vec3 way) {
    return [=](const Shape& shape, float length, Impact& impact) { return Cast(probe, way, length, shape, impact); };
}

Hit Physics::CastRay(Vec3 from, Vec3 direction, float length, LayerMask layers, Triggers triggers) {
    const Vec3 way = Normalised(direction);
    return Nearest(from, way, Vec3(0), length, {layers, triggers}, RayAt(from, way));
}

Hit Physics::CastSphere(Vec3 center, float radius, Vec3 direction, float length, LayerMask layers, Triggers triggers) {
    const Vec3 way = Normalised(direction);
    // `Space` follows only the centre, so it also gets the radius to find solids that just the rim
    // would meet.
    return Nearest(center, way, Vec3(radius), length, {layers, triggers}, ProbeAt(Convex::Sphere(center, radius), way));
}

Hit Physics::CastBox(Vec3 center, Vec3 halfSize, Quat rotation, Vec3 direction, float length, LayerMask layers,
                     Triggers triggers) {
    const Vec3 way = Normalised(direction);
    const Convex box = Convex::Box(center, halfSize, rotation);
    // Takes the extents of the turned box, not `halfSize`: a cube of half size 1 turned by 45
    // degrees about `Up` reaches about 1.41 sideways.
    return Nearest(center, way, box.HalfExtents(), length, {layers, triggers}, ProbeAt(box, way));
}

void Physics::CastRay(std::vector<Hit>& hits, Vec3 from, Vec3 direction, float length, LayerMask layers,
                      Triggers triggers) {
    const Vec3 way = Normalised(direction);
    All(hits, from, way, Vec3(0), length, {layers, triggers}, RayAt(from, way));
}

void Physics::CastSphere(std::vector<Hit>& hits, Vec3 center, float radius, Vec3 direction, float length,
                         LayerMask layers, Triggers triggers) {
    const Vec3 way = Normalised(direction);
    All(hits, center, way, Vec3(radius), length, {layers, triggers}, ProbeAt(Convex::Sphere(center, radius), way));
}

// Asks this collider alone, whatever its layer and whether or not it is a trigger.
Hit Collider::CastRay(Vec3 from, Vec3 direction, float length) const {
    const Vec3 way = Normalised(direction);
    const Shape shape = CurrentShape();
    Impact impact;
    Vec2 uv(0);
    if (way == Vec3(0)) return {};
    if (shape.HasTriangles()) {
        MeshRayHit met;
        // The mesh is asked in its own space. Turning keeps lengths, so the distance holds in the
        // world as it is and only the normal has to be turned back.
        if (!shape.Mesh->CastRay(shape.At.ToLocal(from), Inverse(shape.At.Rotation) * way, length, true, met))
            return {};
        impact = {met.Distance, from + way * met.Distance, shape.At.Rotation * met.Normal};
        uv = met.Uv;
    } else if (!physics::CastRay(from, way, length, shape, impact)) {
        return {};
    }
    const Ref<RigidBody> body = Body();
    return {.Collider = const_cast<Collider*>(this),
            .Object = Object(),
            .Body = body,
            .Owner = body ? body->Object() : Object(),
            .Point = impact.Point,
            .Normal = impact.Normal,
            .Distance = impact.Distance,
            .Uv = uv};
}

// ---- overlaps ----

static void Collect(std::vector<Ref<Collider>>& found, const Convex& probe, const Wanted& wanted) {
    found.clear();
    Space::Refresh();
    static std::vector<const Solid*> touched;
    touched.clear();
    // The box around the probe is only a rough sieve; `Overlap` on the shapes decides. A ball near
    // a box's corner can pass the first and fail the second.
    Space::Overlap(Box::Around(probe.Center, probe.HalfExtents()), wanted.TriggersToo, [&](const Solid* solid) {
        if (wanted(solid) && Overlap(probe, solid->Now)) touched.push_back(solid);
    });
    std::ranges::sort(touched, {}, &Solid::Age);
    for (const Solid* solid : touched) found.push_back(solid->Owner);
}

void Physics::OverlapSphere(std::vector<Ref<Collider>>& found, Vec3 center, float radius, LayerMask layers,
                            Triggers triggers) {
    Collect(found, Convex::Sphere(center, radius), {layers, triggers});
}

void Physics::OverlapBox(std::vector<Ref<Collider>>& found, Vec3 center, Vec3 halfSize, Quat rotation, LayerMask layers,
                         Triggers triggers) {
    Collect(found, Convex::Box(center, halfSize, rotation), {layers, triggers});
}

void Physics::OverlapCapsule(std::vector<Ref<Collider>>& found, Vec3 from, Vec3 to, float radius, LayerMask layers,
                             Triggers triggers) {
    Collect(found, Convex::Capsule(from, to, radius), {layers, triggers});
}

bool Physics::IsFree(Vec3 center, float radius, LayerMask layers, Triggers triggers) {
    Space::Refresh();
    const Wanted wanted(layers, triggers);
    const Convex sphere = Convex::Sphere(center, radius);
    bool isFree = true;
    Space::Overlap(Box::Around(center, Vec3(radius)), wanted.TriggersToo, [&](const Solid* solid) {
        // `isFree` comes first so that after one overlap the remaining solids cost no exact test.
        if (isFree && wanted(solid) && Overlap(sphere, solid->Now)) isFree = false;
    });
    return isFree;
}

std::optional<Vec3> Physics::Penetration(const Collider& a, const Pose& aAt, const Collider& b, const Pose& bAt) {
    // The poses are the caller's, but the scales are those the objects have now. A way of zero
    // stands for being apart, so a mere touch without depth also gives none.
    const Vec3 way = WayOut(a.ShapeAt(aAt, a.Object()->WorldScale()), b.ShapeAt(bAt, b.Object()->WorldScale()));
    return way == Vec3(0) ? std::nullopt : std::optional(way);
}

std::optional<Vec3> Physics::Penetration(const Collider& a, const Collider& b) {
    const Vec3 way = WayOut(a.CurrentShape(), b.CurrentShape());
    return way == Vec3(0) ? std::nullopt : std::optional(way);
}

// ---- who stops whom ----

void Physics::SetLayersCollide(int a, int b, bool collide) { Space::SetLayersCollide(a, b, collide); }
bool Physics::LayersCollide(int a, int b) { return Space::LayersCollide(a, b); }
void Physics::IgnorePair(const Ref<Collider>& a, const Ref<Collider>& b, bool ignore) {
    // Empty references and a collider paired with itself are passed over without a word.
    if (a && b && !(a == b)) Space::IgnorePair(*a, *b, ignore);
}

// ---- steps ----

void Physics::BeginSteps() { Simulation::BeginSteps(); }
void Physics::Step() { Simulation::Step(); }
void Physics::EndSteps(float shareOfNext) { Simulation::EndSteps(shareOfNext); }

}  // namespace engine
