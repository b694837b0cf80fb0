#pragma once
#include "engine/timeline/Track.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/cinematics/subtitles/SubtitleData.h"

namespace game {

/// A line in a sequence.
struct SubtitleClip {
    std::shared_ptr<SubtitleData> subtitleData;
    std::shared_ptr<Sentence> speaker;  ///< For whom one doesn't see.

    double duration() const;  ///< Seconds that it takes to say it.
    std::string SpeakerPrefix(Language language) const;
};

/// Lets the `SubtitlePlayer` say and show the lines of its track. The bound `MouthSync`, if there is one, moves to
/// them.
class SubtitleMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<SubtitleClip>> clips);
    void Paused();
    void Stopped() { Paused(); }
    void Destroyed();

private:
    void BeSilent();
    void ResetMouth();

    int _trackId = 0;
    Ref<MouthSync> _mouth;
    double _lastTime = -1;
};

/// Rows of lines:  SubtitleTrack("hero", hero, {{1, 1 + line.duration(), line}})
using SubtitleTrack = TrackOf<SubtitleClip, SubtitleMixerBehaviour>;

}  // namespace game
