/*
 * Builds figures from looks and checks their meshes as data: skin weights, height, open seams,
 * cost from afar and colours. OpenEdges and Top do the measuring, and the tests compare the
 * results with the look or skeleton that a figure was made from. No scene or animation is needed.
 */
#include "content/figures/People.h"
#include "content/hero/Hero.h"

#include <gtest/gtest.h>

#include <map>
#include <tuple>

using namespace content;
using engine::HumanBone, engine::MeshData;

namespace {

/// Vertices at edges with only one face. Those in one place count as one.
std::vector<int> OpenEdges(const MeshData& mesh) {
    // Gives each place the number of the first vertex found there. Vertices doubled for normals or
    // colours thus count as one, and a seam between them is not taken for a hole.
    std::map<std::tuple<float, float, float>, int> places;
    std::map<std::pair<int, int>, int> faces;
    const auto place = [&](uint32_t corner) {
        const Vec3 p = mesh.Positions[corner];
        return places.try_emplace({p.x, p.y, p.z}, int(corner)).first->second;
    };
    for (size_t i = 0; i < mesh.Corners.size(); i += 3)
        for (size_t k = 0; k < 3; k++) {
            const int a = place(mesh.Corners[i + k]), b = place(mesh.Corners[i + (k + 1) % 3]);
            // An edge whose ends share one place has no length and is left out. Putting the
            // smaller number first gives both neighbours the same key, though they run along the
            // edge in opposite directions.
            if (a != b) faces[std::minmax(a, b)]++;
        }
    std::vector<int> open;
    for (const auto& [edge, count] : faces)
        if (count == 1) open.push_back(edge.first);
    return open;
}

float Top(const MeshData& mesh) {
    float top = 0;
    for (const Vec3& p : mesh.Positions) top = std::max(top, p.y);
    return top;
}

}  // namespace

TEST(Figures, AreWholeMeshesCarriedByTheirBones) {
    std::vector<Look> looks = Townspeople();
    looks.push_back(HeroLook());
    for (const Crowd crowd : {Crowd::Anybody, Crowd::Swat, Crowd::Thugs, Crowd::Researchers})
        looks.push_back(RandomPerson(7, crowd));
    for (const Look& look : looks) {
        const Figure figure = MakeFigure(look);
        for (const MeshData* mesh : {&figure.Body, &figure.Face, &figure.Collar}) {
            EXPECT_EQ(mesh->Fault(), "");
            for (const engine::SkinWeights& weights : mesh->Weights)
                ASSERT_NEAR(weights.Shares[0] + weights.Shares[1] + weights.Shares[2] + weights.Shares[3], 1, 1e-4f);
        }
        EXPECT_NEAR(Top(figure.Face), look.Height, 0.08f) << "hair and hats stand out a little";
    }
}

TEST(Figures, HaveNoOpenSeamsWhereLimbsMeet) {
    for (const Build& build : {Build{0, 0, 0.3f}, Build{0, 0, 1}, Build{1, 0, 0}, Build{0.5f, 1, 0}}) {
        const Figure bare = MakeFigure({.Build = build, .Hair = HairStyle::None()});
        const float neck = bare.Skeleton[HumanBone::Head].y;
        for (const int vertex : OpenEdges(bare.Body)) {
            // The lower number of a bone and its mirror image stands for both sides, so the one
            // range of right finger bones below covers both hands. This relies on right bones
            // being numbered before left ones.
            const HumanBone bone = HumanBone(bare.Body.Weights[vertex].Bones[0]),
                            right = std::min(bone, engine::MirrorOf(bone));
            if (right >= HumanBone::RightThumb && right <= HumanBone::RightFingersTip) continue;  // stuck into the hand
            EXPECT_GT(bare.Body.Positions[vertex].y, neck) << "only where the head covers it: " << engine::NameOf(bone);
        }
    }
}

TEST(Figures, AreCheaperFromAfarAndStillThemselves) {
    const Look look = Townspeople()[1];
    const float height = Top(MakeFigure(look).Face);
    const std::vector<MeshData> levels = FarLevels(look);
    ASSERT_EQ(levels.size(), 3u);
    // The most triangles allowed for each level, nearest first.
    const size_t triangles[] = {2200, 900, 350};
    for (size_t i = 0; i < 3; i++) {
        EXPECT_EQ(levels[i].Fault(), "");
        EXPECT_LE(levels[i].TriangleCount(), triangles[i]);
        EXPECT_NEAR(Top(levels[i]), height, 0.05f);
    }
}

TEST(Figures, StrangersAreDrawnBySeedAndNeverWearTheHerosColour) {
    for (uint64_t seed = 0; seed < 200; seed++) {
        // The same seed must give the same person, or a stranger would change when made again.
        const Look look = RandomPerson(seed), again = RandomPerson(seed);
        ASSERT_EQ(look.Height, again.Height);
        ASSERT_EQ(look.Wears.Garments.size(), again.Wears.Garments.size());
        for (const Garment& garment : look.Wears.Garments) {
            // Hue runs from 0 to 1. A cloth of hue 0.9 and saturation 0.6 fails, while a pale one
            // of saturation 0.4 passes.
            const Vec3 hsv = garment.Cloth.Colour.ToHsv();
            EXPECT_FALSE(hsv.x > 0.86f && hsv.x < 0.96f && hsv.y > 0.5f) << "magenta, seed " << seed;
        }
    }
}
