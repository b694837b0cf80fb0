/*
 * Finds instruction cards by key in a single asset that is loaded on first use. Lookups go through
 * a map built at the first search, while the lists of cards and keys walk the entries themselves.
 * TryGet is the quiet way to ask, and Get adds a warning that tells why nothing came.
 */
#include "game/tutorial/InstructionHolder.h"

#include "engine/core/Log.h"
#include "engine/scene/Resources.h"

#include <algorithm>

namespace game {

std::shared_ptr<InstructionHolder> InstructionHolder::Instance() {
    static std::shared_ptr<InstructionHolder> instance;
    // Only a successful load is kept; after a failure the next call tries again.
    if (instance) return instance;
    instance = Resources::Load<InstructionHolder>(AssetName);
    if (!instance) Log::Error("there is no ", AssetName, " to find cards in");
    return instance;
}

std::span<const InstructionHolder::Entry> InstructionHolder::Entries() {
    const std::shared_ptr<InstructionHolder> holder = Instance();
    return holder ? std::span<const Entry>(holder->entries) : std::span<const Entry>();
}

void InstructionHolder::RebuildCache() {
    // The map points into entries, so adding or removing entries after this would leave its
    // pointers stale. emplace keeps the first of two equal keys.
    for (const Entry& entry : entries)
        if (!entry.Key.empty() && !_byKey.emplace(entry.Key, &entry).second)
            Log::Warning("two cards are called ", entry.Key, "; the first one counts");
}

const InstructionHolder::Entry* InstructionHolder::Find(std::string_view key) {
    if (_byKey.empty()) RebuildCache();
    const auto found = _byKey.find(key);
    return found == _byKey.end() ? nullptr : found->second;
}

bool InstructionHolder::TryGet(std::string_view key, std::shared_ptr<InstructionData>& card) {
    // Emptied first, so that a failed search never leaves the caller with an earlier card.
    card = nullptr;
    const std::shared_ptr<InstructionHolder> holder = key.empty() ? nullptr : Instance();
    if (const Entry* entry = holder ? holder->Find(key) : nullptr) card = entry->Data;
    return card != nullptr;
}

bool InstructionHolder::Contains(std::string_view key) {
    std::shared_ptr<InstructionData> card;
    return TryGet(key, card);
}

std::shared_ptr<InstructionData> InstructionHolder::Get(std::string_view key) {
    std::shared_ptr<InstructionData> card;
    // Tells an entry without data from a key that is not there; an empty key stays silent.
    if (!TryGet(key, card) && !key.empty() && Instance())
        Log::Warning(Instance()->Find(key) ? "nothing stands on the card " : "there is no card ", key);
    return card;
}

std::vector<std::shared_ptr<InstructionData>> InstructionHolder::GetAll() {
    std::vector<std::shared_ptr<InstructionData>> cards;
    // Compares the cards, not their keys: one card under two keys is listed once, at its first
    // place.
    for (const Entry& entry : Entries())
        if (entry.Data && std::ranges::find(cards, entry.Data) == cards.end()) cards.push_back(entry.Data);
    return cards;
}

std::vector<std::string> InstructionHolder::GetKeys() {
    std::vector<std::string> keys;
    for (const Entry& entry : Entries())
        if (!entry.Key.empty() && std::ranges::find(keys, entry.Key) == keys.end()) keys.push_back(entry.Key);
    return keys;
}

}  // namespace game
