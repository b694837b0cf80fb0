#pragma once
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Mesh;
struct MeshData;
class Renderer;
}  // namespace engine

namespace game {

class Sentence;
class VyrnController;

/// The edge of the play area, a polygon on the ground: the hero cannot leave it, and the wall ripples where he tries.
/// Without a renderer it holds him too, but shows and says nothing.
class Vyrn_Boundary : public DispatchedBehaviour {
public:
    /// What a step would do.
    struct Hit {
        bool Side = false;    ///< It leaves the polygon.
        bool Height = false;  ///< It leaves the allowed heights.
        Vec3 Inward{0};       ///< The level way back; zero unless `Side`.
    };

    // ---- set in content; corners and heights are in its object's own space ----

    Ref<game::VyrnController> vyrnController;  ///< Whom it holds.
    bool findVyrnAutomatically = true;         ///< If that is none: the hero of the scene.
    std::vector<Vec3> Points{{-25, 0, -25}, {-25, 0, 25}, {25, 0, 25}, {25, 0, -25}};  ///< Corners; y is not used.
    bool lockHeight = false;
    float minimumHeight = 0, maximumHeight = 100;  ///< In any order.
    bool lockPosition = true;                      ///< It is in force.
    bool blockMotion = false;                      ///< It also refuses steps; else it only pulls him back.
    AudioSelector ContactSFX;
    float Volume = 1;
    std::shared_ptr<Sentence> Message;  ///< Shown when he touches it.
    std::shared_ptr<Material> boundaryMaterial;
    bool inwardFacing = true;            ///< The wall's mesh is seen from inside.
    Ref<Renderer> boundaryRenderer;      ///< By default the one beside it.
    float contactCooldown = 0.35f;       ///< Seconds between two touches.
    float contactRetriggerDistance = 2;  ///< Metres between them while the wall ripples.

    // ---- what its material reads of the renderer ----

    static inline const PropertyId ContactId = "Ripple";           ///< Where, in its own space; seconds since, or −1.
    static inline const PropertyId HeroId = "HeroPosition";        ///< In the world.
    static inline const PropertyId DurationId = "RippleDuration";  ///< Of the material.

    // ---- asking it ----

    /// Whether any of them refuses a step. `hit` tells what all of them say together.
    static bool AnyBlocksMotion(Vec3 from, Vec3 motion, Hit& hit);
    static bool AnyBlocksMotion(Vec3 from, Vec3 motion) {
        Hit hit;
        return AnyBlocksMotion(from, motion, hit);
    }
    bool BlocksMotion(Vec3 from, Vec3 motion, Hit& hit);
    bool BlocksMotion(Vec3 from, Vec3 motion) {
        Hit hit;
        return BlocksMotion(from, motion, hit);
    }
    Vec3 ConstrainPosition(Vec3 worldPosition) const;  ///< The nearest place that is allowed.
    bool IsOutside(Vec3 worldPosition) const;
    bool HasValidPolygon() const { return Points.size() >= 3; }

    /// The wall around the area with floor and ceiling, for its renderer. None without a polygon.
    std::shared_ptr<Mesh> CreateBoundaryMesh() const;

    static void ResetActive() { Active.clear(); }

private:
    /// How far outside a place is, in its own space.
    struct Distance {
        float Side = 0, Height = 0;
        Vec3 Inward{0};
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void LateUpdateMe() override;

    void FindController();
    Distance Measure(Vec3 worldPosition) const;
    float WithinHeights(float y) const;
    bool ContainsXZ(Vec2 point) const;
    Vec2 ClosestPointOnOutline(Vec2 point) const;

    void PullBack();
    void RegisterContact(Vec3 point);
    void TellContact(Vec3 point);
    void UpdatePulse();
    void ApplyPulse();
    float ReadPulseDuration() const;

    static inline std::vector<Ref<Vyrn_Boundary>> Active;
    Vec3 _pulseLocalPoint{0}, _lastContactPoint{0};
    float _pulseTime = -1, _pulseDuration = 1.25f;      // seconds; −1: no ripple runs
    double _nextContactTime = 0, _nextMessageTime = 0;  // game time
};

}  // namespace game
