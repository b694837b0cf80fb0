#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/flow/SequenceFlowMarker.h"

#include <map>
#include <set>

namespace game {

/// Leads the `Director` on its object by the flow markers of its timeline. What waits there goes on when somebody
/// releases it by its key; a release that comes too early counts when the marker is reached.
class SequenceFlowController : public Component {
public:
    bool LogFlow = false;
    bool EvaluateOnJump = true;  ///< The picture of the new time is there at once.

    Event<std::string> MarkerReached;              ///< Its label,
    Event<std::string, std::string> Jumped;        ///< from where, to where,
    Event<std::string> WaitStarted, WaitReleased;  ///< and the key.

    void Release() { Release({}); }  ///< Whatever waits, or comes next.
    void Release(std::string_view key);
    void JumpTo(std::string_view label);
    void ResetFlow();
    void CacheMarkers();  ///< When markers have changed; a new timeline is noticed.

    double GetMarkerTime(std::string_view label) const;  ///< −1: there is none.
    bool HasMarker(std::string_view label) const { return GetMarkerTime(label) >= 0; }
    bool IsWaiting() const { return _active >= 0 && !_released; }
    std::string WaitKey() const { return IsWaiting() ? Active().Marker.holdKey : ""; }
    std::string WaitLabel() const { return IsWaiting() ? Active().Label : ""; }
    int CurrentLap() const { return _lap; }  ///< Jumps back that the present loop has made.
    Ref<engine::Director> Director() const { return _director; }

private:
    struct FlowMarkerEntry {
        SequenceFlowMarker Marker;
        double Time;
        std::string Label;
    };

    void OnCreated() override { _director = Object()->Get<engine::Director>(); }
    void OnEnabled() override { ResetFlow(); }
    void OnLateFrame() override;

    const FlowMarkerEntry& Active() const { return _markers[size_t(_active)]; }
    int TimelineId() const;
    void Pass(int index);
    void Loop();
    void Hold();
    bool BeginWait(int index);  // false: who was told of it has ended it
    bool ConsumePreRelease();
    void ExitWait();
    void ClearWait();
    void JumpToLabel(std::string_view from, std::string_view target);
    void SetTime(double seconds);
    template <class... Parts>
    void Tell(const Parts&... parts) const;

    Ref<engine::Director> _director;
    int _timeline = 0;                      // whose markers these are
    std::vector<FlowMarkerEntry> _markers;  // by time
    std::map<std::string, int> _byLabel;
    double _lastTime = -1;  // up to there all markers were passed

    int _active = -1;  // the loop or hold that waits
    bool _released = false, _pausedForHold = false;
    int _lap = 0;
    std::set<std::string> _preReleasedKeys;
    bool _releaseAnyPending = false;
};

}  // namespace game
