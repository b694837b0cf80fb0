#pragma once
#include "engine/animation/Animator.h"

#include <vector>

namespace game {
class InfantBoss;
class VyrnCombatTarget;
}  // namespace game

namespace content::foes {

class Glow;
class GroundMark;

/// What the infant does with the hero: he watches him, crawls after him and slaps at him, on the ground and in the air.
/// The more armour he has lost, the wilder he gets. His clips say when a hand comes, this says where.
class InfantPlays : public engine::Component {
public:
    static constexpr engine::Name Crawls = "Crawls";  ///< Parameter of his animator.
    static constexpr float HandRadius = 12;           ///< Metres that a hand takes along.
    static constexpr engine::Vec3 Palm{0, -4, 9};     ///< In the space of a hand.

    engine::Ref<game::VyrnCombatTarget> Heart;  ///< Beats as long as he has armour.
    float TurnSpeed = 24;                       ///< Degrees a second.
    float Rest = 1.1f;                          ///< Seconds between two attacks.
    float BlowRadius = 75, BlowForce = 45;
    float Territory = 1e6f;  ///< Metres that he crawls from his first place.

    // ---- for his clips ----
    void Aim(bool left, float frames);  ///< That hand comes down where the hero is now, after so many frames.
    void AimBoth(float frames);         ///< To his left and right; in the air they clap.
    void Blow();                        ///< Who hides below him, flies.
    void Burst();                       ///< His light leaves him.

private:
    /// A hand on its way, and while it lies where it has struck.
    struct Slap {
        bool Left;
        engine::Vec3 Place;   // of the palm
        engine::Vec3 Way{0};  // of a hand that comes from the side; none: from above
        float Through;        // metres that it goes on
        float HitsIn;         // seconds
        engine::Ref<GroundMark> Mark;
        bool IsGivenUp = false;
        float Holds = 1;      // sinks to 0 when he has given it up
        float Share() const;  // of the arm that is led there
    };

    void OnStarted() override;
    void OnFrame() override;

    float Share() const;  // of his armour, 0..1
    float Fury() const;
    bool IsBusy() const;
    void Begin(std::string_view state);
    void Play();
    bool CanReach(bool left, engine::Vec3 place) const;
    void Reach(bool left, float frames, engine::Vec3 aside, bool claps);
    void GiveUpSlaps();

    void Lead(engine::BodyGoals& goals);
    void Watch(engine::BodyGoals& goals);
    void LeadHand(engine::BodyGoals& goals, bool left);

    void PointAtLivingPart();
    void BreakHouses();
    void KeepHeroOut();
    void Flinch(float damage);
    void Scream();
    void AddLights();
    void AddMarker();
    void Die();
    engine::Routine Dying();

    engine::Vec3 _home{0};
    engine::Ref<game::InfantBoss> _boss;
    engine::Ref<engine::Animator> _figure;
    std::vector<Slap> _slaps;
    std::vector<engine::Ref<Glow>> _fury;      // in his eyes and his heart
    float _rests = 2, _hides = 0, _looks = 0;  // seconds
    float _watches = 0;                        // 0..1
    engine::Vec2 _eyes{0};                     // degrees down and aside
    int _since = 0;                            // slaps since his last tantrum
    double _flinches = -1, _died = 0;          // game time
};

}  // namespace content::foes
