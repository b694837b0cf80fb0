#pragma once
// How components learn that things met. Derive from the listener and override what you need; whoever doesn't costs
// nothing. All calls come after the physics step in which it happened, so they may destroy, switch and move anything.
// A component is told as long as its object is active, also while it is disabled itself.
#include "engine/core/Maths.h"
#include "engine/core/Ref.h"

#include <span>

namespace engine {

class Collider;

/// Reaches the objects of both colliders and those of their bodies. One of the two colliders is a trigger, and one of
/// them has a body or is a `CharacterCapsule`. What is switched off, destroyed or ignored while inside leaves without a
/// call, and enters anew.
class TriggerListener {
public:
    virtual void OnTriggerEntered(const Ref<Collider>& other) {}
    virtual void OnTriggerStayed(const Ref<Collider>& other) {}  ///< In each physics step, from the first one on.
    virtual void OnTriggerLeft(const Ref<Collider>& other) {}

protected:
    ~TriggerListener() = default;
};

struct ContactPoint {
    Vec3 Position{0};
    Vec3 Normal{0};  ///< Out of the other collider.
};

struct Contact {
    Ref<Collider> Own, Other;
    std::span<const ContactPoint> Points;  ///< Until the call returns; none when a contact ends.
    Vec3 Velocity{0};                      ///< Of this one seen from the other, before they stopped each other.
};

/// Reaches the object of each body, for what has no body that of the collider. One of the two is a dynamic body.
class ContactListener {
public:
    virtual void OnContactBegan(const Contact& contact) {}
    virtual void OnContactEnded(const Contact& contact) {}

protected:
    ~ContactListener() = default;
};

struct CapsuleTouch {
    Ref<Collider> Other;
    Vec3 Point{0};
    Vec3 Normal{0};     ///< Out of the other collider.
    Vec3 Direction{0};  ///< In which the capsule was going.
};

/// For components beside a `CharacterCapsule`: each thing that stopped or turned a move, once, before `Move` returns.
class CapsuleListener {
public:
    virtual void OnCapsuleTouched(const CapsuleTouch& touch) = 0;

protected:
    ~CapsuleListener() = default;
};

}  // namespace engine
