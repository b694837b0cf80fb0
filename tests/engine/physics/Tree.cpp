/*
 * Compares the tree with a plain map that holds the same bounds, while a random choice adds,
 * removes or moves one of 200 items per round. Every twentieth round both are asked what lies in a
 * random region, the map by testing each box. The map also keeps the leaf that Add returned, which
 * Remove and Move need.
 */
#include "engine/physics/shapes/Tree.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

using namespace engine;
using engine::physics::Box, engine::physics::Tree;

/// Things come, go, creep and jump. Nothing is ever lost, and without slack nothing is found beside its bounds.
TEST(PhysicsTree, FindsWhatLiesInARegion) {
    // Without a seed the generator gives the same sequence in each run, so a failing round can be
    // repeated.
    std::mt19937 randomness;
    const auto pick = [&](float from, float to) { return std::uniform_real_distribution(from, to)(randomness); };
    const auto anywhere = [&](float range) { return Vec3(pick(0, range), pick(0, range), pick(0, range)); };
    for (const float slack : {0.f, 0.25f}) {
        Tree<const int*> tree;
        std::map<const int*, std::pair<int32_t, Box>> all;
        // Just the addresses matter, as names for the items; the values are never read.
        const int names[200]{};
        for (int round = 0; round < 20000; ++round) {
            const int* one = &names[randomness() % std::size(names)];
            const auto found = all.find(one);
            if (found == all.end()) {
                const Box bounds = Box::Around(anywhere(100), anywhere(5));
                all[one] = {tree.Add(one, bounds), bounds};
            } else if (auto& [leaf, bounds] = found->second; randomness() % 20 == 0) {
                tree.Remove(leaf);
                all.erase(found);
            } else {
                const bool jumps = randomness() % 10 == 0;
                // Creeping shifts each axis by -0.5 to 0.5, jumping picks a new place; the size
                // stays.
                bounds = Box::Around(jumps ? anywhere(100) : bounds.Center() + anywhere(1) - 0.5f, bounds.HalfSize());
                tree.Move(leaf, bounds, slack);
            }
            if (round % 20) continue;
            const Box region = Box::Around(anywhere(100), anywhere(30));
            std::set<const int*> seen, there;
            // An insertion that fails means that the tree reported an item twice.
            tree.Overlap(region, [&](const int* item) { EXPECT_TRUE(seen.insert(item).second); });
            for (const auto& [item, place] : all)
                if (place.second.Overlaps(region)) there.insert(item);
            // Slack may bring in neighbours, so there the tree may find more than the map but
            // never less; without slack both must agree.
            ASSERT_TRUE(std::ranges::includes(seen, there)) << "slack " << slack << ", round " << round;
            if (slack == 0) ASSERT_EQ(seen, there) << "round " << round;
        }
    }
}
