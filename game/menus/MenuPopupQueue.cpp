/*
 * Greetings for the main menu wait in a list, and a single coroutine shows them one after the
 * other. Enqueue makes the shared object when there is none and starts RunQueue when it isn't
 * running. RunQueue waits until the menu rests, takes out the most urgent request, shows it and
 * holds the next one back until it is closed or its time is up. Cancel reaches what still waits in
 * the list, not what is already shown.
 */
#include "game/menus/MenuPopupQueue.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "game/menus/InitialSetupManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/session/message/MessageBoxInstance.h"

#include <algorithm>

namespace game {

constexpr double CollectWindow = 0.5, GapBetween = 0.35;  // seconds

void MenuPopupQueue::Enqueue(PopupRequest request) {
    if (!request.Show) return;
    if (InitialSetupManager::ShownOnBoot) return Log::Info("no greeting on the first start: ", request.Id);
    if (!_current) _current = engine::NewObject("popups")->Add<MenuPopupQueue>();
    _current->_requests.push_back(std::move(request));
    if (!_current->_running) _current->StartRoutine(_current->_running, _current->RunQueue());
}

void MenuPopupQueue::Cancel(std::string_view id) {
    if (_current) std::erase_if(_current->_requests, [id](const PopupRequest& request) { return request.Id == id; });
}

void MenuPopupQueue::OnDestroyed() {
    if (_current == Ref<MenuPopupQueue>(this)) _current = nullptr;
}

bool MenuPopupQueue::IsMenuAtRest() {
    const Ref<MainMenuManager> menu = MainMenuManager::Instance();
    if (!menu || menu->CurrentScreen() != MenuScreen::MainMenu || menu->IsTransitioning()) return false;
    if (MessageBoxInstance::IsAsking()) return false;
    constexpr float AllThere = 0.9f;  // its lines come after the rest
    return !menu->MainMenuCenterButtons || menu->MainMenuCenterButtons->Alpha > AllThere;
}

// The list must not be empty. Among equals the first is taken: with priorities 1, 5, 5 it is the
// second entry, so equal ones keep the order in which they came.
PopupRequest MenuPopupQueue::TakeHighestPriority() {
    const auto highest = std::ranges::max_element(_requests, {}, &PopupRequest::Priority);
    PopupRequest request = std::move(*highest);
    _requests.erase(highest);
    return request;
}

Routine MenuPopupQueue::RunQueue() {
    // Requests that arrive within this time compete by priority; without it the earliest would be
    // shown first.
    co_await RealSeconds(CollectWindow);
    while (!_requests.empty()) {
        co_await Until([] { return IsMenuAtRest(); });
        if (_requests.empty()) break;  // taken back meanwhile
        const PopupRequest request = TakeHighestPriority();
        if (request.CanShow && !request.CanShow()) continue;
        request.Show();
        if (request.IsBusy) co_await WaitWhileBusy(request);
        co_await RealSeconds(GapBetween);
    }
}

Routine MenuPopupQueue::WaitWhileBusy(PopupRequest request) {
    co_await NextFrame();
    for (float left = request.Timeout; request.IsBusy(); left -= Time::UnscaledDelta()) {
        // With a Timeout of 0 the count runs below zero, but the first test keeps that from ending
        // the wait.
        if (request.Timeout > 0 && left <= 0) {
            Log::Warning("the greeting ", request.Id, " is still open; the next one may come over it");
            co_return;
        }
        co_await NextFrame();
    }
}

}  // namespace game
