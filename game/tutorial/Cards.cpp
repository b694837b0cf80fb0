/*
 * Queues the cards in the given order; a key without one is skipped.
 */
#include "game/tutorial/Cards.h"

#include "game/tutorial/InstructionPanelManager.h"

namespace game::cards {

void Show(std::initializer_list<std::string_view> ids) {
    for (const std::string_view id : ids) InstructionPanelManager::Show(id);
}

}  // namespace game::cards
