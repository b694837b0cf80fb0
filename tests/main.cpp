#include "engine/platform/Files.h"

#include <gtest/gtest.h>

#include <stdlib.h>

#include <string_view>

[[noreturn]] void StorePreferencesUntilKilled();

int main(int count, char** arguments) {
    if (count == 3 && std::string_view(arguments[1]) == "--victim") {  // started by the test that kills it
        engine::Files::SetUser(arguments[2]);
        StorePreferencesUntilKilled();
    }
    testing::InitGoogleTest(&count, arguments);
    char folder[] = "/tmp/vantrel-tests-XXXXXX";  // nobody's preferences
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    engine::Files::SetUser(folder);
    // The software renderer draws in this thread: on a busy machine its helpers keep small pictures waiting for seconds.
    setenv("LP_NUM_THREADS", "0", false);
    const int result = RUN_ALL_TESTS();
    std::error_code busy;  // the last preferences may still be on their way to the disk
    std::filesystem::remove_all(folder, busy);
    return result;
}
