/*
 * Decides from frame to frame what one person's body does: how he walks, what his hands do and
 * where he looks. At the start it draws a temperament and perhaps a thing to carry. Then each
 * frame turns the state of the pedestrian controller above it into wishes on the Stride, and only
 * afterwards advances the Stride and sounds its step. Gestures have a rising order: what the
 * outing suggests, then marvelling at the hero, then Signals.
 */
#include "content/people/Townsman.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GenericEventReceiver.h"
#include "game/session/progress/ProgressStore.h"
#include "game/sky/TavroSkyControl.h"

namespace content {

using game::PedestrianReaction, game::PedestrianState;

namespace {

/// What a hand does with it.
struct Thing {
    const char* Name;
    Habit Way;
    float Share;  // of those who hold nothing yet
};
// The shares add up to 0.38, so in dry weather 62 of 100 get nothing from this table.
constexpr Thing Things[] = {{"shopping bag", Habit::Bag, 0.14f},
                            {"briefcase", Habit::Bag, 0.06f},
                            {"cup", Habit::Cup, 0.08f},
                            {"phone", Habit::Telephone, 0.10f}};
constexpr const char* Umbrella = "umbrella";

}  // namespace

void Townsman::OnStarted() {
    _person = Object()->InParents<game::AIPedestrianController>();
    _legs = Object()->Get<Stride>();
    _outing = Object()->Get<Outing>();
    _shoes = Object()->Get<game::GenericEventReceiver>();
    // Seeded by the object, so neighbours differ. The draws below come from one sequence; a new
    // one in between changes those after it.
    _chance = engine::RandomSource(Object()->InstanceId());
    // At age 0 this gives 0.1 to 1; at age 1 it gives -0.15 to 0.75, with the negative part cut to
    // 0.
    _nerve = engine::Clamp01(_chance.Value() * 0.9f + 0.1f - 0.25f * Age);
    _legs->Bearing = Bearing::Random(_chance, Female, Fat, Age);
    if (!_person) return;
    const float usual = _person->WalkSpeed;
    _person->WalkSpeed = _legs->Bearing.Pace;
    // From 5.0 for the boldest young person down to 3.9 * 0.55, about 2.1, for the most timid old
    // one.
    _person->RunSpeed = (3.9f + 1.1f * _nerve) * (1 - 0.45f * Age);
    _person->Lane = _chance.Range(0.1f, 0.5f);
    // The agent follows only if it still had the old walking speed; a speed that something else
    // has set stays. That is why the old value is saved before it is overwritten.
    if (_person->Agent && _person->Agent->Speed == usual) _person->Agent->Speed = _person->WalkSpeed;
    PickThing();
}

void Townsman::PickThing() {
    if (_person->ActiveProp || !_person->waypoint || _person->gender > game::NPCGender::Female) return;
    const auto sky = game::TavroSkyControl::Instance();
    const bool rains = sky && sky->Rain;
    // One draw serves both choices. In the dry, 0.17 loses 0.14 to the shopping bag and falls
    // below zero at the briefcase. In rain, whoever missed the umbrella has at least 0.62, which
    // the shares cannot use up, so he goes with empty hands.
    float chance = _chance.Value();
    const char* picked = rains && chance < 0.62f ? Umbrella : nullptr;
    for (const Thing& thing : Things) {
        if (picked) break;
        if ((chance -= thing.Share) < 0) picked = thing.Name;
    }
    if (!picked) return;
    _person->AttachProp(game::CityAliveManager::GetProp(picked));
    _person->HoldsByHabit = true;
}

// The order matters: a call for help comes before the thing's own habit, and a thing that nobody
// listed is held like a bag.
Habit Townsman::Carries() const {
    const Ref<SceneObject>& held = _person->ActiveProp;
    if (!held || _person->isShooter) return Habit::None;
    if (_person->IsCallingSWAT()) return Habit::Call;
    if (held->Name == Umbrella) return Habit::Umbrella;
    for (const Thing& thing : Things)
        if (held->Name == thing.Name) return thing.Way;
    return Habit::Bag;
}

void Townsman::OnFrame() {
    const double now = engine::Time::Now();
    Stride& legs = *_legs;
    if (_person) {
        const bool flees = _person->state == PedestrianState::Scared;
        legs.Haste = flees;
        legs.Carries = _person->TempProp ? Habit::None : Carries();
        legs.Hands = legs.Carries == Habit::None && !_person->isReacting ? _outing->Hands : Habit::None;
        legs.Sits = _outing->SeatHeight;
        legs.Crouch = _person->Ducks();
        // Looks back for half a second out of every 2.6. Nerve shifts the moment, so people who
        // flee together do not turn their heads in step.
        if (flees)
            legs.LooksAt = std::fmod(now + _nerve * 5, 2.6) < 0.5 && _person->Vyrn  // over his shoulder
                               ? std::optional(_person->Vyrn->Object()->Position())
                               : std::nullopt;
        else
            LookAbout(now);
        if (Signals != Habit::None) legs.Hands = Signals;
    }
    // Must follow the wishes above, and HasStepped is asked only after it, so that it tells of
    // this frame.
    legs.Advance(engine::Time::Delta());
    if (legs.HasStepped() && _person && _person->CanWalk() && !_person->HasNoLegs()) BeHeard();
}

/// All steps in the street share a few sources: those that nobody hears must not take them from the others.
void Townsman::BeHeard() const {
    const Ref<engine::AudioListener> ears = engine::AudioListener::Current();
    const game::AudioPool* const steps = game::Vyrn_SFX::Footsteps();
    if (!ears || !steps) return;
    if (engine::Distance(ears->Object()->Position(), Object()->Position()) > steps->spatialDistanceRange.y) return;
    _shoes->Footstep(0.1f * Female - 0.12f * Fat + 0.5f * (_legs->Bearing.Cadence - 1));
}

/// At the hero while he is news, else wherever one looks in a street.
void Townsman::LookAbout(double now) {
    const Vec3 here = Object()->Position();
    if (_person->Vyrn) {
        const Vec3 hero = _person->Vyrn->Object()->Position();
        // The floor of a millisecond keeps a frame without any time from dividing by zero.
        const float speed = engine::Distance(hero, _heroWas) / std::max(engine::Time::Delta(), 1e-3f);
        _heroWas = hero;
        if (_person->isReacting || _person->dontMoveRot) {
            _legs->LooksAt = hero + Vec3(0, 0.75f, 0);
            return;
        }
        // May open the time of staring, so _eyes is tested after this call. While it lasts, the
        // outing and idle glances must not take over the gaze.
        LookAtHero(hero, speed, now);
        if (now < _eyes) return;
    }
    if (_outing->LooksAt) {
        _legs->LooksAt = _outing->LooksAt;
        return;
    }
    if (now < _glance) return;
    _glance = now + double(_chance.Range(1.2f, 4.5f));
    // In 55 of 100 cases he looks at nothing in particular, otherwise at a point 8 m off, up to 65
    // degrees to either side.
    if (_chance.Chance(0.55f)) {
        _legs->LooksAt = {};
        return;
    }
    const Vec3 way = engine::AngleAxis(_chance.Range(-65.f, 65.f), engine::Up) * Object()->Forward();
    _legs->LooksAt = here + way * 8.f + Vec3(0, _chance.Range(0.9f, 1.9f), 0);
}

void Townsman::LookAtHero(Vec3 hero, float speed, double now) {
    constexpr float Beside = 12, Above = 5, Sky = 70;  // metres
    const Vec3 way = hero - Object()->Position();
    const float away = glm::length(way);
    const bool isAbove = way.y > Above;
    if (now < _eyes) {
        _legs->LooksAt = hero + Vec3(0, isAbove ? 0 : 0.75f, 0);
        _legs->Hands = _marvels;
        return;
    }
    if (now < _knows || away > (isAbove ? Sky : Beside)) return;
    // A rate per second times the frame's length, so the frame rate hardly matters. A hero above
    // at 35 m and faster than 10 gives 2.2 * (1.2 - 0.5) = 1.54, about 3 percent in a frame of
    // 0.02 s.
    const float notices = (isAbove ? (speed > 10 ? 2.2f : 1.2f) * (1.2f - away / Sky) : 1.4f) * engine::Time::Delta();
    if (!_chance.Chance(engine::Clamp01(notices))) return;
    _eyes = now + double(_chance.Range(1.3f, 3.5f));
    // Counted from the end of the stare, so 6 to 20 s pass before the hero can be news again.
    _knows = _eyes + double(_chance.Range(6.f, 20.f));
    const float chance = _chance.Value();
    // Full hands make no gesture. For a hero above, 25 of 100 shield their eyes, 20 point, 15
    // cover their mouths and 40 only look.
    if (_legs->Carries != Habit::None)
        _marvels = Habit::None;
    else if (isAbove)
        _marvels = chance < 0.25f   ? Habit::ShieldEyes
                   : chance < 0.45f ? Habit::Point
                   : chance < 0.6f  ? Habit::HandsToMouth
                                    : Habit::None;
    else
        _marvels = chance < 0.35f && game::ProgressStore::isPositiveReputation() ? Habit::Wave : Habit::None;
}

}  // namespace content
