#pragma once
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/laser/LaserType.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCAttitude.h"
#include "game/people/NPCGender.h"

namespace engine {
class AudioSource;
class CapsuleCollider;
}  // namespace engine

namespace game {

class BloodTrailParticleEmitter;
class GenericEventReceiver;
class PedestrianFace;
class ShooterPedestrianAddon;
class SubtitleData;

enum class PedestrianState { Locomotion, Scared, ScaredForzen, Photo, Shout, ThrowObject, Fall, Custom };
/// What somebody does when he notices the hero. Automatic: as he is.
enum class PedestrianReaction { Automatic, Stare, Photo, Boo, Cheer, Scared, LoseLeg, Flee, Throw, Jerk };

/// Somebody in the street who thinks for himself, once a second: he walks his way, notices the hero, cheers or runs,
/// and dies when he is hit. Missions may take him over (`SetCustomState`).
class AIPedestrianController : public GenericPedestrian, public IInteractableTarget {
public:
    NPCGender gender = NPCGender::Unknown;
    NPCAttitude attitude = NPCAttitude::Timid;
    PedestrianState state = PedestrianState::Locomotion;
    bool Fearless = false;
    bool Attacker = false;  ///< Nobody minds when he is hurt.

    float WalkSpeed = 3, RunSpeed = 5;       ///< m/s
    Vec2 DetectionRadius = Within(30);       ///< How far he notices the hero: metres, and squared, which counts;
    Vec2 DetectionAlertRadius = Within(60);  ///< the same once he is alert.
    float ViewAngle = 90;                    ///< Degrees that he sees.
    float TalkCarries = 24, CryCarries = 60, AlarmCarries = 130;  ///< Metres in which one hears him.

    bool isReacting = false;
    bool dontMoveRot = false;  ///< Somebody ran into him: he steps back and doesn't turn.
    bool isAlerted = false;

    bool Ducks() const;  ///< Behind his cover.
    bool CanInteract() const override;
    Vec3 UI_Point() const override { return GenericPedestrian::UI_Point(); }
    bool CanCallSWAT() const override { return !_isDead && IsCitizen() && state != PedestrianState::Custom; }
    bool CanCrowdScream() const override;
    bool IsTargetVisible(Vec3 targetPos) const;
    void MakeAlerted() { isAlerted = isAlerted || !Fearless; }
    void OverlookHero(double seconds);  ///< He has seen enough of him, or has something better to do.

    void RandomizeOutfit(int FORCE_OUTFIT_INDEX) override;
    void SetCustomState(bool enable);  ///< He stands still and leaves everything to a mission.
    void FallState(bool enable) override;
    void SetLift(bool lift) override;

    // ---- reactions ----
    bool TryStartReaction(PedestrianReaction reaction, float delay);  ///< Only if he just walks.
    bool ForceStartReaction(PedestrianReaction reaction, float delay);
    /// He comes running, and cheers there; or he has other reasons.
    void Celebrate(Vec3 at, float seconds, bool cheers = true);
    bool IsCelebrating() const { return _celebrates; }
    PedestrianReaction CurrentReaction() const { return _reaction; }
    void Scare() override;
    void FleeScare() override;
    void DoBumpReaction(Vec3 from, bool small) override;
    bool WalksInto(Vec3 thing) override;

    // ---- voice ----
    void PlayVoice(VoiceKind type, bool overlap) override;
    const std::shared_ptr<SubtitleData>& LastCurse() const { return _lastCurse; }
    bool IsCursing() const;

    // ---- violence ----
    void CountVyrnKill();          ///< The hero killed him.
    void Alarm(float radius);      ///< People run from what is done to him. Nobody calls the police for an attacker.
    void BlowImpact(Vec3 source);  ///< The hero's breath reaches him from there.
    void LaserImpact(Vec3 impactPoint, LaserType type);
    void CreateRagdoll(bool fromPlayer);

    void UpdateMe() override;
    void FixedUpdateMe() override;

private:
    using State = PedestrianState;

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnDestroyed() override;

    bool IsCitizen() const { return gender == NPCGender::Male || gender == NPCGender::Female; }
    bool IsBlockedBySequence() const;  // the hero is in one, and nobody has taken him over

    void Say(const std::shared_ptr<SubtitleData>& line);

    // ---- looks ----
    void ManageLOD(int lod);
    void TakeGun();
    void OnGunDropped();
    void LeaveUnseen();

    // ---- what he does now ----
    void Fall();
    bool IsWithinHeroesReach(Vec3 here) const;
    void HoldStill();
    void Decide();
    void KeepGoing();
    void KeepCelebrating();
    void Go(float share);  // 0 stands, 1 walks, 2 runs
    void FaceHero(float speed);
    bool NoticesHero() const;

    // ---- reactions ----
    struct Entered {
        bool Succeeded = true;
        State Into = State::Locomotion;
    };
    void Begin(PedestrianReaction reaction, float delay, bool forced);
    void StopReaction();
    void EndReaction(int version, bool reset);
    bool CanStillReact(bool forced) const;
    PedestrianReaction ChooseReaction() const;
    Entered EnterReaction(PedestrianReaction reaction);
    bool FreeHands();
    void LoseLegs();
    Routine ReactionRoutine(PedestrianReaction reaction, float delay, int version, bool forced);
    Routine BumpRoutine(bool small);
    void EndBump();

    // ---- violence ----
    void OnHit(float damage);
    void Blame(Vec3 from);  // what his end does to the hero's name
    void TryCurseRetort();
    void BlowPushStep();
    void EndBlow();

    Ref<SceneObject> _levels[3];
    Ref<AudioSource> _voice;
    Ref<CapsuleCollider> _capsule;
    Ref<GenericEventReceiver> _footsteps;
    Ref<PedestrianFace> _face;
    Ref<ShooterPedestrianAddon> _gun;
    Ref<BloodTrailParticleEmitter> _bloodTrail;
    int _savedPriority = 0;

    float _decisionTimer = 0, _viewCosine = 0;
    double _overlooksUntil = 0;  // game time
    Quat _turnTarget{1, 0, 0, 0};
    float _turnSpeed = 0;  // degrees a second; 0: he turns as he walks
    Vec3 _moveOffset{0};   // where to go instead, from where he is
    bool _celebrates = false, _cheers = false;
    Vec3 _celebratesAt{0};
    double _celebratesUntil = 0;  // game time

    RoutineHandle _reactionRoutine;
    int _reactionVersion = 0;
    PedestrianReaction _reaction = PedestrianReaction::Automatic;
    bool _inReactionAnimation = false;

    Vec3 _blowSource{0};
    double _blowStart = -1, _shieldCheck = -1;  // game time
    float _blowLimit = 0, _blownTime = 0, _blowWeight = 0;

    std::shared_ptr<SubtitleData> _lastCurse;
    bool _cursing = false, _praising = false, _isDead = false;
    bool _gaveUp = false;  // his gun is gone
};

}  // namespace game
