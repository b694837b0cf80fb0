/*
 * Gathers lines from voices started by `Add` and from texts that sequences set, and shows at most
 * two of them. `UpdateMe` first drops the voices that are over, then rebuilds the text from the
 * rest, pauses sequence voices whose track has gone quiet and places the text. Sequence voices
 * have a channel for each track id, apart from the spoken lines, and `SyncTimelineAudio` must be
 * called steadily to keep one playing. The language takes the way through the preferences:
 * `SaveLanguage` writes it and `Apply` reads it back.
 */
#include "game/cinematics/subtitles/SubtitlePlayer.h"

#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "game/cinematics/SequenceManager.h"
#include "game/language/LanguageInfo.h"
#include "game/session/GameManager.h"
#include "game/settings/GO_GameSettings.h"

#include <algorithm>

namespace game {

static constexpr float OutOfStep = 0.1f, NearlyOver = 0.05f;  // seconds of a clip
static constexpr double Forgotten = 0.15;                     // seconds without a call from its track

void SubtitlePlayer::OnCreated() {
    if (IsSurplus()) Destroy(Object());
}

void SubtitlePlayer::OnStarted() {
    Watch::Add("subtitles", this, [this] { return _shown; });
    APPLY_SUBTITLE_PROFILE();
    if (const Ref<Camera> camera = GameManager::IsInitiated() ? GameManager::Instance()->MainCamera : Camera::Main())
        _camera = camera->Object();
    if (autoLoadLanguage) Apply();
}

void SubtitlePlayer::UpdateMe() {
    // Must come before the lines are erased, because the line holds the reference by which the
    // finished voice's object is found.
    for (const CurrentSubtitle& line : _current)
        if (line.DestroyAudioSource && line.audioSource && !line.audioSource->IsPlaying())
            Destroy(line.audioSource->Object());
    std::erase_if(_current, [this](const CurrentSubtitle& line) { return IsOver(line); });
    RebuildText();
    PauseForgottenTracks();
    Place();
}

// ---- what is said ----

const SubtitlePlayer::CurrentSubtitle* SubtitlePlayer::Add(const std::shared_ptr<SubtitleData>& subtitle) {
    // This voice gets an object of its own, which `UpdateMe` destroys when it falls silent. The
    // same flag exempts the line from the distance checks.
    if (!subtitle) return nullptr;
    const Ref<AudioSource> source = NewObject("voice of " + subtitle->Name, Object())->Add<AudioSource>();
    source->Resource = subtitle->audioClip;
    return Begin({.subtitle = subtitle, .audioSource = source, .DestroyAudioSource = true});
}

const SubtitlePlayer::CurrentSubtitle* SubtitlePlayer::Add(const std::shared_ptr<SubtitleData>& subtitle,
                                                           const Ref<AudioSource>& audioSource,
                                                           std::shared_ptr<Sentence> speaker, int speakerStyle) {
    if (!subtitle || !audioSource) return nullptr;
    audioSource->Resource = subtitle->audioClip;
    return Begin({std::move(speaker), speakerStyle, subtitle, audioSource});
}

const SubtitlePlayer::CurrentSubtitle* SubtitlePlayer::Begin(CurrentSubtitle line) {
    line.audioSource->Play();
    // A source speaks one line at a time. The older line would otherwise count as playing too, and
    // be shown along with the new one.
    std::erase_if(_current, [&](const CurrentSubtitle& old) { return old.audioSource == line.audioSource; });
    // The pointer lasts no longer than the line, which `UpdateMe` removes once its voice is over.
    return &_current.emplace_back(std::move(line));
}

/// Also when nobody can hear him any more.
bool SubtitlePlayer::IsOver(const CurrentSubtitle& line) const {
    const Ref<AudioSource>& source = line.audioSource;
    if (!source || !source->IsPlaying()) return true;
    // Without a camera, distance ends nothing.
    return !line.DestroyAudioSource && _camera &&
           Distance(_camera->Position(), source->Object()->Position()) > source->MaxDistance;
}

/// Who is farther off is heard, not read, unless he means everybody.
bool SubtitlePlayer::IsNear(const CurrentSubtitle& line) const {
    constexpr float Near = 40;
    // A voice that carries 100 is read up to 50. One that carries 30 passes here up to 40, but
    // `IsOver` has already ended it beyond 30.
    return line.DestroyAudioSource || !_camera ||
           Distance(_camera->Position(), line.audioSource->Object()->Position()) <
               std::max(Near, line.audioSource->MaxDistance / 2);
}

std::string SubtitlePlayer::SpeakerStyles(const std::string& speaker, int style) {
    // Without a name there is no prefix at all, not even the colon.
    if (speaker.empty()) return speaker;
    if (style == 0) return Concat("<color=#FFD98A><b>", speaker, "</b></color>   ");
    if (style == 1) return Concat("<color=#FF7A6B><b>", speaker, "</b></color>   ");
    return speaker + ": ";
}

std::string SubtitlePlayer::CurrentSubtitle::GetSpeakerPrefix(Language language) const {
    return SpeakerStyles(speaker ? speaker->ToShow(language) : std::string(), speakerStyle);
}

// ---- sequences ----

void SubtitlePlayer::SetTimelineText(int mixerId, const std::string& newText) {
    // An empty text removes the entry, so a track that shows nothing takes up no line.
    if (newText.empty())
        _timelineTexts.erase(mixerId);
    else
        _timelineTexts[mixerId] = newText;
    RebuildText();
}

SubtitlePlayer::TimelineAudioChannel& SubtitlePlayer::ChannelOf(int trackId) {
    TimelineAudioChannel& channel = _channels[trackId];
    if (!channel.source) channel.source = NewObject(Concat("voice of track ", trackId), Object())->Add<AudioSource>();
    return channel;
}

// Makes the track's voice follow the sequence: it changes the clip if needed, then starts, pauses
// or moves the source according to how far it is from `time`.
void SubtitlePlayer::SyncTimelineAudio(int trackId, const std::shared_ptr<SoundClip>& clip, float time,
                                       bool isTimelinePlaying) {
    if (!clip) {
        StopTimelineAudio(trackId);
        return;
    }
    TimelineAudioChannel& channel = ChannelOf(trackId);
    // `PauseForgottenTracks` measures from here, so a call that finds the voice in step still
    // counts.
    channel.lastSync = Time::RealNow();
    AudioSource& source = *channel.source;
    if (source.Resource != clip) {
        source.Stop();
        source.Resource = clip;
    }
    const float length = clip->Length(), at = std::clamp(time, 0.f, length);
    // Small differences are left alone, since moving the voice for each of them would be heard.
    const bool isOff = std::fabs(source.ClipTime() - at) > OutOfStep;
    if (!isTimelinePlaying) {
        if (source.IsPlaying()) source.Pause();
        // Stays a little before the end: at 5 s of a clip of 5 s, the paused voice is put at 4.95.
        if (isOff) source.SetClipTime(std::min(at, std::max(0.f, length - NearlyOver)));
    } else if (source.IsPlaying()) {
        if (isOff) source.SetClipTime(at);
    } else if (at < length - NearlyOver) {
        source.SetClipTime(at);
        source.Play();
    }
}

void SubtitlePlayer::PauseTimelineAudio(int trackId) {
    const auto channel = _channels.find(trackId);
    if (channel != _channels.end() && channel->second.source && channel->second.source->IsPlaying())
        channel->second.source->Pause();
}

// The channel and its source stay for the next clip of the track; `EndTimelineAudio` is what
// removes them.
void SubtitlePlayer::StopTimelineAudio(int trackId) {
    const auto channel = _channels.find(trackId);
    if (channel == _channels.end() || !channel->second.source) return;
    channel->second.source->Stop();
    channel->second.source->Resource = nullptr;
}

void SubtitlePlayer::EndTimelineAudio(int trackId) {
    const auto channel = _channels.find(trackId);
    if (channel == _channels.end()) return;
    if (channel->second.source) Destroy(channel->second.source->Object());
    _channels.erase(channel);
}

void SubtitlePlayer::PauseForgottenTracks() {
    // Pausing looks the channel up without adding or removing any, so the loop over the map stays
    // valid.
    for (auto& [trackId, channel] : _channels)
        if (Time::RealNow() - channel.lastSync > Forgotten) PauseTimelineAudio(trackId);
}

// ---- what one reads ----

void SubtitlePlayer::RebuildText() {
    constexpr size_t Most = 2;
    std::vector<std::string> lines;  // the newest last
    const auto addLine = [&lines](std::string_view prefix, std::string_view line) {
        if (line.empty()) return;
        std::string whole = Concat(prefix, line);
        // The earlier copy goes, so the line moves to the newest place: A, B, A becomes B, A.
        std::erase(lines, whole);  // two who say the same
        lines.push_back(std::move(whole));
    };
    using enum game::SubtitleMode;
    const auto addSpoken = [&](bool inStreet) {
        for (const CurrentSubtitle& line : _current)
            if (line.IsFromStreet() == inStreet && line.audioSource && line.audioSource->IsPlaying() && IsNear(line))
                addLine(line.GetSpeakerPrefix(language),
                        line.subtitle->GetSubtitleUsingTime(line.audioSource->ClipTime(), language));
    };
    if (SubtitleMode == Gameplay || SubtitleMode == Both) {
        // The order of adding decides what survives the limit of two: calls from the street go
        // first, then other spoken lines, and texts of sequences are the last to be dropped.
        if (!SequenceManager::IsDark()) addSpoken(true);
        addSpoken(false);  // the hero's own words stay, whoever calls out meanwhile
    }
    if (SubtitleMode == Cutscene || SubtitleMode == Both)
        for (const auto& [trackId, line] : _timelineTexts) addLine({}, line);
    _composed.clear();
    // Of five lines it starts at index 3. The `min` keeps the unsigned difference from wrapping
    // when there are fewer than two.
    for (size_t i = lines.size() - std::min(lines.size(), Most); i < lines.size(); ++i)
        _composed.append(_composed.empty() ? "" : "\n").append(lines[i]);
    // An unchanged text isn't set again, though this runs each time `UpdateMe` does.
    if (!text || _composed == _shown) return;
    _shown = _composed;
    text->Set(_shown);
}

/// The lower bar rises from below the screen.
void SubtitlePlayer::Place() {
    if (!text) return;
    float height = VOffset;
    if (LowerLetterbox) {
        const float bar = LowerLetterbox->Size().y;
        // With a bar 100 high, a position of -100 adds nothing, -40 adds 60 and 0 adds the full
        // 100.
        height += std::clamp(LowerLetterbox->AnchoredPosition().y + bar, 0.f, bar);
    }
    text->Object()->Get<RectTransform>()->SetAnchoredPosition({0, height});
}

// ---- what the player chose ----

void SubtitlePlayer::APPLY_SUBTITLE_PROFILE() {
    // Acts on the shared instance, and does nothing while there is none.
    const Ref<SubtitlePlayer> player = Instance();
    if (!player) return;
    player->SubtitleMode = game::SubtitleMode(GO_GameSettings::Get_SubtitleValue());
    player->SetSubtitleFontSize(FontSizeOf(GO_GameSettings::Get_SubtitleSizeValue()));
}

float SubtitlePlayer::FontSizeOf(int size) {
    constexpr float Sizes[] = {13, 16, 19, 22}, Unknown = 16;
    // Size 2 gives 19; -1 or 4 lies outside the table and gives 16.
    return size >= 0 && size < int(std::size(Sizes)) ? Sizes[size] : Unknown;
}

void SubtitlePlayer::SetSubtitleFontSize(float size) {
    if (text) text->SetFontSize(size);
}

Language SubtitlePlayer::LoadLanguage() { return Language(Preferences::Int(LANG_KEY)); }

void SubtitlePlayer::SaveLanguage(Language code) {
    Preferences::Set(LANG_KEY, int(code));
    Preferences::Flush();
    // The value must be stored by now, because `Apply` loads it from the preferences. Without a
    // player it is just saved.
    if (const Ref<SubtitlePlayer> player = Instance()) player->Apply();
}

void SubtitlePlayer::Apply() {
    language = LoadLanguage();
    if (text) text->SetLanguage(std::string(LanguageInfo::TextCode(language)));
    // Voices and their speakers are translated anew here; texts set by sequences stay as they were
    // given.
    RebuildText();
}

}  // namespace game
