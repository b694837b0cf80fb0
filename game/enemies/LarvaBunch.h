#pragma once
#include "game/enemies/Swarm.h"
#include "game/hud/BossHealthBar.h"

namespace game {

/// Larvae from space: one boss of many bodies, whose health is how many are left. All are one mesh in one draw.
class LarvaBunch : public Swarm {
public:
    std::shared_ptr<Mesh> AlienMesh;
    std::shared_ptr<Material> AlienMaterial;

    PrefabSelector AlienPrefab;
    float AlienRadius = 2;         ///< Metres.
    bool FollowTargetY = false;    ///< Else each keeps the height at which it came, and nobody looks up or down.
    float TargetHeightOffset = 0;  ///< Metres above the target, for those who follow it.

    AudioSelector AlienIdleSFX;
    Vec2 AlienIdleCooldown{2, 5};  ///< Seconds between two of all.
    PrefabSelector AlienProjectile;
    AudioSelector AlienProjectileSFX;
    PrefabSelector AlienWarningVFX;  ///< Burns in the mouth of one that is about to fire,
    float WarningTime = 0;           ///< for so many seconds.
    PrefabSelector AlienDeadVFX;
    BossHealthBar HealthBar;

    LarvaBunch();

private:
    Kind What() const override;
    void Equip(Member&) override {}
    Vec3 PlaceOf(Member& member, Vec3 target) const override;
    Vec3 Counted(Vec3 way) const override;
    void Act(Member& member) override;
    void HasKilled(Member&) override { ShowHealth(true); }
    void ShowDeath(const Member& member) const override;

    void OnStarted() override;
    void OnEnabled() override { HealthBar.Show(true); }
    void OnDisabled() override { HealthBar.Show(false); }
    void OnLateFrame() override;
    void OnDestroyed() override;
    void ShowHealth(bool shake);

    static inline Shots _fired;
    Fresh<std::vector<Mat4>> _matrices;
};

}  // namespace game
