#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/Holders.h"
#include "game/hud/BossHealthBar.h"

namespace game {

class VyrnCombatTarget;

/// A giant in armour. Each plate has a health of its own, and falls off when that is gone; the one that pulses is the
/// one to strike. All that moves him are his animations, which call `OnHandPlace` when a hand lands.
class InfantBoss : public Component {
public:
    struct Part {
        Ref<VyrnCombatTarget> combatTarget;  ///< Without one it counts as gone.
        Ref<Renderer> renderer;              ///< A `MeshRenderer` or a `SkinnedMeshRenderer`.
    };

    float EffectRadius = 250;  ///< Metres to the hero within which all this matters.
    Ref<SceneObject> Marker;   ///< Shown from farther away.
    Ref<Transform> LeftHand, RightHand;
    Ref<ParticleSystem> SlamSmoke, SlamWater;  ///< Where a hand lands; smoke rises 30 m above it.
    Ref<ParticleSystem> WaterLoop;             ///< Around him while he stands in water.
    Ref<ParticleSystem> DetatchSmoke;          ///< Rises from a plate that falls.
    AudioSelector DetatchSFX;
    float DamageRadius = 18;  ///< Metres round a hand in which it breaks everything,
    float HandHeight = 15;    ///< and so high above and below it strikes the hero,
    float HandForce = 30;     ///< who is thrown back, m/s.
    std::string HandDamage = "giant hand";
    BossHealthBar HealthBar;
    std::vector<Part> Parts;  ///< In the order in which they become active.
    int CurrentActivePart = 0;
    float ActivePartPingPongSpeed = 2;  ///< Pulses a second.
    float DamageFlashDuration = 0.15f;  ///< Seconds.
    Event<int> OnPartSwitched;
    Event<> OnBeaten;   ///< Once, when all plates are off.
    float DiesFor = 0;  ///< Seconds in which one sees it, before `OnDead`.
    Event<> OnDead;     ///< Once.
    ShakeSelector HandShake;
    bool insideWater = false;  ///< He stands in the sea. Where a hand finds ground, it throws up dust.

    float OverallHealth() const { return _overallHealth; }  ///< Percent.
    bool IsDead() const { return _isDead; }
    void RegisterCurrentActivePart(int partIndex);
    void OnHandPlace(int right);  ///< For his clips. 1: the right one.
    /// For what touches him: houses come down.
    void DestroySpecificBuilding(const Ref<Collider>& other);

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override { HealthBar.Show(true); }
    void OnDisabled() override { HealthBar.Show(false); }
    void OnFrame() override;
    void OnDestroyed() override;

    void RefreshHealth(bool shake);
    void PartHit(int index);
    void PartDestroyed(int index);
    void Detach(const Ref<Renderer>& part);
    void Die();

    void Tint();
    void KeepWater(float distance);
    bool IsWet(Vec3 place) const;
    void StrikeHero(Vec3 hand) const;

    Ref<Transform> _hero;
    std::vector<double> _flashUntil;  // game time, for each part
    std::vector<Ref<SceneObject>> _detachedPieces;
    int _registeredPart = -1;
    float _totalHealth = 0, _overallHealth = 0;
    bool _waterLoopPlaying = false, _isDead = false;
};

}  // namespace game
