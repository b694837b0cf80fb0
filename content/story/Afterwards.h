#pragma once

namespace game {
class GameLoadManager;
}

namespace content {

/// What the story leaves in the city. Nobody points it out.
void AddWhatStays(game::GameLoadManager& session);

}  // namespace content
