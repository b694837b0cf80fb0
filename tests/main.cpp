#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scene.h"
#include "tests/Journal.h"
#include "tests/Victim.h"

#include <gtest/gtest.h>

#include <stdlib.h>
#include <unistd.h>

#include <cstdio>
#include <string_view>

namespace {

/// A test that ends the program ends it for itself alone, and nobody finds what others have left.
struct Starter : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        while (!engine::Scene::Roots().empty()) DestroyNow(engine::Scene::Roots().front());
        engine::Time::Scale = 1;
        Journal.clear();
        engine::Application::Begin();
    }
};

}  // namespace

int main(int count, char** arguments) {
    if (count == 4 && std::string_view(arguments[1]) == "--victim") Victim::Live(arguments[2], arguments[3]);
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new Starter);
    char folder[] = "/tmp/vantrel-tests-XXXXXX";  // nobody's preferences
    if (!mkdtemp(folder)) return EXIT_FAILURE;
    engine::Files::SetUser(folder);
    // The software renderer draws in this thread: on a busy machine its helpers keep small pictures waiting for
    // seconds.
    setenv("LP_NUM_THREADS", "0", false);
    const int result = RUN_ALL_TESTS();
    engine::Preferences::StoreNow();  // nobody writes there any more
    std::filesystem::remove_all(folder);
    std::fflush(nullptr);
    _exit(result);  // sounds may still be made beside it, and what they need would go first
}
