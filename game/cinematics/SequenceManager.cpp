/*
 * Leads the game through a black screen into a sequence, and hands hero, camera, HUD and sky over
 * and back. A request is kept in _coming while the routine in _way darkens the screen, resets the
 * world, plays the sequence and clears the black. EnterSequenceMode() and ExitSequenceMode()
 * belong around the playing; _playing holds the last one that entered, so that the late exit of an
 * older one doesn't undo what its successor has set up. Fades share _fade, and a new one stops the
 * one before.
 */
#include "game/cinematics/SequenceManager.h"

#include "engine/core/Raised.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/city/WorldManager.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hud/FaderIntro.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/people/CityAmbience.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/CamControl.h"

namespace game {

void SequenceManager::OnCreated() {
    // A second manager leaves here, before it touches the black or adds a watch.
    if (IsSurplus()) return Destroy(Ref<Component>(this));
    if (!SequenceFader) SequenceFader = Object()->Get<CanvasGroup>();
    InstantBlack(false);
    Watch::Add("sequence", this, [this] { return _playing && _playing->IsRunning() ? _playing->SourceKey : ""; });
}

// ---- the black ----

bool SequenceManager::IsDark() {
    // Half black is enough: an alpha of 0.5 counts as dark, 0.49 doesn't. A black that doesn't
    // exist hides nothing.
    const auto hides = [](const auto& black) {
        return black && black->Object()->template Get<CanvasGroup>()->Alpha >= 0.5f;
    };
    return hides(FaderIntro::Instance()) || hides(Instance());
}

void SequenceManager::InstantBlack(bool black) {
    // A fade that still ran would overwrite the new value in its next step.
    _fade.Stop();
    SetVisibleX(*SequenceFader, black);
}
void SequenceManager::ShowBlack(float share) {
    _fade.Stop();
    SetAlphaX(*SequenceFader, Clamp01(share), true, true);
}

// The flag tells whether the black goes out: false brings it, true takes it away.
Routine SequenceManager::FadeToBlack(float speed) { co_await Fade(false, speed); }
Routine SequenceManager::FadeFromBlack(float speed) { co_await Fade(true, speed); }

/// The newest one has the black for itself.
Routine SequenceManager::Fade(bool out, float speed) {
    _fade.Stop();
    // The fade has a handle of its own instead of running inside the caller, so InstantBlack(),
    // ShowBlack() or a newer fade can stop it.
    StartRoutine(_fade, GameUtils::CanvasFaderCoroutine(SequenceFader, out, speed));
    co_await Ended(_fade);
}

void SequenceManager::FadeOut() { StartRoutine(FadeOutRoutine()); }

Routine SequenceManager::FadeOutRoutine() {
    // _way is looked at after this wait, so a sequence requested during the half second still
    // keeps its black.
    co_await Seconds(0.5);
    if (!_way) co_await FadeFromBlack(1);  // else the next one needs the black, and ends it
}

// ---- into a sequence ----

/// Nobody in the street talks into it.
static void CutOffStreet() {
    if (const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance())
        for (const SubtitlePlayer::CurrentSubtitle& line : player->currentSubtitles())
            if (line.audioSource) line.audioSource->Stop();
}

// The newest request wins: another one that still waits for the black has to give way. Asking
// again for the same one doesn't turn it away.
void SequenceManager::FadeToSequenceInstanced(Ref<SequenceInstance> sequence) {
    if (const Ref<SequenceInstance> other = std::exchange(_coming, sequence); other && other != sequence)
        other->GiveWay();
    StartRoutine(_way, FadeToSequenceRoutine(sequence));
    // Comes after the start of the new routine. Should that end an older one, the Finally in
    // ResetInTheDark() would take the protection away again under the same key.
    VyrnState::Instance()->IsSpared.Set(true, this);  // he can't defend himself from now on
}

// Also ends when nothing plays or is on its way any more, so a sequence that never began doesn't
// keep its caller waiting. The lambda may refer to `ended` and `sequence`, as both live in the
// coroutine while it waits.
Routine SequenceManager::EndOf(Ref<SequenceInstance> sequence) {
    if (!sequence) co_return;
    Raised ended(sequence->_onEnd);
    co_await Until([&] { return ended.HasCome() || !sequence || !IsBusy(); });
}

// _way counts from the request until the black has cleared, so this is true before the sequence
// runs.
bool SequenceManager::IsBusy() const { return _way || (_playing && _playing->IsRunning()); }

Ref<SequenceInstance> SequenceManager::FadeToSequence(const Ref<SequenceInstance>& sequence, Vec3 position,
                                                      Quat rotation) {
    const Pose own = sequence->Object()->Pose();
    // Place and turn are judged separately: a zero position with a real rotation gives the
    // template's place and the given turn. Positions closer to the origin than 0.00001 count as
    // zero. The zero quaternion is no rotation, so it can stand for "not given".
    const bool isUnplaced = SquaredLength(position) < 1e-10f, isUnturned = rotation == Quat(0, 0, 0, 0);
    const Ref<SequenceInstance> copy =
        Instantiate(sequence, Pose(isUnplaced ? own.Position : position, isUnturned ? own.Rotation : rotation));
    FadeToSequenceInstanced(copy);
    return copy;
}

Routine SequenceManager::FadeToSequenceRoutine(Ref<SequenceInstance> sequence) {
    co_await EndOfFrame();
    co_await ResetInTheDark(sequence);
    // Cleared only now, so that a request made during the dark reset still finds this one and
    // makes it give way.
    _coming = nullptr;
    // It may have been destroyed during the waits above, hence the test here and again below.
    if (sequence) {
        sequence->WakeUp();
        sequence->Play();
    }
    if (!sequence || !sequence->IsRunning()) GoOnWithout(sequence);
    co_await EndOfFrame();
    co_await FadeFromBlack(1);
}

Routine SequenceManager::ResetInTheDark(Ref<SequenceInstance> sequence) {
    constexpr float AmbienceSeconds = 0.8f, WorldSeconds = 1;
    const Ref<InputManager> input = InputManager::Input();
    const Ref<VyrnState> hero = VyrnState::Instance();
    input->SetDisableInputs(true, this);  // nobody can steer
    // Runs when the coroutine ends and also when it is destroyed halfway, so controls and hero
    // aren't left blocked by a way that was broken off. Normally this happens just before the
    // sequence is woken.
    const Finally free([=, this] {
        input->SetDisableInputs(false, this);
        if (hero) hero->IsSpared.Set(false, this);
    });
    CutOffStreet();
    // Two shares per second: black after half a second.
    co_await FadeToBlack(2);
    // Makes the black complete even if the fade was stopped before its end.
    InstantBlack(true);
    if (sequence) SequenceHolder::Prepare(sequence->SourceKey);
    if (const Ref<CityAmbience> city = CityAmbience::Instance()) city->FadeAllAmbience(0, AmbienceSeconds);
    co_await EndOfFrame();
    WorldManager::ResetWorld();
    WorldManager::MendWalls();
    // One second outlasts the 0.8 seconds in which the ambience fades.
    const double ready = Time::Now() + WorldSeconds;
    while (Time::Now() < ready) {
        // Repeated each frame, as new lines may begin during the wait.
        CutOffStreet();
        co_await NextFrame();
    }
}

/// It was destroyed behind the black, or can't play. The one before it may have left the hero waiting.
void SequenceManager::GoOnWithout(const Ref<SequenceInstance>& sequence) {
    constexpr float AmbienceSeconds = 4;
    if (sequence) sequence->DestroySequence();
    if (const Ref<CityAmbience> city = CityAmbience::Instance()) city->FadeAllAmbience(1, AmbienceSeconds);
    // If an earlier sequence still runs, the hero belongs to it, and its own exit frees him.
    if (!_playing || !_playing->IsRunning()) FreeHero();
}

// ---- what the game does for it ----

void SequenceManager::EnterSequenceMode(const Ref<SequenceInstance>& sequence) {
    // Set first: from here on, the exit of an older sequence takes the short way through
    // LeaveToNext().
    _playing = sequence;
    VyrnState::Instance()->cutsceneMode = true;
    GameManager::Instance()->VyrnController->CutsceneMode(true);
    GameplayHUD::SetLetterbox(sequence->LetterboxStart);
    GameplayHUD::HideGameplayUI(true, this);
    QuestInstructionHUD::Clear();
    CutOffStreet();
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->OnEnterSequence();
    if (sequence->StartLightingPreset) TavroSkyControl::SetStaticPreset(sequence->StartLightingPreset);
}

/// Who heard of its end, or didn't wait for it, has begun another one. What is the game's own doesn't go with its
/// stage.
static void LeaveToNext(const SequenceInstance& sequence) {
    // The stage is the parent of the sequence if it has one, otherwise the sequence itself.
    const SceneObject& stage = sequence.Object()->Parent() ? *sequence.Object()->Parent() : *sequence.Object();
    const Ref<VyrnController> hero = GameManager::Instance()->VyrnController;
    const Ref<CamControl> camera = GameManager::Instance()->CameraController;
    // Only if he still hangs on the old stage; the next sequence may already have placed him on
    // its own, and that must stay.
    if (hero->AnimatedBody->Object()->IsBelow(stage)) hero->ChangeAnimatorParent(nullptr);
    if (camera->Object()->IsBelow(stage)) camera->ChangeParent(nullptr);
}

void SequenceManager::ExitSequenceMode(const Ref<SequenceInstance>& sequence) {
    if (_playing != sequence && _playing && _playing->IsRunning()) return LeaveToNext(*sequence);
    const Ref<VyrnController> hero = GameManager::Instance()->VyrnController;
    const Ref<CamControl> camera = GameManager::Instance()->CameraController;
    const bool goesOn = sequence->PlayConnectedSequence;
    if (!goesOn && sequence->usePlayerEndAnimationTransition) {
        // Must come before the parents change below, so the blend starts from the pose on the
        // stage.
        hero->Object()->Get<VyrnLerpPose>()->CaptureAndLerpPose(sequence->PlayerEndAnimationTransition, Vec3(0));
        if (sequence->CameraEndTransition > 0)
            camera->CaptureCutsceneMode(sequence->CameraEndTransition);
        else
            camera->SuddenCenter();
    }
    hero->ChangeAnimatorParent(nullptr);
    camera->ChangeParent(nullptr);
    // With a connected sequence he stays in cutscene mode, so he doesn't return to play between
    // the two.
    if (!goesOn) FreeHero();
    GameplayHUD::SetLetterbox(sequence->LetterboxEnd);
    GameplayHUD::HideGameplayUI(false, this);
    // Follows FreeHero(), so that leaving cutscene mode can't override the state and animation
    // chosen here.
    ApplyEndAnimation(sequence->EndAnimationType);
    ApplyEndLighting(*sequence);
}

void SequenceManager::FreeHero() {
    VyrnState::Instance()->cutsceneMode = false;
    GameManager::Instance()->VyrnController->CutsceneMode(false);
    GameplayHUD::HideGameplayUI(false, this);
}

// State and animation are set as a pair, so the hero's logic agrees with what his body shows.
// Hover plays on the air layer, the other two on the base layer.
void SequenceManager::ApplyEndAnimation(SequenceEndAnimation end) {
    const Ref<VyrnState> state = VyrnState::Instance();
    const Ref<Animator> body = GameManager::Instance()->VyrnController->AnimatedBody;
    switch (end) {
        case SequenceEndAnimation::NulliteState:
            state->SetNulliteState(true, true);
            body->Play(AnimHashes::NulliteState, AnimatorLayers::Base);
            break;
        case SequenceEndAnimation::Hover:
            state->state = VyrnState::State::Hover;
            body->Play(AnimHashes::Hover, AnimatorLayers::Air);
            break;
        case SequenceEndAnimation::Idle:
            state->state = VyrnState::State::Locomotion;
            body->Play(AnimHashes::Locomotion, AnimatorLayers::Base);
            break;
        // Flight changes nothing here, just like None.
        case SequenceEndAnimation::Flight:
        case SequenceEndAnimation::None: break;
    }
}

void SequenceManager::ApplyEndLighting(const SequenceInstance& sequence) {
    switch (sequence.EndLighting) {
        case SequenceEndLighting::Preset: TavroSkyControl::SetStaticPreset(sequence.EndLightingPreset); break;
        case SequenceEndLighting::Time: TavroSkyControl::SetTimeOfDay(sequence.EndTimeOfDay); break;
        case SequenceEndLighting::None:
            // Lifts only a preset that this sequence set at its start; one from elsewhere stays.
            if (sequence.StartLightingPreset) TavroSkyControl::SetStaticPreset(nullptr);
            break;
    }
}

}  // namespace game
