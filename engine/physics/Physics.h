#pragma once
// Asks what stands where and what lies in the way, and lets things fall. Every change counts at once: what was moved,
// switched or resized before a question is found as it is now.
//
// A cast misses what already holds or overlaps its start, so a car's own body never blocks the view from inside it.
// Faces of a `MeshCollider` are met from their front only.
#include "engine/core/Ref.h"
#include "engine/physics/Hit.h"

#include <limits>
#include <optional>
#include <vector>

namespace engine {

/// One bit per layer of `SceneObject::Layer`.
using LayerMask = uint32_t;
inline constexpr LayerMask EveryLayer = ~0u;
/// Layer 2 is for what questions miss unless they name it.
inline constexpr LayerMask DefaultLayers = ~(1u << 2);

enum class Triggers : bool { Ignored, Included };

class Physics {
public:
    static constexpr float Endless = std::numeric_limits<float>::infinity();

    // The nearest thing on the way. Directions may have any length but zero.
    static Hit CastRay(Vec3 from, Vec3 direction, float length = Endless, LayerMask layers = DefaultLayers,
                       Triggers triggers = Triggers::Included);
    static Hit CastSphere(Vec3 center, float radius, Vec3 direction, float length, LayerMask layers = DefaultLayers,
                          Triggers triggers = Triggers::Included);
    static Hit CastBox(Vec3 center, Vec3 halfSize, Quat rotation, Vec3 direction, float length,
                       LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);

    // Everything on the way, one entry per collider, from near to far. `hits` is emptied first and can be used again.
    static void CastRay(std::vector<Hit>& hits, Vec3 from, Vec3 direction, float length,
                        LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);
    static void CastSphere(std::vector<Hit>& hits, Vec3 center, float radius, Vec3 direction, float length,
                           LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);

    // Everything that a shape touches, one entry per collider, older ones first. `found` is emptied first.
    static void OverlapSphere(std::vector<Ref<Collider>>& found, Vec3 center, float radius,
                              LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);
    static void OverlapBox(std::vector<Ref<Collider>>& found, Vec3 center, Vec3 halfSize, Quat rotation,
                           LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);
    /// From the centre of one round end to that of the other.
    static void OverlapCapsule(std::vector<Ref<Collider>>& found, Vec3 from, Vec3 to, float radius,
                               LayerMask layers = DefaultLayers, Triggers triggers = Triggers::Included);
    static bool IsFree(Vec3 center, float radius, LayerMask layers = DefaultLayers,
                       Triggers triggers = Triggers::Included);

    /// The shortest way that frees `a` from `b`, each taken as if its object stood at the given pose. None when they
    /// are apart. Both may be switched off.
    static std::optional<Vec3> Penetration(const Collider& a, const Pose& aAt, const Collider& b, const Pose& bAt);
    static std::optional<Vec3> Penetration(const Collider& a, const Collider& b);

    // Who stops whom. Questions don't care.
    static void SetLayersCollide(int a, int b, bool collide);
    static bool LayersCollide(int a, int b);
    /// Until it is taken back or one of them is destroyed.
    static void IgnorePair(const Ref<Collider>& a, const Ref<Collider>& b, bool ignore = true);

    static inline Vec3 Gravity{0, -9.81f, 0};

private:
    friend class FrameLoop;
    static void BeginSteps();                 ///< Objects stand where the simulation has them.
    static void Step();                       ///< One step of `Time::Step`, then the calls that it causes.
    static void EndSteps(float shareOfNext);  ///< Interpolated bodies are shown between two steps.
};

}  // namespace engine
