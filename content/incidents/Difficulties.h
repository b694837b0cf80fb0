#pragma once
#include <memory>

namespace game {
class SideQuestDifficultyData;
}

namespace content {

/// How much calls ask of him: while he still learns what to do, in most of the game, and at the end of the story.
enum class Calling { Gentle, Usual, Rough };
std::shared_ptr<game::SideQuestDifficultyData> CallsThatAre(Calling calling);

}  // namespace content
