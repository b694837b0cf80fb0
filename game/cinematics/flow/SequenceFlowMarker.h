#pragma once
// Points on the timeline of a sequence at which it waits, repeats itself or goes on elsewhere.
//
//     SequenceFlowTrack("flow", {
//         {2,  SequenceFlowMarker{.label = "again"}},
//         {6,  SequenceFlowMarker{.action = FlowAction::Loop, .loopStart = "again", .holdKey = "door"}},
//     })
#include "engine/timeline/Timeline.h"
#include "game/Game.h"

namespace game {

enum class FlowAction { Cue, Loop, Jump, Hold };
enum class FlowExitAction { Continue, JumpTo, Stop };

/// A thing that is switched when the marker is passed.
struct SequenceFlowObjectState {
    Ref<SceneObject> target;
    bool activeState = true;
};

/// Labels and keys are compared without case and without blanks around them.
struct SequenceFlowMarker {
    std::string label{};
    FlowAction action = FlowAction::Cue;                   ///< A cue is only told.
    std::string loopStart{};                               ///< Label; empty: the beginning.
    std::string holdKey{};                                 ///< What releases a loop or a hold; empty: anything.
    bool releaseImmediately = false;                       ///< A released loop doesn't play to its end.
    int maxLoops = 0;                                      ///< Jumps back until it goes on by itself; 0: never.
    std::string jumpTarget{};                              ///< Label.
    FlowExitAction exitAction = FlowExitAction::Continue;  ///< After a loop or a hold.
    std::string exitTarget{};                              ///< Label.
    std::vector<SequenceFlowObjectState> objectStates{};
};

using SequenceFlowTrack = MarkerTrack;

}  // namespace game
