#include "content/destruction/Rubble.h"

#include "engine/physics/CharacterCapsule.h"
#include "engine/render/MeshData.h"

#include <gtest/gtest.h>

namespace content {
namespace {

using namespace engine;

/// Heaps lie up to five degrees aslant, and some are a little steeper than others.
TEST(Rubble, HoldsNobodyCaught) {
    constexpr float Aslant = 5, Steeper = 1 / 0.95f;
    const std::shared_ptr<const MeshData> heap = RubbleGround();
    const auto at = [&](size_t corner) { return heap->Positions[heap->Corners[corner]] * Vec3(1, 1, Steeper); };
    for (size_t i = 0; i < heap->Corners.size(); i += 3) {
        const Vec3 normal = glm::normalize(glm::cross(at(i + 1) - at(i), at(i + 2) - at(i)));
        EXPECT_LT(Angle(Vec3(0, 0, 1), normal) + Aslant, CharacterCapsule().SlopeLimit) << "at " << at(i).x;
    }
}

}  // namespace
}  // namespace content
