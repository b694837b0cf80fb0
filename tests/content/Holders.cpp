// What game code names, content has.
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/view/shake/ShakeTransform.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Holders, HaveWhatManyClassesShare) {
    using All = GlobalAssets;
    using Shakes = GlobalAssets::CameraShakes;
    for (const PrefabSelector* one :
         {&All::FreezeBreak, &All::MuzzleFlash, &All::BulletTracer, &All::Missile, &All::WindBlast, &All::PhotoClickVFX,
          &All::NulliteExplosion, &All::GroundCrack[0], &All::GroundCrack[1], &All::GroundCrack[2],
          &All::SWAT_AlertMarker, &All::GenericEnemyMarker, &All::NulliteStone})
        EXPECT_TRUE(one->Asset()) << one->category << "/" << one->id << " " << one->index;
    for (const ShakeSelector* one : {&Shakes::BuildingHole, &Shakes::BuildingRoomHole, &Shakes::GroundSmash_Impact,
                                     &Shakes::PunchHit, &Shakes::ChargePunch})
        EXPECT_TRUE(one->Asset()) << one->category << "/" << one->id << " " << one->index;
    EXPECT_FALSE(All::MinimapMaterials.Assets().empty());
    LayerDatabase::Initialize();
    for (const LayerSelector* one : {&All::GroundMask, &All::EnemyShootMask, &All::MinimapWaypointMask})
        EXPECT_TRUE(LayerDatabase::isAvailable(one->id)) << one->id;
}
