/*
 * Chooses one option by weight and destroys the targets of the others. Without a key the choice is
 * a weighted draw; with one, it is the next entry of a shuffled list shared by the objects with
 * that key.
 */
#include "game/foundation/scenery/RandomDestroy.h"

#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

namespace game {

void RandomDestroy::OnCreated() {
    if (Options.empty()) return;
    const size_t kept = Choose();
    for (size_t i = 0; i < Options.size(); ++i)
        if (i != kept && Options[i].Target) Destroy(Options[i].Target);
    if (SetActiveTheRemaining && Options[kept].Target) Options[kept].Target->SetActive(true);
    Destroy(Ref<Component>(this));
}

// The shared list was made from another object's options, perhaps, so its index is limited to
// those of this one.
size_t RandomDestroy::Choose() const { return Key.empty() ? Draw() : std::min(TakeTurn(), Options.size() - 1); }

size_t RandomDestroy::Draw() const {
    int total = 0;
    for (const DestroyOption& option : Options) total += option.Weight;
    int rest = Random::Range(0, total);
    // With weights 1 and 3, a draw of 0 keeps the first option and 1 to 3 the second.
    for (size_t i = 0; i < Options.size(); ++i)
        if ((rest -= Options[i].Weight) < 0) return i;
    return 0;
}

size_t RandomDestroy::TakeTurn() const {
    std::vector<size_t>& order = ShuffleMemory[Key];
    if (order.empty()) {
        // Weights 2 and 1 give 0, 0, 1 before shuffling. The order is then kept, and repeats after
        // its last entry.
        for (size_t i = 0; i < Options.size(); ++i)
            for (int time = 0; time < Options[i].Weight; ++time) order.push_back(i);
        if (order.empty()) return 0;
        Random::Shuffle(order);
    }
    size_t& next = MemoryPointer[Key];
    const size_t turn = next;
    next = (next + 1) % order.size();
    return order[turn];
}

}  // namespace game
