// What people make of the hero: `AIPedestrianController`'s reactions.
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/navigation/NavAgent.h"
#include "game/destruction/GoreManager.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/progress/ProgressStore.h"

namespace game {

using Hashes = PedestrianAnimHashes;

// ---- when ----

bool AIPedestrianController::CanStillReact(bool forced) const {
    // Asked again after the delay, since he may have lost his legs or his agent in the meantime.
    if (HasNoLegs() || !Agent || !Agent->IsActiveAndEnabled() || IsBlockedBySequence()) return false;
    // A forced reaction may break into what he is doing, except a fall or a Custom state. An
    // unforced one has to find him in Locomotion.
    return forced ? state != State::Fall && state != State::Custom : state == State::Locomotion;
}

// Refused while another reaction is running or still waiting out its delay, for `isReacting` is
// set as soon as one begins.
bool AIPedestrianController::TryStartReaction(PedestrianReaction reaction, float delay) {
    if (isReacting || !CanStillReact(false)) return false;
    Begin(reaction, delay, false);
    return true;
}

bool AIPedestrianController::ForceStartReaction(PedestrianReaction reaction, float delay) {
    // Asked before the old reaction is stopped, so that a refusal leaves that one running.
    if (!CanStillReact(true)) return false;
    StopReaction();
    state = State::Locomotion;
    Begin(reaction, delay, true);
    return true;
}

void AIPedestrianController::Begin(PedestrianReaction reaction, float delay, bool forced) {
    isReacting = true;
    // The routine carries the number it was started with, and a higher `_reactionVersion` makes it
    // stale. A negative delay counts as none.
    StartRoutine(_reactionRoutine, ReactionRoutine(reaction, std::max(delay, 0.f), ++_reactionVersion, forced));
}

// It leaves `state` alone: the caller has to set the one that follows. Only a prop lent for the
// reaction is destroyed; his own stays in his hand.
void AIPedestrianController::StopReaction() {
    ++_reactionVersion;
    _reactionRoutine.Stop();
    if (TempProp) DestroyProp();
    isReacting = _inReactionAnimation = false;
    _reaction = PedestrianReaction::Automatic;
}

/// For a while the hero is nothing new to him: else the street would stand still round him.
void AIPedestrianController::EndReaction(int version, bool reset) {
    constexpr Vec2 HasSeenEnough{12, 35};  // seconds
    // A routine started as version 4 finds 5 here after StopReaction, and must not clear the flags
    // of whatever has begun since.
    if (version != _reactionVersion) return;
    // Without `reset` his state stays as it is, for reactions that last or were never entered.
    if (reset) state = State::Locomotion;
    OverlookHero(double(Random::Range(HasSeenEnough)));
    if (TempProp) DestroyProp();
    isReacting = _inReactionAnimation = false;
    _reaction = PedestrianReaction::Automatic;
}

/// One that was stopped has an old version and can do nothing more.
Routine AIPedestrianController::ReactionRoutine(PedestrianReaction reaction, float delay, int version, bool forced) {
    constexpr double Least = 1, WindUp = 1.5;  // seconds
    constexpr float ThrowHeight = 0.5f, ThrowSpeed = 30;
    if (delay > 0) co_await Seconds(double(delay));
    // Each wait gives others time to stop him, so the version is compared again after it.
    if (version != _reactionVersion) co_return;
    if (!CanStillReact(forced)) co_return EndReaction(version, false);
    // Chosen after the delay, so his choice fits the reputation and the limits at the moment he
    // acts.
    if (reaction == PedestrianReaction::Automatic) reaction = ChooseReaction();
    _reaction = reaction;
    MakeAlerted();
    const Entered entered = EnterReaction(reaction);
    if (!entered.Succeeded) co_return EndReaction(version, false);
    state = entered.Into;

    // EnterReaction has made sure that his hands are free and started the clip; only now does he
    // get something to throw.
    if (reaction == PedestrianReaction::Throw) {
        ClearHoldLayer();
        AttachProp(CityAliveManager::GetProp(NPCUtils::RandomThrowProp()));
        // Marked as lent, so that StopReaction removes it if he is interrupted while winding up.
        TempProp = true;
        co_await Seconds(WindUp);
        if (version != _reactionVersion || state != State::ThrowObject || HasNoLegs() || IsBlockedBySequence())
            co_return EndReaction(version, false);
        // The flight is a routine of its own and goes on when this reaction ends or is stopped.
        StartRoutine(ThrowPropAtVyrn(ThrowHeight, ThrowSpeed));
    }
    // Staring has no clip to wait for and is over after the least time. The others go on until the
    // flag is cleared from elsewhere, but for a second at least.
    _inReactionAnimation = reaction != PedestrianReaction::Stare;
    co_await Seconds(Least);
    while (version == _reactionVersion && _inReactionAnimation) co_await NextFrame();
    if (version != _reactionVersion) co_return;
    // Whoever flees or has lost his legs stays in that state. Others walk on, but only if nobody
    // has changed their state since: one who began to fall while taking a photo goes on falling.
    const bool lasts = reaction == PedestrianReaction::LoseLeg || reaction == PedestrianReaction::Flee;
    EndReaction(version, !lasts && state == entered.Into);
    CityAliveManager::MakePedestrianAlerted();
}

// ---- which ----

/// Each question counts, so their order matters.
PedestrianReaction AIPedestrianController::ChooseReaction() const {
    using Limits = NPCBehaviourLimits;
    using enum PedestrianReaction;
    const bool likesHim = ProgressStore::isPositiveReputation();
    switch (attitude) {
        case NPCAttitude::Fanatic: return likesHim ? Cheer : Throw;
        case NPCAttitude::Bold:
            // A refusal hands him on to the next line: a bold one who may neither stare nor take a
            // photo cheers if he likes the hero, else throws, and boos if that is refused too.
            // Booing asks no limit, so there is always an answer.
            if (Limits::CheckBehavior(Limits::Stare)) return Stare;
            if (Limits::CheckBehavior(Limits::Photo)) return Photo;
            if (likesHim) return Cheer;
            return Limits::CheckBehavior(Limits::Throw) ? Throw : Boo;
        case NPCAttitude::Timid:
            if (likesHim) return Limits::CheckBehavior(Limits::Stare) ? Stare : Cheer;
            return Limits::CheckBehavior(Limits::Flee) ? Flee : Scared;
    }
    return Stare;
}

// ---- how ----

AIPedestrianController::Entered AIPedestrianController::EnterReaction(PedestrianReaction reaction) {
    constexpr float Fade = 0.3f;
    constexpr Entered Failed{false, State::Locomotion};
    // Back to walking first, so that the speed of an earlier flight does not linger; Flee raises
    // it again below.
    if (Agent) Agent->Speed = WalkSpeed;
    const auto act = [&](Name clip) { Animator->CrossFade(clip, Fade, 0); };
    switch (reaction) {
        case PedestrianReaction::Automatic:
        case PedestrianReaction::Stare: return {};
        case PedestrianReaction::Photo:
            // Something in his hand that cannot be put away makes the reaction fail before any
            // clip has started.
            if (!FreeHands()) return Failed;
            AttachProp(CityAliveManager::GetProp(NPCUtils::PhotoProp));
            TempProp = true;
            act(Hashes::Photo);
            return {true, State::Photo};
        case PedestrianReaction::Boo:
            act(Hashes::Boo());
            PlayVoice(VoiceKind::Curse, false);
            return {true, State::Shout};
        case PedestrianReaction::Cheer:
            if (const Ref<VyrnState> hero = VyrnState::TryGetInstance(); hero && hero->IsDead())
                return {};  // he stares
            act(Hashes::Cheer());
            PlayVoice(VoiceKind::Praise, false);
            return {true, State::Shout};
        case PedestrianReaction::Scared:
            act(Hashes::ScaredShit());
            DetatchProp();
            return {true, State::ScaredForzen};
        case PedestrianReaction::LoseLeg: LoseLegs(); return {true, State::Scared};
        case PedestrianReaction::Flee:
            DetatchProp();
            // Has to follow the walking speed set at the top, which would otherwise win.
            if (Agent) Agent->Speed = RunSpeed;
            act(Hashes::Stumble());
            return {true, State::Scared};
        case PedestrianReaction::Throw:
            if (IsBlockedBySequence() || !FreeHands()) return Failed;
            act(Hashes::Throw);
            PlayVoice(VoiceKind::Curse, false);
            return {true, State::ThrowObject};
        case PedestrianReaction::Jerk:
            act(Hashes::Scared);
            DetatchProp();
            return {};
    }
    return Failed;
}

/// A bag that belongs to the clothes stays where it is.
bool AIPedestrianController::FreeHands() {
    // What he holds by habit is put away for good; with anything else in his hand the answer is
    // no.
    if (HoldsByHabit) DestroyProp();
    return !ActiveProp;
}

/// He falls and crawls on.
void AIPedestrianController::LoseLegs() {
    constexpr int FallsAhead = 3;  // a `RunMode`
    // Whatever he held falls beside him before the clip throws him down.
    DetatchProp();
    // One draw decides both the clip of the fall and the RunMode of the crawl, so the two match.
    const int mode = Hashes::LooseLegs();
    Animator->CrossFade(mode == FallsAhead ? Hashes::LegsGone_Front : Hashes::LegsGone_Back, 0.1f, 0);
    Animator->Set(Hashes::RunMode, float(mode));
    Animator->Set(AnimHashes::State, 2);
    GoreManager::AttatchLegsGoneMeat(Animator);
    NPCUtils::CreateLoseLegs_VFX(this);
    // Checked so that he never trails two.
    if (!_bloodTrail) _bloodTrail = GoreManager::CreateBloodTrail(Object());
}

// ---- frightened ----

void AIPedestrianController::Scare() {
    constexpr float LongestDelay = 0.3f;
    if (Fearless || state == State::Custom) return;
    // The random delay keeps a crowd from jerking in the same frame. He is alerted below even if
    // the reaction is refused.
    TryStartReaction(PedestrianReaction::Jerk, Random::Range(0.f, LongestDelay));
    MakeAlerted();
}

void AIPedestrianController::FleeScare() {
    constexpr float Near = 15;  // metres: who is glad minds nothing else
    // One who celebrates ignores the scare unless there is terror within 15 metres; then his joy
    // ends below.
    if (_celebrates && !Terror::IsShaken(Object()->Position(), Near)) return;
    if (_praising && _voice) _voice->Stop();  // the words stick in his throat
    _praising = _celebrates = false;
    // Comes after the praise was cut short, so the fearless fall silent as well, though they do
    // not run.
    if (Fearless || state == State::Fall || state == State::Custom) return;
    // Who is Scared already is only alerted again; his stumble and his destination are not started
    // anew.
    if (state != State::Scared && Animator) {
        if (Vyrn && Distance(Vyrn->Object()->Position(), Animator->Object()->Position()) <=
                        NPCBehaviourLimits::PANICING_VOICE_DISTANCE)
            PlayVoice(VoiceKind::Panic, true);
        // Stopped first, so that a lent prop vanishes; EnterReaction then drops only what was his
        // own.
        StopReaction();
        state = EnterReaction(PedestrianReaction::Flee).Into;
        if (CanWalk()) Agent->SetDestination(GetFleePosition());
    }
    MakeAlerted();
}

// ---- glad ----

void AIPedestrianController::Celebrate(Vec3 at, float seconds, bool cheers) {
    // Asked as if forced: joy may interrupt a reaction, but not a fall or a Custom state.
    if (!IsCitizen() || !CanStillReact(true)) return;
    StopReaction();
    // KeepCelebrating cheers through TryStartReaction, which needs him in Locomotion.
    state = State::Locomotion;
    _celebrates = true;
    _cheers = cheers;
    _celebratesAt = at;
    _celebratesUntil = Time::Now() + double(seconds);
    _decisionTimer = Random::Range(0.7f, 1.f);  // off at once, and not all in the same step
}

void AIPedestrianController::KeepCelebrating() {
    constexpr float Near = 2.5f, Breath = 0.8f, Joy = 1.3f;  // metres, seconds, faster
    _turnSpeed = 0;
    // When his time is up he gets his walking speed back and goes on if there is a waypoint to
    // follow, else he stands.
    if (Time::Now() >= _celebratesUntil) {
        _celebrates = false;
        Agent->Speed = WalkSpeed;
        return Go(FollowWaypointStep() ? 1 : 0);
    }
    const bool isThere = Distance(Object()->Position(), _celebratesAt) < Near;
    Agent->Speed = Joy * RunSpeed;
    Agent->SetDestination(_celebratesAt);
    Go(isThere ? 0 : 2);
    // Refused as long as the last cheer runs, so this may be called over and over: he cheers again
    // once it has ended.
    if (isThere && _cheers) TryStartReaction(PedestrianReaction::Cheer, Random::Range(0.f, Breath));
}

// ---- bumped into ----

void AIPedestrianController::DoBumpReaction(Vec3 from, bool small) {
    constexpr float StepsBack = 2.5f;  // metres
    // One who is falling does not stagger: he is put straight into the hero's grip.
    if (state == State::Fall) return Vyrn->Lifting.ForceGrabNPC(this);
    // `dontMoveRot` is set for as long as a bump lasts, so a second one cannot start on top of it.
    if (dontMoveRot || state == State::Scared || state == State::Custom || !Animator) return;
    const Vec3 way = from - Object()->Position(), towards = Normalised(Vec3(way.x, 0, way.z));
    // He is pushed straight away from what he met: with the thing to the east of him the offset is
    // 2.5 metres west, and height plays no part.
    _moveOffset = towards * -StepsBack;
    Animator->CrossFade(Hashes::BumpReaction(towards, Object()->Forward(), small), 0.1f,
                        Hashes::PedestrianAnimLayers::Bump);
    dontMoveRot = true;
    // Else the agent would turn him along his path while he staggers; EndBump gives it back.
    if (Agent) Agent->TurnsItself = false;
    PlayVoice(VoiceKind::BumpReaction, false);
    StartRoutine(BumpRoutine(small));
}

bool AIPedestrianController::WalksInto(Vec3 thing) {
    if (state == State::Fall) return false;
    // Must come before the bump, which sets `dontMoveRot` itself. One who is staggering already
    // does not turn, but the answer is still true.
    if (!dontMoveRot) TurnBack();
    DoBumpReaction(thing, true);
    return true;
}

Routine AIPedestrianController::BumpRoutine(bool small) {
    constexpr double SmallTime = 1.3, HeavyTime = 3.5;
    // Remembered before he is slowed, to be given back after the bump.
    const float speed = Agent ? Agent->Speed : WalkSpeed;
    if (Agent) Agent->Speed = WalkSpeed;
    co_await Seconds(small ? SmallTime : HeavyTime);
    EndBump();
    // Given back only if nobody has changed it since: if he began to flee during the bump, he
    // keeps his running speed.
    if (Agent && Agent->Speed == WalkSpeed) Agent->Speed = speed;
}

// Undoes what DoBumpReaction set, and so opens the way for the next bump.
void AIPedestrianController::EndBump() {
    dontMoveRot = false;
    _moveOffset = Vec3(0);
    if (Agent) Agent->TurnsItself = true;
}

}  // namespace game
