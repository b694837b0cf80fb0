#pragma once
#include "engine/render/ShaderValues.h"
#include "game/destruction/fracture/FractureCellVATAsset.h"
#include "game/enemies/Swarm.h"

namespace engine {
class AudioSource;
}

namespace game {

class BoxRegion;

/// How all who do the same thing move: worked out in advance.
struct VATClip {
    std::shared_ptr<FractureCellVATAsset> Asset;
    std::shared_ptr<engine::Material> Material;
    float Speed = 1;

    bool IsValid() const { return Asset && Asset->mesh && Material; }
    int FrameCount() const { return Asset ? std::max(Asset->frameCount, 1) : 1; }
    float Duration() const { return Asset ? std::max(Asset->duration, 0.0001f) : 1; }  ///< Seconds.
};

/// Bats. The more of them die, the more come at once. Who is about to fire does something else than all others, for as
/// long as its clip lasts.
class BatBunch : public Swarm {
public:
    VATClip FlyClip, FireClip;  ///< Without the second one they fire without a warning.
    int FlyPhaseVariants = 4;   ///< So many beat their wings at different moments; each costs a draw.

    PrefabSelector BatPrefab;
    float BatHealth = 1;            ///< For blows; a beam or a projectile kills at once.
    int StartCount = 12;            ///< At once, at first,
    int ExtraBatEveryKills = 5;     ///< and one more after so many have died; 0: never.
    Ref<BoxRegion> Region;          ///< They stay in it;
    float RegionInset = 5;          ///< their places lie so many metres from its faces.
    Vec2 RepositionInterval{3, 6};  ///< Seconds until one looks for another place.
    float FireApproach = 0;         ///< Share of its way to the target that one comes out of the ring while it fires.
    float BatRadius = 1.5f;         ///< Metres.

    AudioSelector BatIdleSFX;
    Vec2 BatIdleCooldown{1.5f, 4};  ///< Seconds between two cries of all.
    PrefabSelector BatProjectile;
    AudioSelector BatProjectileSFX;
    float FireReleaseNormalized = 0.45f;  ///< Share of the clip after which it fires.
    PrefabSelector BatBlastVFX;           ///< What becomes of a killed one,
    bool BlastMatchesBat = true;          ///< turned and as large as it was.
    AudioSelector BatBlastSFX;

    AudioSelector SwarmLoopSFX;
    float SwarmLoopVolume = 0.8f;                                 ///< When they are many:
    int SwarmLoopFullCount = 8;                                   ///< so many.
    float SwarmLoopFollowSpeed = 3;                               ///< Share of its way to them, per second.
    float SwarmLoopFadeSpeed = 1.5f;                              ///< Volume per second.
    float SwarmLoopMinDistance = 15, SwarmLoopMaxDistance = 250;  ///< Metres.

    Event<> OnBatKilled;

    void ResetSwarm();  ///< All go, nothing counts any more, and it begins again.

private:
    Kind What() const override;
    int WantedCount() const override;
    void Equip(Member& member) override;
    Vec3 PlaceOf(Member& member, Vec3 target) const override;
    Vec3 Kept(Vec3 place) const override;
    void Act(Member& member) override;
    void HasKilled(Member& member) override;
    void ShowDeath(const Member& member) const override;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

    void AdvanceFire(Member& member);
    void FollowWithSound();
    int FrameOf(const Member& member, const VATClip& clip) const;
    void Draw(const VATClip& clip, bool firing);

    static inline Shots _fired;
    Fresh<Ref<AudioSource>> _loop;
    Fresh<std::vector<std::vector<Mat4>>> _places;  // of those who show the same frame of a clip
};

}  // namespace game
