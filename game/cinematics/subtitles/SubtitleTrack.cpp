/*
 * Joins the lines of all clips that have weight into one text each frame and hands it to the
 * SubtitlePlayer under the track's id, together with one voice and its time. A bound mouth gets
 * that same voice and time. Frame stores the id and the mouth, and the pausing and ending methods
 * rely on both. When the weights fade out, text and voice are withdrawn.
 */
#include "game/cinematics/subtitles/SubtitleTrack.h"

#include "engine/core/Text.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"

namespace game {

double SubtitleClip::duration() const {
    constexpr double WithoutVoice = 5;
    return subtitleData && subtitleData->audioClip ? subtitleData->audioClip->Length() : WithoutVoice;
}

std::string SubtitleClip::SpeakerPrefix(Language language) const {
    constexpr int NameOnly = -1;
    return speaker ? SubtitlePlayer::SpeakerStyles(speaker->ToShow(language), NameOnly) : std::string();
}

void SubtitleMixerBehaviour::ResetMouth() {
    if (_mouth) _mouth->ResetMouthSync();
}

void SubtitleMixerBehaviour::Frame(const TrackFrame& frame, std::span<ClipInput<SubtitleClip>> clips) {
    constexpr double Standing = 1e-5;   // seconds; less than that is no playing
    constexpr float Heard = 0.001f;     // of all weights together
    constexpr const char* Both = "  ";  // between two who speak at once
    _trackId = frame.TrackId;
    // The old mouth is reset before the new one replaces it, or it would be left in its last pose.
    if (const Ref<MouthSync> bound = frame.As<MouthSync>(); bound != _mouth) {
        ResetMouth();
        _mouth = bound;
    }
    // Time must also have moved on: a frame at 2.0 after one at 2.0, or after a jump back, counts
    // as standing still even if the sequence is playing.
    const bool isPlaying = frame.Playing && frame.Time > _lastTime + Standing;
    _lastTime = frame.Time;
    const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance();
    if (!player) return;

    std::string text;
    const ClipInput<SubtitleClip>* spoken = nullptr;
    float total = 0;
    for (const ClipInput<SubtitleClip>& input : clips) {
        if (input.Weight <= 0) continue;
        total += input.Weight;
        const std::shared_ptr<SubtitleData>& data = input.Clip.subtitleData;
        if (!data) continue;
        const std::string line = data->GetSubtitleUsingTime(float(input.Time), player->language);
        if (!line.empty()) text += Concat(text.empty() ? "" : Both, input.Clip.SpeakerPrefix(player->language), line);
        // The first weighted clip with a voice wins. In a crossfade both texts show, but a track
        // has only one voice.
        if (!spoken && data->audioClip) spoken = &input;
    }
    // Clips without data count in the total too, so such a clip goes on below with an empty text
    // and no voice.
    if (total <= Heard) {
        BeSilent();
        return;
    }
    player->SetTimelineText(_trackId, text);
    const std::shared_ptr<SoundClip> voice = spoken ? spoken->Clip.subtitleData->audioClip : nullptr;
    const float time = spoken ? float(spoken->Time) : 0;
    player->SyncTimelineAudio(_trackId, voice, time, isPlaying);
    if (_mouth && voice) _mouth->QueueTimelineData(voice, time, isPlaying ? frame.Delta : -1);
}

void SubtitleMixerBehaviour::BeSilent() {
    if (const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance()) {
        player->SetTimelineText(_trackId, {});
        player->StopTimelineAudio(_trackId);
    }
    ResetMouth();
}

void SubtitleMixerBehaviour::Paused() {
    if (const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance()) {
        player->SetTimelineText(_trackId, {});
        player->PauseTimelineAudio(_trackId);
    }
    ResetMouth();
    // Below any time of a sequence, so the first frame after a pause counts as playing even at
    // time 0.
    _lastTime = -1;
}

void SubtitleMixerBehaviour::Destroyed() {
    BeSilent();
    _mouth = nullptr;
    if (const Ref<SubtitlePlayer> player = SubtitlePlayer::Instance()) player->EndTimelineAudio(_trackId);
}

}  // namespace game
