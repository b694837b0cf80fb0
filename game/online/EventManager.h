#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string>
#include <vector>

namespace game {

/// The event that the game's authors run just now, a season or a feast: its name comes from the backend, at most once a
/// day, and switches on what belongs to it.
class EventManager : public Component {
public:
    struct SingleEvent {
        std::string EventName;
        Event<> OnEventEnter;
    };
    std::string currentEvent;  ///< Empty: a day like others.
    std::vector<SingleEvent> events;

    static constexpr const char *NAME_KEY = "_INTERNAL_SAVED_EVENT", *CHECKED_KEY = "_INTERNAL_EVENT_LAST_CHECKED";

private:
    void OnStarted() override { CheckLiveEvent(); }

    void CheckLiveEvent();
    Routine FetchLiveEvent();
    void EnterLiveEvent(std::string_view name);
};

}  // namespace game
