#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "engine/scene/Roster.h"
#include "engine/timeline/Timeline.h"

namespace engine {

/// Plays a timeline. What its clips set is shown in every frame until it stops, also while it is paused.
///
/// In one frame all clips that end are told before any that begins, then the mixers see it, then markers are told:
/// each once per pass, also after a jump back, and at a late start those before it too. What a jump forward leaves
/// out is not.
class Director : public Component {
public:
    enum class Wrap { None, Hold, Loop };

    engine::Timeline Timeline;  ///< Replace it only while stopped.
    Wrap AtEnd = Wrap::None;    ///< None shows the last picture for one frame, then stops.
    float Speed = 1;
    bool PlayOnAwake = false;  ///< In its first frame.

    /// Clips and mixers are gone by then, what they set is still there. Never raised inside `Play`, nor when it is
    /// switched off.
    Event<Director&> Stopped;

    /// From 0, or from a time set since it stopped; the first picture is there at once. A paused one goes on.
    void Play();
    void Pause();
    void Resume();
    void Stop();      ///< Done when it returns, unless one of its own clips asks for it.
    void Evaluate();  ///< Shows the present time now; markers wait.

    double Time() const { return _run->Time; }
    void SetTime(double seconds);  ///< A marker at exactly that time is told.
    double Duration() const { return Timeline.Duration(); }
    bool IsPlaying() const { return _run->State == State::Playing; }

    static void StopEnded();              ///< Before the animators; not while the game is paused.
    static void AdvanceAll(float delta);  ///< After them.

private:
    enum class State { Stopped, Playing, Paused };
    struct Run {
        bool On = false;  // while its tree is destroyed its object still reads as active
        Director::State State = State::Stopped;
        double Time = 0, Duration = 0;
        bool TimeSet = false;    // while stopped
        bool Busy = false;       // inside its clips: what would stop it waits until they are through
        bool Beginning = false;  // inside Play: it waits for the next step, so that nobody is told within
        bool StopAsked = false, Silently = false;
        uint32_t Number = 0;                                    // of this play
        bool Ended = false;                                     // its last picture is shown
        uint32_t Shown = 0;                                     // frame in which it began, or ended
        std::vector<std::pair<Track*, const Marker*>> Markers;  // by time
        size_t NextMarker = 0;
    };

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

    void Advance(float delta);
    void Show(float delta);
    void TellMarkers();
    void Tell(const Track& track, const Marker& marker);
    void End(bool silently);

    Fresh<Run> _run;
    static inline Roster<Director> All;
};

}  // namespace engine
