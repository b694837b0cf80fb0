/*
 * Binds shared effects, markers, materials, layers and camera shakes to their entries in the
 * content tables. These are statics with no fixed order of initialisation towards other source
 * files, so initialisers of statics elsewhere must not rely on them.
 */
#include "game/foundation/tables/GlobalAssets.h"

namespace game {

const PrefabSelector GlobalAssets::FreezeBreak{"effects", "freeze break", 1};
// Shares the entry "flash" with `PhotoClickVFX`; only the number tells them apart, as it does for
// `Missile` and `BulletTracer`.
const PrefabSelector GlobalAssets::MuzzleFlash{"effects", "flash", 0};
const PrefabSelector GlobalAssets::PhotoClickVFX{"effects", "flash", 2};
const PrefabSelector GlobalAssets::Missile{"effects", "projectile", 1};
const PrefabSelector GlobalAssets::BulletTracer{"effects", "projectile", 3};
const PrefabSelector GlobalAssets::WindBlast{"effects", "wind blast", 0};
const PrefabSelector GlobalAssets::NulliteExplosion{"effects", "nullite explosion", 1};
// The order is a rule for callers: streets, terrain, beach, with the number equal to the place in
// the array.
const std::array<PrefabSelector, 3> GlobalAssets::GroundCrack{{
    {"effects", "ground crack", 0},
    {"effects", "ground crack", 1},
    {"effects", "ground crack", 2},
}};

const PrefabSelector GlobalAssets::SWAT_AlertMarker{"marker", "marker", 4};
const PrefabSelector GlobalAssets::GenericEnemyMarker{"marker", "marker", 0};

const PrefabSelector GlobalAssets::NulliteStone{"nullite", "nullite stone", 0};
const MaterialSelectorArray GlobalAssets::MinimapMaterials{"minimap", "minimap materials"};

// Found by name, apart from the constant `GroundMasks::GroundMask`; a change to one does not reach
// the other.
const LayerSelector GlobalAssets::GroundMask{"Ground"};
const LayerSelector GlobalAssets::EnemyShootMask{"EnemyShoot"};
const LayerSelector GlobalAssets::MinimapWaypointMask{"MinimapWaypoint"};

const ShakeSelector GlobalAssets::CameraShakes::BuildingHole{"effects", "building hole", 1};
const ShakeSelector GlobalAssets::CameraShakes::BuildingRoomHole{"effects", "building hole", 2};
// This "flash" is looked up under "impact", not under "effects" like the muzzle flash.
const ShakeSelector GlobalAssets::CameraShakes::GroundSmash_Impact{"impact", "flash", 5};
const ShakeSelector GlobalAssets::CameraShakes::PunchHit{"impact", "punch", 0};
const ShakeSelector GlobalAssets::CameraShakes::ChargePunch{"impact", "punch", 1};

}  // namespace game
