/*
 * Checks the maths helpers at their edges: directions without length, angles with several
 * spellings, numbers that do not fit an int, and curves, noise, random numbers and colours at the
 * limits of their ranges. The cases share no state, and the random ones use fixed seeds, so a
 * failure can be repeated.
 */
#include "engine/core/Maths.h"
#include "engine/core/Curve.h"
#include "engine/core/Random.h"

#include "tests/Near.h"

#include <cmath>
#include <limits>

using namespace engine;

TEST(Maths, EulerAnglesTurnAboutZThenXThenY) {
    ExpectNear(FromEuler(0, 90, 0) * Forward, Right);
    ExpectNear(FromEuler(90, 0, 0) * Forward, -Up);
    ExpectNear(FromEuler(0, 0, 90) * Right, Up);
    // This one depends on the order. X first turns Forward down, where Y no longer moves it; Y
    // first would have given Right.
    ExpectNear(FromEuler(90, 90, 0) * Forward, -Up);

    // clang-format off
    struct Case { Vec3 Set, Read; };
    // Angles are read as 0 to 360 with X within 90 degrees of level, so 100 about X comes back as
    // 80 with the other two turned by 180. Straight down, Y and Z turn about the same axis and
    // only their difference counts: 30 - 10 = 20, with Z read as 0. Straight up it is their sum,
    // 40.
    for (const Case& c : {Case{{10, 20, 30}, {10, 20, 30}}, {{-10, 350, -1}, {350, 350, 359}}, {{100, 0, 0}, {80, 180, 180}},
                          {{90, 30, 10}, {90, 20, 0}}, {{-90, 30, 10}, {270, 40, 0}}, {{0, 0, 0}, {0, 0, 0}}})
        ExpectNear(ToEuler(FromEuler(c.Set)), c.Read, 0.05f);
    // clang-format on
}

TEST(Maths, LookRotationBearsWhatHasNoDirection) {
    EXPECT_EQ(LookRotation(Vec3(0)), NoRotation);
    ExpectNear(LookRotation(Up) * Forward, Up);
    ExpectNear(LookRotation(-Up) * Forward, -Up);
    ExpectNear(LookRotation({1, 1, 0}) * Right, {0, 0, -1});
    // Opposite directions have no single axis between them, so one has to be chosen.
    ExpectNear(FromTo(Forward, -Forward) * Forward, -Forward);
    EXPECT_EQ(Normalised(Vec3(1e-5f, 0, 0)), Vec3(0));
}

TEST(Maths, MovingTowardsLandsExactly) {
    RandomSource random(7);
    for (int i = 0; i < 100; ++i) {
        const Vec3 goal = random.InSphere() * 100.f;
        const Quat turn = random.Rotation();
        Vec3 place{0};
        Quat rotation = NoRotation;
        float number = 0;
        // 300 steps of 0.4 cover 120, more than the farthest goal at 100, and 300 degrees cover
        // any turn. The results are compared exactly, so the last step has to return the goal
        // itself.
        for (int step = 0; step < 300; ++step) {
            place = MoveTowards(place, goal, 0.4f);
            rotation = RotateTowards(rotation, turn, 1);
            number = MoveTowards(number, goal.x, 0.4f);
        }
        EXPECT_EQ(place, goal);
        EXPECT_EQ(rotation, turn);
        EXPECT_EQ(number, goal.x);
    }
    EXPECT_NEAR(Angle(RotateTowards(NoRotation, FromEuler(0, 90, 0), 30), NoRotation), 30, 0.01f);
    ExpectNear(RotateTowards(Forward, Right, 45), Normalised({1, 0, 1}));
    // The short way from 350 to 10 leads up through 360, and the result is not wrapped.
    EXPECT_EQ(MoveTowardsAngle(350, 10, 15), 365);
}

TEST(Maths, FloatsBecomeIntsWhateverTheyAre) {
    constexpr double Endless = std::numeric_limits<double>::infinity();
    EXPECT_EQ(ToInt(-2.9), -2);
    EXPECT_EQ(ToInt(NAN), 0);
    EXPECT_EQ(ToInt(Endless), std::numeric_limits<int>::max());
    EXPECT_EQ(ToInt(-1e30), std::numeric_limits<int>::min());
    // Halves go to the even neighbour.
    EXPECT_EQ(RoundToInt(0.5), 0);
    EXPECT_EQ(RoundToInt(1.5), 2);
    EXPECT_EQ(RoundToInt(-2.5), -2);
    EXPECT_EQ(Clamp01(NAN), 0);
    // 0.0625 is the distance between neighbouring floats at a million, so the tolerance has to
    // grow with the values.
    EXPECT_TRUE(Approximately(1e6f, 1e6f + 0.0625f));
    EXPECT_FALSE(Approximately(0.f, 1e-30f));
}

TEST(Maths, CurvesPassTheirKeysAndGoBeyondNone) {
    // The keys at 1 and 1.1 are close together, with a long fall after them, where a smooth curve
    // would easily swing above its highest key.
    const Curve curve{{0, 0}, {1, 10}, {1.1f, 10.1f}, {3, 0}, {4, 0}};
    for (const Curve::Key& key : curve.Keys()) EXPECT_EQ(curve.At(key.Time), key.Value);
    for (float t = -1; t < 5; t += 0.01f) {
        EXPECT_GE(curve.At(t), 0);
        EXPECT_LE(curve.At(t), 10.1f + 1e-4f);
        if (t > 3) EXPECT_EQ(curve.At(t), 0);
    }
    EXPECT_FLOAT_EQ(Curve::Linear(0, 0, 2, 4).At(0.5f), 1);
    const Curve steps{{0, 1, 0, Curve::Jump}, {1, 2}};
    EXPECT_EQ(steps.At(0.999f), 1);
    EXPECT_EQ(steps.At(1), 2);
}

TEST(Maths, RandomNumbersFillTheirRanges) {
    RandomSource random(1);
    int counts[3]{};
    float lowest = 9, highest = -9;
    Vec3 sum{0};
    for (int i = 0; i < 30000; ++i) {
        // The upper end is left out for ints, so this gives -1, 0 or 1 and the index stays within
        // 0 to 2.
        ++counts[random.Range(-1, 2) + 1];
        const float value = random.Range(-2.f, 3.f);
        lowest = std::min(lowest, value);
        highest = std::max(highest, value);
        const Vec3 point = random.InSphere();
        ASSERT_LE(glm::length(point), 1.0001f);
        sum += point;
    }
    for (const int count : counts) EXPECT_NEAR(count, 10000, 400);
    EXPECT_NEAR(lowest, -2, 0.01f);
    EXPECT_NEAR(highest, 3, 0.01f);
    EXPECT_LT(glm::length(sum) / 30000, 0.02f);

    RandomSource same(5), again(5);
    EXPECT_EQ(same.Bits(), again.Bits());
    EXPECT_EQ(random.Range(4, 4), 4);
    // The width of this range does not fit an int.
    EXPECT_GE(random.Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()),
              std::numeric_limits<int>::min());
}

TEST(Maths, NoiseIsSmoothAndFillsItsRange) {
    float lowest = 1, highest = 0;
    for (float x = -20; x < 20; x += 0.01f) {
        const float here = PerlinNoise(x, x * 0.37f), next = PerlinNoise(x + 0.001f, x * 0.37f);
        ASSERT_LT(std::abs(here - next), 0.01f);
        lowest = std::min(lowest, here);
        highest = std::max(highest, here);
    }
    EXPECT_LT(lowest, 0.25f);
    EXPECT_GT(highest, 0.75f);
    // At whole coordinates the noise is exactly in the middle of its range.
    EXPECT_EQ(PerlinNoise(3, 4), 0.5f);
    EXPECT_GE(PerlinNoise(1e30f, -1e30f), 0);
}

TEST(Maths, ColoursSurviveTheirConversions) {
    for (const Color c : {Color::Hex(0x123456), Color::Hex(0xFF8000), White, Black}) {
        const Vec3 hsv = c.ToHsv();
        const Color back = Color::FromHsv(hsv.x, hsv.y, hsv.z).ToLinear().ToSrgb();
        ExpectNear(Vec3(Vec4(back)), Vec3(Vec4(c)));
    }
    // Hue runs from 0 to 1, so a third of the way round is green.
    EXPECT_EQ(Color::FromHsv(1 / 3.f, 1, 1), (Color{0, 1, 0}));
}
