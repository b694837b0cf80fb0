#pragma once
#include "game/foundation/chance/ShuffleBag.h"
#include "game/session/catalogue/VyrnInteractionData.h"

#include <span>

namespace game {

/// Picks among the interactions that are unlocked, each once before any comes again.
class UnlockedInteractionPool {
public:
    std::shared_ptr<VyrnInteractionData> GetNext(std::span<const std::shared_ptr<VyrnInteractionData>> interactions);

private:
    ShuffleBag<std::shared_ptr<VyrnInteractionData>> _bag;
    int _count = -1;  // of those that it was filled with
};

}  // namespace game
