#pragma once
#include "engine/audio/SoundClip.h"
#include "game/language/Sentence.h"

namespace game {

/// Something that is said, and the lines to read with it.
class SubtitleData : public DataAsset {
public:
    struct Subtitle {
        float _time = 0;  ///< From which part of the clip on it shows, 0..1.
        std::shared_ptr<Sentence> _subtitle;

        std::string GetSubtitle(Language language) const;
    };

    std::shared_ptr<SoundClip> audioClip;
    std::vector<Subtitle> subtitles;  ///< In their order.

    /// The line at that part of the clip, 0..1; empty before the first.
    std::string GetSubtitle(float normalizedTime, Language language) const;
    std::string GetSubtitleUsingTime(float time, Language language) const;  ///< Seconds.
};

}  // namespace game
