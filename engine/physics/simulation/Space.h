#pragma once
// All colliders by place, kept up to date with the scene. Internal to physics.
#include "engine/physics/simulation/Solid.h"
#include "engine/scene/SceneObject.h"

namespace engine::physics {

class Space {
public:
    /// Catches up with all that code moved, switched or changed. Every question begins with it; costs nothing when
    /// nothing happened.
    static void Refresh();

    static Solid* SolidOf(const Collider& collider) { return collider._solid; }  ///< None while it is switched off.
    static void Enter(Collider& collider);
    static void Leave(Collider& collider);
    static void Forget(Collider& collider);  ///< It is destroyed.
    /// `what`: any of `MoveWatch::Change`.
    static void Changed(Solid& solid, uint8_t what);
    static void Changed(Collider& collider, uint8_t what);
    static void Enter(Body& body);
    static void Leave(Body& body);
    /// After the simulation moved its body.
    static void Follow(Solid& solid);
    /// What the simulation writes into the scene is no news.
    static void SkipOwnNews();

    static bool MayMeet(const Solid& a, const Solid& b);  ///< By layers and ignored pairs.
    static void SetLayersCollide(int a, int b, bool collide);
    static bool LayersCollide(int a, int b) { return !(_apart[a] >> b & 1); }
    static void IgnorePair(Collider& a, Collider& b, bool ignore);

    // What stands by itself; what has a body or walks; the triggers among both apart from the rest.
    static inline Tree<Solid*> Standing, Moving, StandingTriggers, MovingTriggers;
    static inline std::vector<Solid*> Stirred;  ///< Since the last step.

    template <class Visit>
    static void Overlap(const Box& region, bool triggersToo, Visit&& visit) {
        Standing.Overlap(region, visit);
        Moving.Overlap(region, visit);
        if (!triggersToo) return;
        StandingTriggers.Overlap(region, visit);
        MovingTriggers.Overlap(region, visit);
    }
    template <class Visit>
    static void Cast(Vec3 from, Vec3 direction, Vec3 grown, const float& length, bool triggersToo, Visit&& visit) {
        Standing.Cast(from, direction, grown, length, visit);
        Moving.Cast(from, direction, grown, length, visit);
        if (!triggersToo) return;
        StandingTriggers.Cast(from, direction, grown, length, visit);
        MovingTriggers.Cast(from, direction, grown, length, visit);
    }

private:
    static void TakeNews(bool isOwn);
    static void Settle(Solid& solid);
    static void Place(Solid& solid);
    static void TakeOut(Solid& solid);
    static void Join(Solid& solid, Body* carrier);

    static inline uint32_t _apart[32]{};  // by layer: those that it passes through
};

}  // namespace engine::physics
