/*
 * Finds the line that belongs to a moment of a clip, given as a share of its length or in seconds.
 */
#include "game/cinematics/subtitles/SubtitleData.h"

#include <algorithm>

namespace game {

std::string SubtitleData::Subtitle::GetSubtitle(Language language) const {
    return _subtitle ? _subtitle->ToShow(language) : std::string();
}

std::string SubtitleData::GetSubtitle(float normalizedTime, Language language) const {
    // Needs ascending times: with lines at 0 and 0.4, a time of 0.3 stops at the second and shows
    // the first.
    const auto next =
        std::ranges::find_if(subtitles, [&](const Subtitle& line) { return line._time > normalizedTime; });
    return next == subtitles.begin() ? std::string() : std::prev(next)->GetSubtitle(language);
}

std::string SubtitleData::GetSubtitleUsingTime(float time, Language language) const {
    if (!audioClip) return {};
    // Until the length is known, the start of the clip is assumed.
    const bool isKnown = audioClip->IsLoaded();  // a frame never waits for a voice that is still being made
    return GetSubtitle(isKnown ? time / audioClip->Length() : 0, language);
}

}  // namespace game
