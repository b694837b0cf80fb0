#pragma once
// What content writes for a Director: tracks, with rows of clips or markers. Moments that several tracks share are
// named constants, so that one edit moves a cut everywhere.
//
//     constexpr double Cut = 1.5, End = 4;
//     director->Timeline = Timeline(
//         BodyTrack("hero", standIn, {
//             {0,     0.7,   hero::Land()},
//             {0.5,   End,   {hero::Walk(), [](float t) { return Pose{{0, 0, 1.2f * t}}; }}},   // overlap: a fade
//         }),
//         CanvasGroupFadeTrack("title", {
//             {1,     Cut,   {.Target = title}, {.EaseIn = 0.5}},
//         }),
//         MarkerTrack("flow", {
//             {3.5,          Signal(door, &Door::Open)},
//         }));
#include "engine/timeline/Track.h"

namespace engine {

/// It is a value inside its director, so an instantiated copy plays with its own objects: every Ref in a clip, a
/// marker or a capture follows the copy.
class Timeline {
public:
    Timeline() = default;
    template <class... T>
        requires(sizeof...(T) > 0 && (std::is_base_of_v<Track, T> && ...))
    explicit Timeline(T... tracks) {
        (Tracks.push_back(std::make_unique<T>(std::move(tracks))), ...);
    }
    Timeline(const Timeline& other);
    Timeline(Timeline&&) = default;
    Timeline& operator=(Timeline&&) = default;

    std::vector<std::unique_ptr<Track>> Tracks;
    double Length = 0;  ///< Seconds; 0: to the end of the last clip or marker.

    double Duration() const;
    int IndexOf(std::string_view track) const;  ///< -1: none of that name.
};

/// A track that only carries markers.
using MarkerTrack = TrackOf<NoClip>;

}  // namespace engine
