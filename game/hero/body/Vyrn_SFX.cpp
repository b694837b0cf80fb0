/*
 * Turns the hero's movement and the requests of other code into sound. Each frame his speed drives
 * the wind and cape tracks, while steps and slides first ask what surface lies below him. Voice
 * lines, blows, the charge loop and sounds asked for by key start only when called. `OnStarted`
 * must have run first, since it fetches the state the others read without a check and prepares the
 * pools.
 */
#include "game/hero/body/Vyrn_SFX.h"

#include "engine/physics/Collider.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/foundation/assets/AudioSelectorPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/session/GameManager.h"

namespace game {

static constexpr float FallingWindVolume = 1.5f, FallingWindSpeed = 2;  // times those of flight

void Vyrn_SFX::OnStarted() {
    _controller = Object()->InParents<VyrnController>();
    // Not below a controller in the scene, so the session's hero is taken; even he may be absent,
    // hence the checks elsewhere.
    if (!_controller) _controller = GameManager::Instance()->VyrnController;
    _state = VyrnState::Instance();
    for (AudioPool* pool :
         {&Player_Footsteps, &Player_Footsteps_Dirt, &Player_Footsteps_Sand, &Generic_Footsteps, &CombatWoosh})
        pool->Initialize();
    const Ref<AudioSource> cape = CapeFlap.Source();
    for (AudioPool* pool : {&CapeUp, &CapeDown}) pool->Initialize(cape ? cape->Object() : Object());
    if (_controller) _controller->onCutscene.Add(this, &Vyrn_SFX::SetCutsceneMode);
}

void Vyrn_SFX::SetCutsceneMode(bool on) {
    // A weight of 0 fades out a running charge loop; leaving the cutscene starts nothing again.
    if (on) Play_ChargePunch_Loop(0);
}

void Vyrn_SFX::UpdateMe() {
    if (!_controller) return;
    const float speed = _controller->Velocity();
    CapeFlap.UpdateTrack(speed);

    // At speed 10 a fall feeds the wind 20 at volume 1.5, standing or running on the ground feeds
    // it 0 at volume 0, and the other states feed it 10 at volume 1.
    const bool onFoot = _state->state == VyrnState::State::Locomotion, falls = onFoot && !_state->isGrounded;
    Wind.GlobalVolume = falls ? FallingWindVolume : onFoot ? 0.f : 1.f;
    Wind.UpdateTrack(falls ? speed * FallingWindSpeed : onFoot ? 0 : speed);
}

// ---- his voice ----

void Vyrn_SFX::PlayVoice(const std::shared_ptr<SubtitleData>& voice) {
    if (!voice || !Vocal) return;
    ClearVoice();
    if (voice->audioClip) NPCBehaviourLimits::Listen(double(voice->audioClip->Length()));
    // With a subtitle player the line and the voice source are handed over to it; the source is
    // played directly only without one.
    if (const Ref<SubtitlePlayer> subtitles = SubtitlePlayer::Instance()) {
        subtitles->Add(voice, Vocal, nullptr, -1);
        return;
    }
    Vocal->Resource = voice->audioClip;
    Vocal->Play();
}
void Vyrn_SFX::ClearVoice() {
    if (Vocal) Vocal->Stop();
}

void Vyrn_SFX::SayNext(const Lines& lines, ShuffleBag<std::shared_ptr<SubtitleData>>& bag) {
    // A line that comes at a bad moment is dropped, not queued.
    if (_state->cutsceneMode || lines.empty() || !Vocal || Vocal->IsPlaying()) return;
    if (!bag.isInitialized()) bag.Initialize(lines);
    PlayVoice(bag.GetNext());
}
void Vyrn_SFX::Play_CurseCounter() { SayNext(CurseCounter, _retorts); }
void Vyrn_SFX::Play_SideQuestDialogue() { SayNext(SideQuestDialogue, _remarks); }

// ---- his feet ----

Vyrn_SFX::Surface Vyrn_SFX::SurfaceBelow() const {
    // Pavement is also the answer in the air and on ground with neither tag, so a step has a pool
    // in every case.
    if (!_controller || !_state->isGrounded || !_controller->GroundCheck._hitCollider) return Pavement;
    const Name tag = _controller->GroundCheck._hitCollider->Object()->Tag();
    return tag == GameConstants::TERRAIN_TAG ? Earth : tag == GameConstants::BEACH_TAG ? Sand : Pavement;
}

void Vyrn_SFX::Play_PlayerFootstep(float delay, float pitch) {
    // Indexed by `Surface`, so the order must stay pavement, earth, sand.
    AudioPool* const pools[] = {&Player_Footsteps, &Player_Footsteps_Dirt, &Player_Footsteps_Sand};
    if (const Ref<AudioSource> step = pools[SurfaceBelow()]->PlayAt(Object()->Position(), delay)) step->Pitch = pitch;
}

void Vyrn_SFX::Play_PlayerSlide() {
    AudioPlayer::PlayAudio(Player_FootSlide, SurfaceBelow(), Object()->Position(), 0.9f, 1, 0, 15);
}

// ---- everything else ----

void Vyrn_SFX::PlayOneShot(std::string_view key) {
    const Vec3 here = Object()->Position();
    if (key == CapeUpKey) {
        CapeUp.PlayAt(here);
    } else if (key == CapeDownKey) {
        CapeDown.PlayAt(here);
    } else if (key == WooshKey) {
        CombatWoosh.PlayAt(here);
        CapeDown.PlayAt(here);
    } else if (key == LandKey) {
        for (const float delay : {0.f, 0.15f}) Play_PlayerFootstep(delay, 1.2f);
        CapeDown.PlayAt(here);
    } else {
        Log::Error("the hero has no sound \"", key, '"');
    }
}

void Vyrn_SFX::Play_Punch() { AudioPlayer::PlayAudio(Punch, Object()->Position(), 0.4f, 1, 1, 50); }

Ref<AudioSource> Vyrn_SFX::Play_ChargePunch(int which) {
    const struct {
        const AudioSelector& Sound;
        float Volume;
    } sounds[] = {{ChargePunch_Start, 0.4f}, {ChargePunch_End, 0.45f}, {ChargePunch_Max, 0.4f}};
    // The table above follows the order of `ChargePunch`; a number outside it must be turned away
    // before it is used as an index.
    if (which < Start || which > Max) return {};
    return AudioPlayer::PlayAudio(sounds[which].Sound, Object()->Position(), sounds[which].Volume, 1, 1, 30);
}

void Vyrn_SFX::Play_ChargePunch_Loop(float weight) {
    if (weight == 0) {
        if (_chargeLoop) AudioPlayer::FadeOut(_chargeLoop, 0.3f, true);
        // Forgotten while it still fades, so the next weight above 0 starts a new loop instead of
        // reviving this one.
        _chargeLoop = nullptr;
        return;
    }
    if (!_chargeLoop) {
        _chargeLoop = AudioPlayer::PlayAudio(ChargePunch_Loop, Object()->Position(), 0.8f, 1, 1, 30, true);
        if (!_chargeLoop) return;
        // The loop lasts while he moves, so it has to travel with him.
        _chargeLoop->Object()->SetParent(Object());
    }
    // With the default ranges a weight of 0.5 gives volume 0.6 and pitch 1.
    _chargeLoop->Volume = Lerp(ChargePunch_Loop_Volume.x, ChargePunch_Loop_Volume.y, weight);
    _chargeLoop->Pitch = Lerp(ChargePunch_Loop_Pitch.x, ChargePunch_Loop_Pitch.y, weight);
}

void Vyrn_SFX::Play_SonicBoom() {
    const bool hasBody = _controller && _controller->AnimatedBody;
    Play_SonicBoom((hasBody ? _controller->AnimatedBody->Object() : Object())->Position());
}
void Vyrn_SFX::Play_SonicBoom(Vec3 from) { AudioPlayer::PlayAudio(SonicBoom, from, 0.75f, 1, 1, 200); }

}  // namespace game
