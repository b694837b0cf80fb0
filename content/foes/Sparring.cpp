/*
 * Plays the hero without a player, to measure how fights go. `Spar` calls up a foe ten times,
 * refills the hero's health and logs the averages; `FightBack` takes on one foe that is already
 * there. A routine looks for targets, picks one and decides when a fight is over. Meanwhile the
 * frame step counts damage, chooses between dodging and attacking, and feeds stick and buttons
 * into the input. The two meet in `_target`: while it is empty, the frame step does nothing.
 */
#include "content/foes/Sparring.h"

#include "content/foes/Tells.h"
#include "content/foes/swarms/Mother.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Watch.h"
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
#include "game/view/CamControl.h"

#include <limits>

namespace content::foes {

using namespace engine;
using game::VyrnCombatTarget, game::VyrnState;

namespace {

constexpr int Fights = 10;
constexpr float Reaction = 0.35f;  // seconds until he understands a mark
constexpr float RunSpeed = 7;      // m/s

class Sparrer : public Component {
public:
    // Not owned: what is given to `Spar` has to outlive the sparrer. It is null when one waiting
    // foe is fought, and then health isn't refilled either.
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
        // `Spar` and `FightBack` fill in the fields after adding the component, so this relies on
        // the start coming later than that.
        StartRoutine(Waits ? FightOnce() : FightAll());
    }
    void OnDisabled() override { LetGo(); }

    Routine FightAll() {
        game::VyrnController& hero = *game::VyrnController::Instance();
        const Vec3 home = hero.Object()->Position();
        float time = 0, hurt = 0;
        for (int i = 1; i <= Fights; ++i) {
            // Health and place are set back, so that one fight doesn't colour the next.
            VyrnState::Instance()->Health = VyrnState::MaxHealth;
            hero.SetPositionForced(home);
            const Ref<SceneObject> foe = Foe->Call();
            co_await Fight(foe, Concat("fight ", i, " with ", Foe->Name));
            time += _took;
            hurt += _hurt;
            co_await Seconds(6);
            // He may have removed himself during the pause.
            if (foe) Destroy(foe);
            if (_ship)
                for (const auto& drone : Scene::All<game::FlyingEnemy>()) Destroy(Ref<SceneObject>(drone->Object()));
        }
        Log::Info(Foe->Name, ": won ", _won, " of ", Fights, ", ", time / Fights, " s, damage ", hurt / Fights);
        Destroy(Ref<SceneObject>(Object()));
    }

    Routine FightOnce() {
        co_await Fight(Waits, Waits->Name);
        Destroy(Ref<SceneObject>(Object()));
    }

    Routine Fight(Ref<SceneObject> foe, std::string name) {
        _swarm = foe->Get<game::Swarm>();
        _ship = foe->Get<game::PatrolShip>();
        _felled = _falls = 0;
        _targets = Callable::TargetsOf(*foe);
        _target = _targets.empty() ? Ref<VyrnCombatTarget>() : _targets.front();
        _began = Time::Now();
        _hurt = 0;
        // Damage is measured as the difference to this value. Without a fresh start, the refill or
        // loss between two fights would be carried into this one.
        _health = VyrnState::Instance()->Health;
        // The order matters: the search counts the felled and renews the list, the choice works on
        // that list, and the last question needs both.
        co_await Until([this] {
            FindThoseWhoCome();
            ChooseTarget();
            return IsOver();
        });
        // Once `_target` is empty the frame step returns early, so whatever is still pressed would
        // stay pressed.
        LetGo();
        const bool won = IsBeaten();
        _won += won;
        _took = float(Time::Now() - _began);
        Log::Info(name, won ? ": won" : ": lost", " after ", _took, " s, damage ", _hurt, ", fell ", _falls,
                  " times, his health ", IsAlive() ? _target->Health : 0);
        _target = nullptr;
        _hands = {};
    }

    bool IsAlive() const { return _target && _target->Health > 0; }
    // A swarm keeps its own count and a ship is judged by its felled drones. Otherwise the target
    // decides. For a foe of several parts that is enough, since `ChooseTarget` has just moved on
    // to a living part if there was one.
    bool IsBeaten() const {
        constexpr int Enough = 12;  // drones: their ship sends others for ever
        if (_swarm) return _swarm->KilledCount() >= _swarm->TargetCount;
        return _ship ? _felled >= Enough : !IsAlive();
    }
    bool KeepComing() const { return _swarm || _ship; }
    void FindThoseWhoCome() {
        if (!KeepComing()) return;
        // A drone or bat that is gone leaves an empty reference in the list of the last look. They
        // must be counted before the list is cleared: of five, two empty ones add 2.
        _felled += int(std::ranges::count_if(_targets, [](const auto& target) { return !target; }));
        _targets.clear();
        if (_swarm) _swarm->Object()->InChildren(_targets);
        if (_ship)
            for (const auto& drone : Scene::All<game::FlyingEnemy>()) _targets.push_back(drone->TargetCombat);
    }
    /// Of several the one that gives way most easily, then the one that is nearest; but first whoever brings others.
    void ChooseTarget() {
        const Vec3 here = game::VyrnController::Instance()->Object()->Position();
        // `weakest` only rises during the loop, and `least` is the distance of the best one at
        // that level. With multipliers 0.5 at 5 m, 1 at 30 m and 1 at 20 m, the second replaces
        // the first although it is farther away, and the third replaces the second because it is
        // nearer.
        float least = std::numeric_limits<float>::infinity(), weakest = 0;
        for (const Ref<VyrnCombatTarget>& target : _targets) {
            if (!target || target->Health <= 0 || target->IncomingDamageMultiplier < weakest) continue;
            constexpr float Rather = 60, Stays = 40;  // metres; he doesn't run to and fro between two of them
            float away = Distance(target->GetTarget(here, 0), here);
            // A target that snaps to its closest point counts as 60 m nearer, and 40 m more if it
            // is already chosen. At 90 m it counts as 30, or as -10 once chosen, and so keeps its
            // place against another such target at 60 m, which counts as 0.
            if (KeepComing() && target->SnapClosestPoint) away -= Rather + (target == _target ? Stays : 0);
            if (target->IncomingDamageMultiplier == weakest && away >= least) continue;
            weakest = target->IncomingDamageMultiplier;
            least = away;
            _target = target;
        }
    }
    bool IsOver() const {
        constexpr double Patience = 300;  // seconds
        // In a series his health is refilled, so the sum of the damage tells whether he would have
        // died. Against a waiting foe this doesn't end the fight.
        const bool isLost = !Waits && _hurt >= VyrnState::MaxHealth;
        // Running out of patience ends the fight as lost, because the result is taken from
        // `IsBeaten`.
        return IsBeaten() || isLost || Time::Now() - _began > Patience;
    }

    // ---- playing ----

    void OnFrame() override {
        if (!_target) return;
        VyrnState& state = *VyrnState::Instance();
        // Healing gives a negative difference and is cut to 0. The order of these lines matters:
        // the loss is added before the refill, and the health is remembered after it. With a
        // maximum of 100, a fall from 60 to 45 adds 15, and then 100 is remembered, so the refill
        // isn't mistaken for anything.
        _hurt += std::max(0.f, _health - state.Health);
        // Counts the step from above 0 to 0, so lying there for many frames is one fall.
        _falls += _health > 0 && state.Health <= 0;
        if (Foe && state.Health < VyrnState::MaxHealth / 2) state.Health = VyrnState::MaxHealth;  // he never dies of it
        _health = state.Health;
        if (OnlyStands) return;
        // The other buttons are decided afresh in each frame. The beam is carried over because
        // `Burn` needs to know whether it was on.
        _hands = {.Laser = _hands.Laser};
        // Ranked by urgency: a ring on the screen, then the nullite state, then danger, and an
        // attack only if there is nothing to dodge.
        if (const auto ring = Scene::First<game::QTE_Click>())
            ring->IsMoment() ? Tap() : void();
        else if (state.isNulliteState)
            Tap();
        else if (!Dodge())
            Attack();
        Press(_hands);
    }

    // What he presses in this frame; what he holds stays pressed.
    struct Hands {
        Vec2 Stick{0};
        bool Attack = false, Hover = false, Boost = false, Laser = false;
    };
    void Press(const Hands& hands) {
        InputFeed::Set(game::Controls::MoveX, hands.Stick.x);
        InputFeed::Set(game::Controls::MoveY, hands.Stick.y);
        InputFeed::Set(game::Controls::Attack, hands.Attack);
        InputFeed::Set(game::Controls::Hover, hands.Hover);
        InputFeed::Set(game::Controls::Boost, hands.Boost);
        InputFeed::Set(game::Controls::Laser, hands.Laser);
    }
    void LetGo() { Press({}); }
    // Pressed for three frames and released for six: frames 0 to 2 are down, 3 to 8 up. Held down
    // throughout, it would be a single press.
    void Tap() { _hands.Attack = Time::Frame() / 3 % 3 == 0; }
    void Look(Quat way) {
        const Vec3 angles = ToEuler(way);
        // Pitch may come as 350°; measured from 0 it becomes -10°.
        game::CamControl::Instance()->SetYawPitch(angles.y, DeltaAngle(0, angles.x), false);
    }
    /// He looks at his foe; sticks count from there.
    void Go(Vec3 way) {
        const SceneObject& view = *game::CamControl::Instance()->Object();
        // The height is dropped from both directions, and the stick gets the shares to the right
        // and ahead. With the view along +z, a way along +x gives (1, 0).
        const Vec3 ahead = game::X0Z_Normalize(view.Forward());
        way = game::X0Z_Normalize(way);
        _hands.Stick = {glm::dot(way, glm::cross(Up, ahead)), glm::dot(way, ahead)};
    }

    // Only sets what is to be pressed, and says whether there was danger. Marks come before a
    // mother, and a mother before shots; the first danger found decides the direction, even if
    // others overlap it.
    bool Dodge() {
        const Vec3 here = game::VyrnController::Instance()->Object()->Position();
        for (const Ref<GroundMark>& mark : Scene::All<GroundMark>()) {
            constexpr float Margin = 1;  // metres
            constexpr float High = 26;   // metres above it he is safe
            const Vec3 toMe = here - mark->Object()->Position(), away = game::X0Z(toMe);
            if (std::abs(toMe.y) > High) continue;
            // The way still to go to the edge, with a metre to spare: 4 m from the middle of a
            // mark with a radius of 6 m, 3 m are left.
            const float left = mark->Radius + Margin - glm::length(away);
            // Passed over are marks he is outside of, those that have already struck, and those
            // younger than his reaction time.
            if (left <= 0 || mark->TimeLeft() <= 0 || mark->Seconds - mark->TimeLeft() < Reaction) continue;
            const bool isGrounded = VyrnState::Instance()->state == VyrnState::State::Locomotion;
            // Too far to run in time, so he takes off: with 3 m left and 0.4 s to go, he would
            // only get 2.8 m.
            if (isGrounded && left > RunSpeed * mark->TimeLeft()) _hands.Hover = true;
            game::CamControl& view = *game::CamControl::Instance();
            if (!isGrounded) view.SetYawPitch(view.Object()->EulerAngles().y, 0, false);  // he goes where he looks
            // Within 0.1 m of the middle there is no clear way out, so he backs off from where he
            // looks.
            Go(SquaredLength(away) > 0.01f ? away : -view.Object()->Forward());
            return true;
        }
        for (const Ref<Mother>& mother : Scene::All<Mother>()) {
            if (!mother->IsAbout(here)) continue;
            // At right angles to the line between them, so he circles round her rather than
            // running straight away.
            Go(glm::cross(Up, here - mother->Object()->Position()));
            return true;
        }
        for (const Ref<game::ProjectileBase>& shot : Scene::All<game::ProjectileBase>()) {
            constexpr float Near = 10;  // metres
            const Vec3 toMe = here - shot->Object()->Position();
            // A negative product means that the shot flies away from him or has already passed.
            if (glm::length(toMe) > Near || glm::dot(shot->Object()->Forward(), toMe) < 0) continue;
            // Sideways out of its path; straight back he would stay in it.
            Go(glm::cross(Up, toMe));
            return true;
        }
        return false;
    }

    /// What protects his foe comes first.
    Ref<VyrnCombatTarget> Next(Vec3 here) const {
        constexpr float Near = 25;  // metres
        Ref<VyrnCombatTarget> next = _target;
        // Starting at the limit leaves out stones beyond 25 m. Without one in reach, the target
        // stays as it was.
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
        constexpr float Reach = 5, Far = 16;  // metres: he dashes by himself; he flies there
        const Vec3 here = game::VyrnController::Instance()->Object()->Position();
        const Vec3 toFoe = Next(here)->GetTarget(here, 0.5f) - here;
        // The list of a foe with several parts isn't shortened when parts fall, so he is fought
        // from the air to the end. A swarm's or ship's list is renewed, and the last one left is
        // fought from close by.
        if (_targets.size() > 1) return Burn(toFoe);
        const float away = glm::length(toFoe);
        // Three zones: beyond 16 m he boosts towards the foe, from 16 to 5 m he just goes there,
        // and within 5 m he strikes and leaves the view alone.
        if (away > Reach) Look(LookRotation(toFoe));
        if (away > Far) _hands.Boost = true;
        if (away > Reach)
            Go(toFoe);
        else
            Tap();
    }

    /// Many, or one of many parts: from the air, with his beam. While he has no strength for it, he keeps out of their
    /// reach, or strikes what is too large to be missed.
    void Burn(Vec3 toFoe) {
        constexpr float Near = 14, Far = 35, Tired = 2, Rested = 40, Reach = 7;  // metres; energy
        constexpr float Turns = 150;  // degrees a second: nobody aims at a bat at once
        const VyrnState& state = *VyrnState::Instance();
        const Vec3 here = game::VyrnController::Instance()->Object()->Position();
        // If another part covers the nearest point, he tries the middle of the target. Whether
        // that is hidden too is asked again further down.
        if (IsHidden(here, toFoe)) toFoe = _target->Object()->Position() - here;
        const SceneObject& view = *game::CamControl::Instance()->Object();
        // Seen from the camera and not from the hero, because it is the camera that is turned.
        const Quat wanted = LookRotation(here + toFoe - view.Position()), now = view.Rotation();
        Look(RotateTowards(now, wanted, Turns * Time::Delta()));
        // Pressed in every other frame while he is on the ground, which gives new presses until he
        // has taken off.
        _hands.Hover = state.state == VyrnState::State::Locomotion && Time::Frame() % 2;
        const float away = glm::length(toFoe);
        // Two thresholds keep the beam from flickering. At an energy of 30 a burning beam burns
        // on, down to 2, while one that is off waits until there is more than 40.
        const bool isTired = state.Energy <= (_hands.Laser ? Tired : Rested),
                   strikes = isTired && _target->SnapClosestPoint;
        if (strikes && away < Reach) return Tap();
        // He keeps between 14 and 35 m. When he wants to strike, both limits are 0 and he simply
        // closes in.
        const float near = strikes ? 0 : Near, far = strikes ? 0 : Far;
        const bool isHidden = IsHidden(here, toFoe);
        if (isHidden)
            FlyAround(here, here + toFoe, (Near + Far) / 2);
        else if (away < near || away > far)
            Go(away < near ? -toFoe : toFoe);
        // The beam starts well outside the preferred distance, up to 70 m. It is set last because
        // the threshold above reads its old value.
        _hands.Laser = !isTired && away < 2 * Far;
        if (isTired && KeepComing()) Tap();
    }
    /// Behind another part of the same foe.
    bool IsHidden(Vec3 here, Vec3 toFoe) const {
        constexpr float Short = 1;  // metres
        // The ray ends a metre before the point, so that what lies right at it doesn't count as
        // cover. Hitting the target itself doesn't either.
        const Hit hit =
            Physics::CastRay(here, toFoe, glm::length(toFoe) - Short, 1u << game::Layers::Npc, Triggers::Ignored);
        return hit && hit.Collider->Object() != _target->Object();
    }
    /// To where he sees a part from outside: first up beside his foe, then over him.
    void FlyAround(Vec3 here, Vec3 part, float away) {
        Vec3 middle{0};
        for (const Ref<VyrnCombatTarget>& one : _targets)
            if (one) middle += one->Object()->Position() / float(_targets.size());
        // Outwards from the middle of the parts, with Up added so that the place tends to lie
        // above the part.
        const Vec3 place = part + Normalised(part - middle + Up) * away;
        const Vec3 aside = game::X0Z_Normalize(here - middle);
        // With 24.5 m for `away`, he climbs beside the foe while he is more than 12.25 m below the
        // place, and only then heads for it. The direct way could lead through the foe.
        FlyTo(here.y < place.y - away / 2 ? here + aside + Up : place);
    }
    /// In the air he goes where he looks.
    void FlyTo(Vec3 place) {
        const Vec3 way = place - game::VyrnController::Instance()->Object()->Position();
        // The stick carries no height, so the climb has to come from the view.
        Look(LookRotation(way));
        Go(way);
    }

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
    const auto sparrer = NewObject("sparrer")->Add<Sparrer>();
    sparrer->Waits = foe;
    sparrer->OnlyStands = onlyStands;
}

}  // namespace content::foes
