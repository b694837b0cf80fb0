#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <string_view>

namespace game {

class SequenceInstance;

/// All sequences of content, by key.
class SequenceHolder : public DataAsset {
public:
    /// Asleep it waits for `SequenceManager` to wake it. None when there is no such sequence.
    static Ref<SequenceInstance> Spawn(std::string_view key, bool startAsleep) { return nullptr; }
};

}  // namespace game
