/*
 * Lets the hero fight by himself through his controls and logs how it went. Spar runs ten fights
 * against a foe that is called up anew for each; FightBack runs one against a foe already there.
 * Both put a Sparrer into the scene, where two strands share its fields: a routine sets up the
 * fight, chooses the target and decides when it is over, while OnFrame counts damage and plays. A
 * frame's decisions are gathered in _wants and then pressed through _hands. Without a _target
 * OnFrame does nothing, which is how the routine ends the playing.
 */
#include "content/players/Sparring.h"

#include "content/foes/swarms/Mother.h"
#include "content/players/Hands.h"
#include "content/players/Threats.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/enemies/FlyingEnemy.h"
#include "game/enemies/PatrolShip.h"
#include "game/enemies/Swarm.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hero/prompts/QTE_Click.h"

#include <limits>

namespace content {

using namespace engine;
using foes::Callable;
using game::VyrnCombatTarget, game::VyrnState;
namespace Controls = game::Controls;

namespace {

constexpr int Fights = 10;
constexpr float RunSpeed = 7;  // m/s

class Sparrer : public Component {
public:
    // Not owned: the Callable has to outlive the sparrer. Spar and FightBack fill these fields
    // after Add has returned, and OnStarted picks its routine by Waits.
    const Callable* Foe = nullptr;
    Ref<SceneObject> Waits;  ///< Or this one, once, and the hero may die of it.
    bool OnlyStands = false;

private:
    void OnStarted() override {
        Watch::Add("fights won", this, [this] { return _won; });
        Watch::Add("foe", this, [this] {
            if (!_target) return Json();
            const Vec3 at = _target->Object()->Position();
            return Json(Concat(at.x, " ", at.y, " ", at.z, ", health ", _target->Health));
        });
        Watch::Add("lost health", this, [this] { return _hurt; });
        Watch::Add("fell", this, [this] { return _falls; });
        StartRoutine(Waits ? FightOnce() : FightAll());
    }
    void OnDisabled() override { _hands.Rest(); }

    Routine FightAll() {
        game::VyrnController& hero = *game::VyrnController::Instance();
        const Vec3 home = hero.Object()->Position();
        float time = 0, hurt = 0;
        for (int i = 1; i <= Fights; ++i) {
            VyrnState::Instance()->Health = VyrnState::MaxHealth;
            hero.SetPositionForced(home);
            const Ref<SceneObject> foe = Foe->Call();
            co_await Fight(foe, Concat("fight ", i, " with ", Foe->Name));
            time += _took;
            hurt += _hurt;
            co_await Seconds(6);
            if (foe) Destroy(foe);
            if (_ship)
                for (const auto& drone : Scene::All<game::FlyingEnemy>()) Destroy(drone->Object());
        }
        Log::Info(Foe->Name, ": won ", _won, " of ", Fights, ", ", time / Fights, " s, damage ", hurt / Fights);
        Destroy(Object());
    }

    Routine FightOnce() {
        co_await Fight(Waits, Waits->Name);
        Destroy(Object());
    }

    Routine Fight(Ref<SceneObject> foe, std::string name) {
        _swarm = foe->Get<game::Swarm>();
        _ship = foe->Get<game::PatrolShip>();
        _felled = _falls = 0;
        _targets = Callable::TargetsOf(*foe);
        _target = _targets.empty() ? Ref<VyrnCombatTarget>() : _targets.front();
        _began = Time::Now();
        _hurt = 0;
        _health = VyrnState::Instance()->Health;
        // The order matters: the fallen are counted before the list is refilled, and a new target
        // is chosen before IsOver asks whether the present one is dead, so a foe of many parts
        // isn't beaten when its first part is lost.
        co_await Until([this] {
            FindThoseWhoCome();
            ChooseTarget();
            return IsOver();
        });
        _hands.Rest();
        const bool won = IsBeaten();
        _won += won;
        _took = float(Time::Now() - _began);
        Log::Info(name, won ? ": won" : ": lost", " after ", _took, " s, damage ", _hurt, ", fell ", _falls,
                  " times, his health ", IsAlive() ? _target->Health : 0);
        // Stops OnFrame, which would otherwise press the keys again after Rest. The log line above
        // still needs the target, so this comes after it.
        _target = nullptr;
        _wants = {};
    }

    bool IsAlive() const { return _target && _target->Health > 0; }
    bool IsBeaten() const {
        constexpr int Enough = 12;  // drones: their ship sends others for ever
        if (_swarm) return _swarm->KilledCount() >= _swarm->TargetCount;
        return _ship ? _felled >= Enough : !IsAlive();
    }
    bool KeepComing() const { return _swarm || _ship; }
    void FindThoseWhoCome() {
        if (!KeepComing()) return;
        // A destroyed target leaves an empty reference in the list of the last round: if 2 of 5
        // are empty now, 2 have fallen. Once the list is cleared they can't be counted any more.
        _felled += int(std::ranges::count_if(_targets, [](const auto& target) { return !target; }));
        _targets.clear();
        if (_swarm) _swarm->Object()->InChildren(_targets);
        if (_ship)
            for (const auto& drone : Scene::All<game::FlyingEnemy>()) _targets.push_back(drone->TargetCombat);
    }
    /// Of several the one that gives way most easily, then the one that is nearest; but first whoever brings others.
    void ChooseTarget() {
        const Vec3 here = game::VyrnController::Instance()->Object()->Position();
        // With multipliers 1, 2 and 2 at 10, 30 and 20 m, the first is taken, then the second
        // because 2 beats 1, then the third because it is nearer. If none qualifies, _target stays
        // as it was.
        float least = std::numeric_limits<float>::infinity(), weakest = 0;
        for (const Ref<VyrnCombatTarget>& target : _targets) {
            if (!target || target->Health <= 0 || target->IncomingDamageMultiplier < weakest) continue;
            constexpr float Rather = 60, Stays = 40;  // metres; he doesn't run to and fro between two of them
            float away = Distance(target->GetTarget(here, 0), here);
            // Between two of these the present one at 100 m counts as 0 and another at 70 m as 10,
            // so he stays; the other has to be more than 40 m nearer.
            if (KeepComing() && target->SnapClosestPoint) away -= Rather + (target == _target ? Stays : 0);
            if (target->IncomingDamageMultiplier == weakest && away >= least) continue;
            weakest = target->IncomingDamageMultiplier;
            least = away;
            _target = target;
        }
    }
    bool IsOver() const {
        constexpr double Patience = 300;  // seconds
        // Against Foe his health is refilled in OnFrame, so a loss shows only in the summed
        // damage. Against Waits just a win or the 300 seconds end the fight.
        const bool isLost = !Waits && _hurt >= VyrnState::MaxHealth;
        return IsBeaten() || isLost || Time::Now() - _began > Patience;
    }

    // ---- playing ----

    void OnFrame() override {
        if (!_target) return;
        VyrnState& state = *VyrnState::Instance();
        // Only drops count: 80 to 65 adds 15, healing adds nothing. _health is taken after the
        // refill below, so that the next hit is measured from full health.
        _hurt += std::max(0.f, _health - state.Health);
        _falls += _health > 0 && state.Health <= 0;
        if (Foe && state.Health < VyrnState::MaxHealth / 2) state.Health = VyrnState::MaxHealth;  // he never dies of it
        _health = state.Health;
        if (OnlyStands) return;
        // Laser alone survives the reset, because Burn needs to know whether the beam was on, and
        // a dodge leaves it as it is.
        _wants = {.Laser = _wants.Laser};
        if (const auto ring = Scene::First<game::QTE_Click>())
            _wants.Meets = ring->IsMoment();
        else if (state.isNulliteState)
            _wants.Strikes = true;
        else if (!Dodge())
            Attack();
        _hands.Walk(_wants.Way);
        if (_wants.Strikes)
            _hands.Tap(Controls::Attack);
        else
            _hands.Hold(Controls::Attack, _wants.Meets);
        _hands.Hold(Controls::Hover, _wants.Hover);
        _hands.Hold(Controls::Boost, _wants.Boost);
        _hands.Hold(Controls::Laser, _wants.Laser);
    }

    static Vec3 Here() { return game::VyrnController::Instance()->Object()->Position(); }
    static const SceneObject& View() { return *Camera::Main()->Object(); }

    bool Dodge() {
        const Vec3 here = Here();
        if (const std::optional<Threat> threat = ThreatTo(here)) {
            const bool isGrounded = VyrnState::Instance()->state == VyrnState::State::Locomotion;
            // To get 30 m away in 3 s is more than the 21 m he can run, so he takes off; 14 m he
            // runs.
            if (isGrounded && threat->Metres > RunSpeed * threat->Seconds) _wants.Hover = true;
            if (!isGrounded) _hands.Turn(game::X0Z(View().Forward()));  // he goes where he looks
            _wants.Way = SquaredLength(threat->Out) > 0.01f ? threat->Out : -View().Forward();
            return true;
        }
        for (const Ref<Mother>& mother : Scene::All<Mother>()) {
            if (!mother->IsAbout(here)) continue;
            // Square to the line between them, so he circles instead of running straight off.
            _wants.Way = glm::cross(Up, here - mother->Object()->Position());
            return true;
        }
        for (const Ref<game::ProjectileBase>& shot : Scene::All<game::ProjectileBase>()) {
            constexpr float Near = 10;  // metres
            const Vec3 toMe = here - shot->Object()->Position();
            if (glm::length(toMe) > Near || glm::dot(shot->Object()->Forward(), toMe) < 0) continue;
            _wants.Way = glm::cross(Up, toMe);
            return true;
        }
        return false;
    }

    /// What protects his foe comes first.
    Ref<VyrnCombatTarget> Next(Vec3 here) const {
        // Only the aim changes: _target stays the foe, since winning is judged by it.
        constexpr float Near = 25;  // metres
        Ref<VyrnCombatTarget> next = _target;
        float least = Near;
        for (const Ref<game::NulliteStone>& stone : Scene::All<game::NulliteStone>()) {
            const float away = Distance(stone->Object()->Position(), here);
            if (away >= least) continue;
            least = away;
            next = stone->Object()->Get<VyrnCombatTarget>();
        }
        return next;
    }

    void Attack() {
        // Up to 5 m he strikes, up to 16 m he walks, and beyond that he boosts once he looks
        // within 40 degrees of the foe.
        constexpr float Reach = 5, Far = 16;  // metres: he dashes by himself; he flies there
        const Vec3 here = Here(), toFoe = Next(here)->GetTarget(here, 0.5f) - here;
        if (_targets.size() > 1) return Burn(toFoe);
        const float away = glm::length(toFoe);
        _wants.Strikes = away <= Reach;
        if (_wants.Strikes) return;
        constexpr float Off = 40;  // degrees
        _hands.Turn(toFoe);
        _wants.Boost = away > Far && Angle(View().Forward(), toFoe) < Off;
        _wants.Way = toFoe;
    }

    /// Many, or one of many parts: from the air, with his beam. While he has no strength for it, he keeps out of their
    /// reach, or strikes what is too large to be missed.
    void Burn(Vec3 toFoe) {
        constexpr float Near = 14, Far = 35, Tired = 2, Rested = 40, Reach = 7;  // metres; energy
        const VyrnState& state = *VyrnState::Instance();
        const Vec3 here = Here();
        // If the chosen point is covered he heads for the target's own position instead; that
        // changes the way, so IsHidden is asked again below.
        if (IsHidden(here, toFoe)) toFoe = _target->Object()->Position() - here;
        // Measured from the camera and not from his body, because it is the view that has to point
        // at the foe.
        _hands.Turn(here + toFoe - View().Position());
        // Wanted only in every other frame, so that the key is let go and pressed anew until he is
        // off the ground.
        _wants.Hover = state.state == VyrnState::State::Locomotion && Time::Frame() % 2;
        const float away = glm::length(toFoe);
        // The beam starts above 40 energy and runs down to 2; Laser still holds the last choice
        // here.
        const bool isTired = state.Energy <= (_wants.Laser ? Tired : Rested),
                   strikes = isTired && _target->SnapClosestPoint;
        _wants.Strikes = strikes && away < Reach;
        if (_wants.Strikes) return;
        const float near = strikes ? 0 : Near, far = strikes ? 0 : Far;
        const bool isHidden = IsHidden(here, toFoe);
        if (isHidden)
            FlyAround(here, here + toFoe, (Near + Far) / 2);
        else if (away < near || away > far)
            _wants.Way = away < near ? -toFoe : toFoe;
        _wants.Laser = !isTired && away < 2 * Far;
        _wants.Strikes = isTired && KeepComing();
    }
    /// Behind another part of the same foe.
    bool IsHidden(Vec3 here, Vec3 toFoe) const {
        constexpr float Short = 1;  // metres
        // Stops a metre short, so that the ray doesn't end in the part it is meant for.
        const Hit hit =
            Physics::CastRay(here, toFoe, glm::length(toFoe) - Short, 1u << game::Layers::Npc, Triggers::Ignored);
        return hit && hit.Collider->Object() != _target->Object();
    }
    /// To where he sees a part from outside: first up beside his foe, then over him.
    void FlyAround(Vec3 here, Vec3 part, float away) {
        Vec3 middle{0};
        for (const Ref<VyrnCombatTarget>& one : _targets)
            if (one) middle += one->Object()->Position() / float(_targets.size());
        // Outward from the middle through the part, and a little up. Up also keeps the sum from
        // being zero where part and middle coincide.
        const Vec3 place = part + Normalised(part - middle + Up) * away;
        const Vec3 aside = game::X0Z_Normalize(here - middle);
        // Burn passes 24.5 m, so he climbs at 45 degrees until he is about 12 m below the place,
        // then goes straight to it.
        FlyTo(here.y < place.y - away / 2 ? here + aside + Up : place);
    }
    /// In the air he goes where he looks.
    void FlyTo(Vec3 place) {
        _wants.Way = place - Here();
        _hands.Turn(_wants.Way);
    }

    struct Wants {
        Vec3 Way{0};
        bool Strikes = false, Meets = false, Hover = false, Boost = false, Laser = false;
    };
    Wants _wants;  // in this frame; his beam goes on until he has thought about it
    Hands _hands;
    std::vector<Ref<VyrnCombatTarget>> _targets;  // his body, or all parts of his armour
    Ref<VyrnCombatTarget> _target;
    double _began = 0;
    float _health = 0, _hurt = 0, _took = 0;
    int _won = 0, _falls = 0;
    // Those who send one after the other.
    Ref<game::Swarm> _swarm;
    Ref<game::PatrolShip> _ship;
    int _felled = 0;
};

}  // namespace

void Spar(const Callable& foe, bool onlyStands) {
    const auto sparrer = NewObject("sparrer")->Add<Sparrer>();
    sparrer->Foe = &foe;
    sparrer->OnlyStands = onlyStands;
}

void FightBack(const Ref<SceneObject>& foe, bool onlyStands) {
    // Without a foe no sparrer is made, since Fight uses the foe without asking.
    if (!foe) return Log::Error("nobody is there to fight with");
    const auto sparrer = NewObject("sparrer")->Add<Sparrer>();
    sparrer->Waits = foe;
    sparrer->OnlyStands = onlyStands;
}

}  // namespace content
