/*
 * Gives ways and speeds to WordFor and compares the key of the word that comes back, where no word
 * at all counts as an empty key.
 */
#include "content/story/chapter7/Signals.h"

#include <gtest/gtest.h>

namespace content {
namespace {

TEST(Signals, LeadWhoeverCarriesSomethingToTheRoof) {
    struct Case {
        engine::Vec3 Way, Speed;
        const char* Says;
    };
    // Flying along x, 225 towards positive z calls for "left" and towards negative z for "right".
    // The same way at no speed gets no word, and neither does a roof straight ahead.
    for (const Case& c : {Case{{3400, 0, 0}, {60, 0, 0}, ""}, Case{{3400, 0, 225}, {60, 0, 0}, "left"},
                          Case{{3400, 0, -225}, {60, 0, 0}, "right"}, Case{{-300, 0, 170}, {60, 0, 0}, "behind"},
                          Case{{3400, 0, 225}, {0, 0, 0}, ""}, Case{{50, -190, 0}, {60, 0, 0}, "down"},
                          Case{{50, -10, 0}, {0, 0, 0}, ""}}) {
        const RadioWord* word = WordFor(c.Way, c.Speed);
        EXPECT_STREQ(word ? word->Key : "", c.Says) << c.Way.x << " " << c.Way.z;
    }
}

}  // namespace
}  // namespace content
