#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <span>

namespace game {

/// How many of the nearest count.
enum class NearestScoreMode : uint8_t { None, Top1, Top3, Top5 };

/// Finds the nearest of many places. The first one wins among equals; -1: none.
struct NearestSearch {
    static int GetNearestIndex(std::span<const float> scores);
    static int GetNearestIndex(std::span<const Mat4> matrices, Vec3 targetPosition);
    /// The smallest scores in order, 1 to 5 of them. Entries without a score keep -1.
    static void GetNearest(std::span<const float> scores, int count, std::span<int> result);
};

}  // namespace game
