#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class InfantBoss;

/// What the infant does with the hero: he watches him, crawls after him and slaps at him, on the ground and in the air.
/// The more armour he has lost, the wilder he gets. His clips say when a hand comes, this says where. Sits beside his
/// `InfantBoss`; his animator is below it.
class InfantMind : public Component {
public:
    static constexpr Name Crawls = "Crawls";  ///< Parameter of his animator.
    enum Layer { BodyLayer, AttackLayer, HurtLayer };
    static constexpr Name Left = "Left", Right = "Right", Rages = "Rages", Screams = "Screams", Blows = "Blows",
                          Dies = "Dies", Flinches = "Flinch";  ///< States of these layers.
    static constexpr Vec3 Palm{0, -4, 9};                      ///< In the space of a hand.

    float TurnSpeed = 24;    ///< Degrees a second.
    float CrawlSpeed = 8;    ///< m/s
    float Rest = 1.1f;       ///< Seconds between two attacks.
    float BlowRadius = 75;   ///< Metres from his middle,
    float BlowForce = 45;    ///< m/s
    float Territory = 1e6f;  ///< Metres that he crawls from his first place.
    std::string BlowDamage = "knocked back";

    /// Where a hand will strike, to be shown to the player.
    struct Target {
        Vec3 Place;
        float Seconds;  ///< Until then.
        bool IsInAir;
    };
    Event<const Target&> OnAimed;
    Event<> OnGaveUp;  ///< None of them comes any more.

    // ---- for his clips ----
    void Aim(bool left, float seconds);  ///< That hand comes down where the hero is now, after so many seconds.
    void AimBoth(float seconds);         ///< To his left and right; in the air they clap.
    void Blow();                         ///< Who hides below him, flies.

private:
    /// A hand on its way, and while it lies where it has struck.
    struct Slap {
        bool Left;
        Vec3 Place;     // of the palm
        Vec3 Way{0};    // of a hand that comes from the side; none: from above
        float Through;  // metres that it goes on
        float HitsIn;   // seconds
        bool IsGivenUp = false;
        float Holds = 1;  // sinks to 0 when he has given it up

        float Share() const;  // of the arm that is led there
        float Nears() const;  // of the body that follows it
    };

    void OnStarted() override;
    void OnFrame() override;

    float Armour() const;  // 0..1
    bool IsBusy() const;
    void Begin(Name state);
    void Play();
    bool MayGoOn() const;
    void CrawlTo(Vec3 hero, bool reaches);
    void PointAtLivingPart();
    void BreakHouses();
    void KeepHeroOut();
    void Flinch(float damage);
    void Scream();
    void Die();

    // InfantHands.cpp
    bool CanReach(bool left, Vec3 place, float stretches) const;  ///< Or misses it by so many metres.
    void Reach(bool left, float seconds, Vec3 aside, bool claps);
    void MoveHands();
    void GiveUpSlaps();
    void Lunge();
    void Lead(BodyGoals& goals);
    void Watch(BodyGoals& goals);
    void LeadHand(BodyGoals& goals, bool left);

    Vec3 _home{0};
    Ref<InfantBoss> _boss;
    Ref<Animator> _figure;
    std::vector<Slap> _slaps;
    float _rests = 2, _hides = 0, _looks = 0;  // seconds
    float _watches = 0;                        // 0..1
    Vec2 _eyes{0};                             // degrees down and aside
    int _since = 0;                            // slaps since his last tantrum
    double _flinched = -1;                     // game time
};

}  // namespace game
