#pragma once
#include "engine/core/Fresh.h"
#include "engine/physics/Collider.h"
#include "game/foundation/assets/Holders.h"
#include "game/hero/laser/LaserType.h"

#include <array>

namespace game {

class AnimatedBillboard;
class SingleBuilding;
class VyrnLaserTarget;

/// The collider of a billboard that takes holes, through which one can fly. Billboards have no objects of their own:
/// holes belong to a place, and this stands for whichever board is bound to it. Each takes two, all together three.
class BillboardDestruction : public Component {
public:
    static constexpr size_t MaxHoles = 3, MaxBillboards = 3, HolesPerBillboard = 2;

    Ref<BoxCollider> sourceCollider;  ///< By default the one beside it.
    PrefabSelector holeVFX;
    Vec2 holeSize{2, 2};  ///< Width and height.
    bool holeSizeIsWorldSpace = true;
    float crackRadius = 1;          ///< Metres around a hole.
    float crackRotationOffset = 0;  ///< Radians.

    /// `checkBehind`: a building right behind it is pierced as well.
    void CreateHole(Vec3 worldHitPosition, Vec3 worldNormal, bool checkBehind);
    void TakeLaserDamage(Vec3 position, Vec3 normal, LaserType type);
    void BindStaticInstance(Vec3 instancePosition);  ///< It stands for the board there.

    // Whoever has the materials on which the cracks are seen.
    static void RegisterManager(const Ref<AnimatedBillboard>& manager);
    static void UnregisterManager(const Ref<AnimatedBillboard>& manager);
    static void ResetStaticState();  ///< To be called before a city is made.
    static void MendAll();           ///< All screens are whole again.

private:
    struct HoleData {
        Vec3 WorldPosition;
        float YRotation;   // radians
        int64_t Sequence;  // grows with each hole
    };
    /// A board by its place in centimetres.
    struct Board {
        Int3 Key;
        std::vector<HoleData> Holes;
    };
    /// What a hole takes from the board, along the two axes of its plane.
    struct LocalHole {
        Vec2 Min, Max;
    };

    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;

    static Board* FindBoard(Int3 key);
    static Board& GetOrCreateHoleList(Int3 key);
    static void TrimHoles();
    static void RefreshAllBillboards();
    static void PublishCracks(float radius);

    void RefreshBinding();
    void ClearHoleColliders();
    void BuildHoleColliders(const std::vector<HoleData>& holes);
    Vec3 HoleIntoBuildingBehind(Vec3 hit, Vec3 normal) const;
    int ThinAxis() const;

    Fresh<std::vector<Ref<BoxCollider>>> holeColliders;
    Fresh<Int3> boundKey{Int3(0)};
    Fresh<bool> isBound{false};
    Ref<VyrnLaserTarget> laserTarget;

    static inline std::vector<Board> boards;  // in the order in which they were first hit
    static inline std::vector<Ref<BillboardDestruction>> enabledBillboards;
    static inline Ref<AnimatedBillboard> crackManager;
    static inline std::array<Vec4, MaxHoles> crackParams{};  // places and turns, the newest first
    static inline int crackCount = 0;
    static inline int64_t holeSequence = 0;
    static inline float lastCrackRadius = 1;
};

}  // namespace game
