/*
 * Queues instruction cards and shows them one at a time from a single routine. Each request joins
 * the queue and starts the routine if none runs; the routine pauses the game, if set to, and takes
 * cards until the queue is empty. Clearing empties the queue and stops the routine, while
 * disabling only stops it, so waiting cards return on enabling.
 */
#include "game/tutorial/InstructionPanelManager.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/tutorial/InstructionHolder.h"
#include "game/tutorial/InstructionPanel.h"

namespace game {

void InstructionPanelManager::Show(std::shared_ptr<InstructionData> card) {
    if (Instance())
        Instance()->Enqueue(std::move(card));
    else
        Log::Error("nobody shows cards here");
}

void InstructionPanelManager::Show(std::string_view key) {
    if (std::shared_ptr<InstructionData> card = InstructionHolder::Get(key)) Show(std::move(card));
}

void InstructionPanelManager::ClearAll() {
    if (Instance()) Instance()->ClearAllPanels();
}

void InstructionPanelManager::Enqueue(std::shared_ptr<InstructionData> card) {
    if (!card) return;
    pending.push_back(std::move(card));
    ShowNext();
}

void InstructionPanelManager::ClearAllPanels() {
    pending.clear();
    queueRoutine.Stop();
}

/// What still waits comes as soon as cards can be shown again.
void InstructionPanelManager::ShowNext() {
    // A running routine picks up new cards by itself; a second one would lay two cards over each
    // other.
    if (!queueRoutine && !pending.empty() && IsActiveAndEnabled()) StartRoutine(queueRoutine, ShowQueue());
}

void InstructionPanelManager::ApplyPause(bool paused) {
    if (pauseGameWhileShowing) TavroTimeManager::SetInternalPause(paused, this);
}

Routine InstructionPanelManager::ShowQueue() {
    ApplyPause(true);
    // Tied to the scope, so the pause also ends if the routine is cut off between cards.
    const Finally goOn([this] { ApplyPause(false); });
    while (!pending.empty()) {
        const std::shared_ptr<InstructionData> card = pending.front();
        pending.pop_front();
        co_await ShowCard(card);
        // Also waited after the last card: the pause lasts that much longer, and a card queued
        // meanwhile follows without a gap in it.
        co_await RealSeconds(timeInBetween);
    }
}

Routine InstructionPanelManager::ShowCard(std::shared_ptr<InstructionData> card) {
    const Ref<SceneObject> object =
        Instantiate(Ref<SceneObject>(PanelPreset->Object()), Parent ? Parent : Ref<SceneObject>(Object()));
    const Ref<InstructionPanel> panel = object->Get<InstructionPanel>();
    currentPanel = panel;
    // Object and panel are captured by value, so the cleanup does not depend on currentPanel.
    const Finally away([=, this] {
        if (panel) panel->StopVideo();
        Destroy(object);
        currentPanel = nullptr;
    });
    panel->Init(*card);
    // Lays the card out before the film is asked to play.
    Canvas::UpdateAll();
    co_await EndOfFrame();
    panel->PlayVideo();
    co_await panel->AnimateIn(fadeInDuration);
    // The panel may have been destroyed during a wait, hence the test before each further step.
    if (panel) co_await panel->WaitForOkay();
    if (panel) co_await panel->AnimateOut(fadeOutDuration);
}

}  // namespace game
