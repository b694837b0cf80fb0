#include "game/foundation/assets/LayerDatabase.h"

#include <gtest/gtest.h>

/// Before each test, as the game does before its first scene: who looks for a mask too early never finds it.
struct LayersComeFirst : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { game::LayerDatabase::Initialize(); }
};
static const bool AreComing = (testing::UnitTest::GetInstance()->listeners().Append(new LayersComeFirst), true);
