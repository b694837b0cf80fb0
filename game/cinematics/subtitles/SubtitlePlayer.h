#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "game/cinematics/subtitles/SubtitleData.h"
#include "game/language/Language.h"

#include <map>

namespace game {

/// Whose words the player wants to read.
enum class SubtitleMode { Off, Cutscene, Gameplay, Both };

/// Plays what is said in the streets, keeps the voices of sequences in step with them, and shows the last two lines of
/// both. One belongs to each scene that is played. Callers may meet none: then nobody reads anything.
class SubtitlePlayer : public DispatchedBehaviour, public OnlyOne<SubtitlePlayer> {
public:
    static constexpr const char* LANG_KEY = "SubtitleLanguage";

    /// A line that is being said.
    struct CurrentSubtitle {
        std::shared_ptr<Sentence> speaker;  ///< None: it needs no name.
        int speakerStyle = -1;
        std::shared_ptr<SubtitleData> subtitle;
        Ref<AudioSource> audioSource;
        bool DestroyAudioSource = false;  ///< It was made for this line.

        std::string GetSpeakerPrefix(Language language) const;
        bool IsFromStreet() const { return speakerStyle >= 0; }  ///< Nobody misses it.
    };

    // ---- set in content ----

    Ref<Text> text;
    bool autoLoadLanguage = true;
    float VOffset = 0;                  ///< How high the text stands, in canvas units,
    Ref<RectTransform> LowerLetterbox;  ///< above this bar while it shows.

    // ---- what is said ----

    /// From everywhere.
    const CurrentSubtitle* Add(const std::shared_ptr<SubtitleData>& subtitle);
    /// From that source. What it said until then is cut off. Nothing happens without a line or a source.
    const CurrentSubtitle* Add(const std::shared_ptr<SubtitleData>& subtitle, const Ref<AudioSource>& audioSource,
                               std::shared_ptr<Sentence> speaker, int speakerStyle);
    std::span<const CurrentSubtitle> currentSubtitles() const { return _current; }
    /// 0 is somebody in the street, 1 somebody with a gun, others are just named.
    static std::string SpeakerStyles(const std::string& speaker, int style);

    // ---- for tracks of sequences ----

    void SetTimelineText(int mixerId, const std::string& newText);  ///< An empty one ends it.
    /// Plays the clip where the track is. Tracks that don't call it any more fall silent.
    void SyncTimelineAudio(int trackId, const std::shared_ptr<SoundClip>& clip, float time, bool isTimelinePlaying);
    void PauseTimelineAudio(int trackId);
    void StopTimelineAudio(int trackId);
    void EndTimelineAudio(int trackId);  ///< That track is gone, and its voice with it.

    // ---- what the player chose ----

    static void APPLY_SUBTITLE_PROFILE();
    static float FontSizeOf(int size);
    void SetSubtitleFontSize(float size);
    static Language LoadLanguage();
    static void SaveLanguage(Language code);
    void Apply();  ///< The stored language counts from now on.
    game::SubtitleMode SubtitleMode = game::SubtitleMode::Both;
    Language language = Language::EN;

private:
    struct TimelineAudioChannel {
        Ref<AudioSource> source;
        double lastSync = 0;  // real time
    };

    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override;

    const CurrentSubtitle* Begin(CurrentSubtitle line);
    bool IsOver(const CurrentSubtitle& line) const;
    bool IsNear(const CurrentSubtitle& line) const;
    TimelineAudioChannel& ChannelOf(int trackId);
    void PauseForgottenTracks();
    void RebuildText();
    void Place();

    std::vector<CurrentSubtitle> _current;  // the newest last
    std::map<int, std::string> _timelineTexts;
    std::map<int, TimelineAudioChannel> _channels;
    std::string _composed, _shown;
    Ref<Transform> _camera;
};

}  // namespace game
