#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <deque>
#include <memory>
#include <span>

namespace game {

class InstructionData;
class InstructionPanel;

/// Shows cards that explain how something is done, one after another. The world waits until the last one is read.
class InstructionPanelManager : public Component, public OnlyOne<InstructionPanelManager> {
public:
    Ref<InstructionPanel> PanelPreset;
    Ref<SceneObject> Parent;  ///< Where cards lie; none: on its own object.
    // Real seconds.
    float fadeInDuration = 0.25f, fadeOutDuration = 0.2f, timeInBetween = 0.3f;
    bool pauseGameWhileShowing = true;

    static void Show(std::shared_ptr<InstructionData> card);
    static void Show(std::string_view key);  ///< Nothing for an unknown card.
    static bool IsShowing() { return Instance() && Instance()->currentPanel; }
    static bool IsBusy() { return Instance() && Instance()->queueRoutine; }  ///< Until the last one is read.
    static void ClearAll();

    void Enqueue(std::shared_ptr<InstructionData> card);
    void ClearAllPanels();

private:
    void OnEnabled() override { ShowNext(); }
    void OnDisabled() override { queueRoutine.Stop(); }

    void ShowNext();
    void ApplyPause(bool paused);
    Routine ShowQueue();
    Routine ShowCard(std::shared_ptr<InstructionData> card);

    std::deque<std::shared_ptr<InstructionData>> pending;
    Ref<InstructionPanel> currentPanel;
    RoutineHandle queueRoutine;
};

}  // namespace game
