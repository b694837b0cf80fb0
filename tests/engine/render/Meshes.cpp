/*
 * Builds small meshes in memory and checks what simplifying, joining and mirroring do to them. The
 * flag made by Flag has known borders, areas, weights and a known facing, so that the simplified
 * mesh can be measured against simple numbers. The other tests use a single triangle, whose
 * results can be read off point by point.
 */
#include "engine/render/MeshData.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

/// A grid of squares that hangs like a flag: left half red, right half blue, carried by one bone above and one below.
MeshData Flag(int side) {
    MeshData flag;
    flag.BindPoses = {Mat4(1), Mat4(1)};
    for (int y = 0; y <= side; ++y)
        for (int x = 0; x <= side; ++x) {
            const Vec2 at = Vec2(x, y) / float(side);
            flag.Positions.push_back({at, 0.03f * std::sin(at.x * 9)});
            // The first share equals the height of the point. This lets a test check the weights
            // of points that simplifying has moved, without knowing where they came from.
            flag.Weights.push_back({{0, 1}, {at.y, 1 - at.y}});
        }
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // b lies straight above a. The order a, b, b + 1 makes the normals point to -z, which
            // the test of turned triangles relies on.
            const uint32_t a = uint32_t(y * (side + 1) + x), b = a + uint32_t(side) + 1;
            flag.AddTriangle(a, b, b + 1);
            flag.AddTriangle(a, b + 1, a + 1);
        }
    // From here on each triangle has three points of its own, in the order of the corners. The
    // loop below needs that: it takes points i to i + 2 as one triangle and gives them one colour,
    // so the border between red and blue stays sharp.
    flag.Facet();
    for (size_t i = 0; i < flag.Corners.size(); i += 3) {
        const float middle = (flag.Positions[i].x + flag.Positions[i + 1].x + flag.Positions[i + 2].x) / 3;
        flag.Colors.insert(flag.Colors.end(), 3, middle < 0.5f ? Color(1, 0, 0) : Color(0, 0, 1));
    }
    return flag;
}

float Area(const MeshData& mesh, Color color) {
    float area = 0;
    for (size_t i = 0; i < mesh.Corners.size(); i += 3) {
        const uint32_t a = mesh.Corners[i], b = mesh.Corners[i + 1], c = mesh.Corners[i + 2];
        // The first corner speaks for the whole triangle.
        if (!(mesh.Colors[a] == color)) continue;
        area +=
            glm::length(glm::cross(mesh.Positions[b] - mesh.Positions[a], mesh.Positions[c] - mesh.Positions[a])) / 2;
    }
    return area;
}

TEST(MeshSimplification, KeepsHemsColoursAndWeights) {
    // 24 * 24 squares make 1152 triangles, so about nine in ten have to go.
    const MeshData flag = Flag(24), simple = Simplified(flag, 120);
    EXPECT_EQ(simple.Fault(), "");
    EXPECT_LE(simple.TriangleCount(), 120u);
    EXPECT_GT(simple.TriangleCount(), 100u);
    EXPECT_NEAR(Area(simple, {1, 0, 0}), Area(flag, {1, 0, 0}), 0.01f);
    EXPECT_NEAR(Area(simple, {0, 0, 1}), Area(flag, {0, 0, 1}), 0.01f);
    const Bounds before = flag.Measure(), after = simple.Measure();
    // Only x and y must stay exact; the waves in z may become flatter.
    EXPECT_EQ(Vec2(before.Min()), Vec2(after.Min()));
    EXPECT_EQ(Vec2(before.Max()), Vec2(after.Max()));
    for (size_t i = 0; i < simple.VertexCount(); ++i) EXPECT_EQ(simple.Weights[i].Shares[0], simple.Positions[i].y);
}

TEST(MeshSimplification, NeverTurnsATriangleRound) {
    const MeshData simple = Simplified(Flag(24), 30);
    // The steepest slope of the waves is 0.03 * 9 = 0.27, which gives a normal with z near -0.97.
    // The bound of -0.3 leaves room for coarse triangles but none for one that has turned over.
    for (const Vec3& normal : simple.Normals) EXPECT_LT(normal.z, -0.3f);
}

TEST(MeshData, JoinsWhatHasDifferentParts) {
    MeshData plain;
    plain.Positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}};
    plain.AddTriangle(0, 1, 2);
    MeshData rich = plain;
    rich.Normals.assign(3, -Forward);
    rich.Colors.assign(3, {1, 0, 0});
    rich.BlendShapes = {{"smile", {Up, Up, Up}, {}}};
    // The first submesh is empty, so the joined first part holds only the plain triangle and the
    // second only the rich one.
    rich.Submeshes = {{0, 0}, {0, 3}};

    MeshData joined = plain;
    joined.Append(rich, ToMatrix({{5, 0, 0}, NoRotation}));
    EXPECT_EQ(joined.Fault(), "");
    ASSERT_EQ(joined.SubmeshCount(), 2u);
    EXPECT_EQ(joined.Part(0).Count, 3u);
    // The appended corners count on from the three points that were there before.
    EXPECT_EQ(joined.Corners[joined.Part(1).First], 3u);
    EXPECT_EQ(joined.Positions[3], Vec3(5, 0, 0));
    EXPECT_EQ(joined.Colors[0], White);
    EXPECT_EQ(joined.BlendShapes[0].Moves[0], Vec3(0));
    // A move is a way and not a place, so the shift by 5 leaves it as it was.
    EXPECT_EQ(joined.BlendShapes[0].Moves[3], Up);
    EXPECT_EQ(joined.Normals[0], joined.Normals[3]);
}

TEST(MeshData, StaysOutwardWhenMirrored) {
    MeshData wall;
    wall.Positions = {{0, 0, 0}, {0, 1, 0}, {1, 0, 0}};
    wall.AddTriangle(0, 1, 2);
    wall.RecalculateNormals();
    const Vec3 before = wall.Normals[0];
    // Mirroring turns the order of the corners round. Transform has to make up for it, or the
    // normal recalculated below would point to the other side.
    wall.Transform(ToMatrix({}, {-1, 1, 1}));
    EXPECT_EQ(wall.Normals[0], before);
    wall.RecalculateNormals();
    EXPECT_EQ(wall.Normals[0], before);
}

}  // namespace
}  // namespace engine
