/*
 * Checks when a cached entry is read and when it is made again. All steps use the same name, so
 * each one's result depends on what the step before has stored, and their order matters. They work
 * in a temporary cache folder; the former one is set again at the end.
 */
#include "content/Kept.h"
#include "engine/platform/Files.h"

#include <gtest/gtest.h>

using namespace content;

/// Another version of the program may have kept something under the same name, and a disk may have been full.
TEST(Kept, OnlyWhatWasMadeOfTheSameByTheSameCodeIsRead) {
    const std::filesystem::path before = engine::Files::Cache(),
                                folder = testing::TempDir() + "kept-" + std::to_string(getpid());
    engine::Files::SetCache(folder);
    Fingerprint ground({"content/city/GroundMap"}), otherCode({"content/city/CityMap"}), otherPlace = ground;
    otherPlace.Add(engine::Vec3(0, 0, 1));
    const auto isMadeAnew = [](const Fingerprint& madeOf) {
        bool isMade = false;
        // The function runs only if Kept makes the content, and so sets the flag.
        EXPECT_EQ(Kept("map", madeOf, [&] { return isMade = true, std::string("pixels"); }), "pixels");
        return isMade;
    };
    EXPECT_TRUE(isMadeAnew(ground));
    EXPECT_FALSE(isMadeAnew(ground));
    EXPECT_TRUE(isMadeAnew(otherCode));
    EXPECT_TRUE(isMadeAnew(otherPlace));
    // The fingerprint still fits the last step, so only the lost byte can cause a new making.
    std::filesystem::resize_file(folder / "map", std::filesystem::file_size(folder / "map") - 1);
    EXPECT_TRUE(isMadeAnew(otherPlace));
    engine::Files::SetCache(before);
    std::filesystem::remove_all(folder);
}
