#pragma once
#include <cstdint>
#include <memory_resource>
#include <optional>
#include <unordered_map>
#include <vector>

namespace game {

/// Gives things known by a number consecutive places in somebody's arrays. It takes memory only when there are more of
/// them than ever before.
class SlotTable {
public:
    explicit SlotTable(int capacity);

    int Count() const { return int(_idOfSlot.size()); }
    /// The place behind all others. None when it has that number already.
    std::optional<int> Add(uint64_t id);
    /// The place that is free now. What stands at place `Count()` must move there, unless it is the same.
    std::optional<int> Remove(uint64_t id);
    void Clear();

private:
    std::pmr::unsynchronized_pool_resource _memory;
    std::pmr::unordered_map<uint64_t, int> _slotOfId{&_memory};
    std::vector<uint64_t> _idOfSlot;
};

}  // namespace game
