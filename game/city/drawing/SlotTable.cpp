/*
 * Keeps the same pairing both ways, number to slot and slot to number, so that a removal can fill
 * the gap with the last entry and the slots in use stay 0 to Count() - 1.
 */
#include "game/city/drawing/SlotTable.h"

namespace game {

SlotTable::SlotTable(int capacity) {
    _slotOfId.reserve(size_t(capacity));
    _idOfSlot.reserve(size_t(capacity));
}

std::optional<int> SlotTable::Add(uint64_t id) {
    const int slot = Count();
    if (!_slotOfId.try_emplace(id, slot).second) return {};
    _idOfSlot.push_back(id);
    return slot;
}

std::optional<int> SlotTable::Remove(uint64_t id) {
    const auto found = _slotOfId.find(id);
    if (found == _slotOfId.end()) return {};
    const int slot = found->second;
    _slotOfId.erase(found);
    const uint64_t last = _idOfSlot.back();
    _idOfSlot.pop_back();
    // The last entry itself went; writing it back below would revive its number.
    if (slot == Count()) return slot;
    _idOfSlot[size_t(slot)] = last;
    _slotOfId[last] = slot;
    return slot;
}

void SlotTable::Clear() {
    _slotOfId.clear();
    _idOfSlot.clear();
}

}  // namespace game
