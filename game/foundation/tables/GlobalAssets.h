#pragma once
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"

#include <array>

namespace game {

/// Content that many classes use and that none of them owns.
struct GlobalAssets {
    // ---- effects ----
    static const PrefabSelector FreezeBreak;  ///< A frozen limb breaks.
    static const PrefabSelector MuzzleFlash;
    static const PrefabSelector BulletTracer;
    static const PrefabSelector Missile;
    static const PrefabSelector WindBlast;
    static const PrefabSelector PhotoClickVFX;
    static const PrefabSelector NulliteExplosion;
    static const std::array<PrefabSelector, 3> GroundCrack;  ///< Of streets, of terrain, of the beach.

    // ---- markers over people ----
    static const PrefabSelector SWAT_AlertMarker;  ///< He calls the police.
    static const PrefabSelector GenericEnemyMarker;

    static const PrefabSelector NulliteStone;
    static const MaterialSelectorArray MinimapMaterials;  ///< All of them show the heat zone.

    // ---- layers ----
    static const LayerSelector GroundMask;
    static const LayerSelector EnemyShootMask;
    static const LayerSelector MinimapWaypointMask;

    struct CameraShakes {
        static const ShakeSelector BuildingHole;          ///< Into a wall,
        static const ShakeSelector BuildingRoomHole;      ///< and into the room behind it.
        static constexpr float BuildingHoleRadius = 200;  ///< Metres within which both are felt.
        static const ShakeSelector GroundSmash_Impact;
        static const ShakeSelector PunchHit;
        static const ShakeSelector ChargePunch;
    };
};

}  // namespace game
