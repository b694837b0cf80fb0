/*
 * Copies timelines track by track through `Clone`, and derives the duration from the tracks.
 */
#include "engine/timeline/Timeline.h"

namespace engine {

Timeline::Timeline(const Timeline& other) : Length(other.Length) {
    for (const auto& track : other.Tracks) Tracks.push_back(track->Clone());
}

double Timeline::Duration() const {
    // A set length wins even over later clips: with 4, a clip that runs to 5 is cut off there.
    if (Length > 0) return Length;
    double end = 0;
    for (const auto& track : Tracks) {
        for (const ClipSpan& clip : track->Spans()) end = std::max(end, clip.To);
        for (const Marker& marker : track->Markers) end = std::max(end, marker.Time);
    }
    return end;
}

int Timeline::IndexOf(std::string_view name) const {
    for (size_t i = 0; i < Tracks.size(); ++i)
        if (Tracks[i]->Name == name) return int(i);
    // Of equal names the first track counts.
    return -1;
}

}  // namespace engine
