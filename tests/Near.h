#pragma once
#include "engine/core/Maths.h"

#include <gtest/gtest.h>

/// Two places or directions are the same but for rounding.
inline void ExpectNear(engine::Vec3 a, engine::Vec3 b, float tolerance = 1e-4f) {
    EXPECT_LT(engine::Distance(a, b), tolerance)
        << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' ' << b.z;
}
