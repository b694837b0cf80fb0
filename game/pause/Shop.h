#pragma once
#include "engine/core/Delegate.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

/// What all that is sold in the pause menu has in common.
class Shop {
public:
    static void SayTooExpensive() {
        MessageBoxInstance::CreateMessageBox(VyrnResource::Data()->NotEnoughCreditsMessage);
    }
    /// Once the player agrees; at once when there is nothing to ask him with.
    static void Ask(bool canAfford, Delegate<void()> buy) {
        if (!canAfford) return SayTooExpensive();
        if (const auto box = MessageBoxInstance::CreateMessageBox(VyrnResource::Data()->PurchaseConfirmMessage))
            box->OnOkayClick = std::move(buy);
        else
            buy();
    }
};

}  // namespace game
