#include "engine/platform/Files.h"

#include <gtest/gtest.h>

#include <stdlib.h>

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    if (const char* shared = getenv("VANTREL_TEST_USER")) {     // a test that starts another process
        engine::Files::SetUser(shared);
        return RUN_ALL_TESTS();
    }
    char folder[] = "/tmp/vantrel-tests-XXXXXX";                // nobody's preferences
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    engine::Files::SetUser(folder);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
