#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace engine {
class NavAgent;
}

namespace game {

class VyrnCombatTarget;
class VyrnController;

/// A machine on one wheel that keeps order with its fists. It rolls up, draws back, and strikes whoever is still before
/// it then; the others keep their distance until it is their turn. Blows throw it back; the last one sends it through
/// the room as a wreck. One that carries a shield minds nothing but a charged blow.
class Orderly : public Component {
public:
    Ref<NavAgent> Walker;
    Ref<VyrnCombatTarget> Target;
    Ref<SceneObject> Wreck;       ///< A template with a rigid body.
    Ref<SceneObject> Shield;      ///< None: its body is bare.
    Ref<SceneObject> LostShield;  ///< The same as `Wreck`, of its shield.
    float WakesAfter = 0;         ///< Seconds that it stands still when it has come,
    bool IsKept = false;          ///< In a wall: nobody gets at it before it has come out.
    bool IsHeld = false;          ///< It hangs in mid-blow, and nothing moves it; see `Hold`.
    float WakesWithin = 100;      ///< and until he is so many metres away, or strikes it.
    float Draws = 0.62f;          ///< Seconds in which one sees the blow coming,
    float Recovers = 1.2f;        ///< and in which it can be answered.
    float Reach = 2.3f;           ///< Metres.
    float Waits = 5;              ///< Metres that it keeps away while another one fights.
    float Weight = 1;             ///< The more, the less blows move it.

    enum class Act { Sleeps, Comes, Draws, Strikes, Recovers, Reels };
    Act Doing() const { return _act; }
    float Since() const { return _since; }   ///< Seconds in that act.
    Vec3 Struck() const { return _struck; }  ///< The way of the last blow that it took; fades.
    bool HasShield() const { return bool(Shield); }
    void Hold(bool held);  ///< Let go, it finishes its blow.
    Event<> OnShieldRings, OnShieldBreaks;

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { GiveTurn(); }

    void Begin(Act act);
    void SetKept(bool kept);
    void Spare(bool spared);
    bool IsSeen() const;
    void Come(Vec3 toHero);
    void Strike(Vec3 toHero);
    void Slide(float seconds);
    void TakeHit(float damage);
    void TakeShieldHit();
    void Fall();
    bool TakeTurn();
    void GiveTurn();

    Ref<VyrnController> _hero;
    Act _act = Act::Sleeps;
    float _since = 0, _awake = 0, _side = 1;
    Vec3 _slides{0}, _struck{0};  // m/s
    float _standsStill = 0;       // seconds left of a blow's moment
    bool _hasHit = false, _falls = false;
    static inline Ref<Orderly> _turn;
    static inline double _nextTurn = 0;  // game time
};

}  // namespace game
