#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// Something that wants to greet the player in the main menu.
struct PopupRequest {
    std::string Id;
    int Priority = 0;               ///< Higher ones come first.
    std::function<bool()> CanShow;  ///< Asked right before; false: it is dropped.
    std::function<void()> Show;
    std::function<bool()> IsBusy;  ///< It is still open.
    float Timeout = 120;           ///< Seconds; 0: it may stay open for ever.
};

/// Shows them one at a time, while the main menu itself is open and rests. None comes on the first start.
class MenuPopupQueue : public Component {
public:
    static void Enqueue(PopupRequest request);
    static void Cancel(std::string_view id);

private:
    void OnDestroyed() override;
    Routine RunQueue();
    Routine WaitWhileBusy(PopupRequest request);
    PopupRequest TakeHighestPriority();
    static bool IsMenuAtRest();

    static inline Ref<MenuPopupQueue> _current;
    std::vector<PopupRequest> _requests;
    RoutineHandle _running;
};

}  // namespace game
