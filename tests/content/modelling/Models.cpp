// Everything that is put together from solids: props, places, vehicles, foes.
#include "content/foes/Foes.h"
#include "content/places/Places.h"
#include "content/props/Props.h"
#include "content/vehicles/Vehicles.h"
#include "engine/render/Mesh.h"

#include <gtest/gtest.h>

namespace content {
namespace {

// DesignOf must give back the design whose own Kind is the number asked for. If it does not, the
// test ends there, since later messages would name the wrong prop.
TEST(Props, AreWholeAndSimplerFromAfar) {
    for (int i = 0; i < int(StaticRendererType::Count); ++i) {
        const PropDesign& design = DesignOf(StaticRendererType(i));
        ASSERT_EQ(int(design.Kind), i);
        // The largest size_t lets the first level pass with whatever count it has. After that each
        // level needs strictly fewer triangles than the one before, so two equal levels fail.
        size_t before = ~size_t(0);
        for (int level = 0; level < design.Levels; ++level) {
            const engine::MeshData& mesh = design.Mesh(DetailLevel(level))->Data();
            EXPECT_EQ(mesh.Fault(), "") << design.Name;
            EXPECT_LT(mesh.TriangleCount(), before) << design.Name;
            before = mesh.TriangleCount();
        }
        EXPECT_GE(design.Make(DetailLevel::Near, Model::Build::InPieces).Parts.size(), 3u) << design.Name;
    }
}

size_t TrianglesOf(const Model& model) {
    size_t triangles = 0;
    // A face of n points is counted as n - 2 triangles: a quad gives 2, a hexagon 4. The
    // subtraction is unsigned, so a face must have at least two points.
    for (const Model::Part& part : model.Parts)
        for (const modelling::Solid::Face& face : part.Form.Faces) triangles += face.Points.size() - 2;
    return triangles;
}

TEST(Places, AreWholeAndCheapEnough) {
    constexpr size_t MostTriangles = 4000;
    for (const Place& place : Places())
        for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle}) {
            // Counted on the solids themselves, so no mesh has to be built. The limit is strict
            // and halves with distance: at most 3999 triangles near and 1999 in the middle.
            const size_t triangles = TrianglesOf(place.Make(level));
            EXPECT_GT(triangles, 10u) << place.Name;
            EXPECT_LT(triangles, level == DetailLevel::Near ? MostTriangles : MostTriangles / 2) << place.Name;
        }
}

TEST(Vehicles, RideOnTheirWheelsAndLeaveWrecks) {
    constexpr size_t MostTriangles = 1500;
    for (const VehicleDesign& design : VehicleDesigns()) {
        const Model model = design.Make(DetailLevel::Near);
        EXPECT_LT(TrianglesOf(model), MostTriangles) << design.Name;
        EXPECT_LT(TrianglesOf(design.Make(DetailLevel::Middle)), TrianglesOf(model)) << design.Name;
        EXPECT_EQ(design.Mesh(DetailLevel::Far)->Data().Fault(), "") << design.Name;
        // Wheels are known by how their part's name begins. One without faces has no lowest point
        // to measure and is passed over; the others must touch height 0 to within 0.02.
        for (const Model::Part& part : model.Parts)
            if (part.Name.starts_with("wheel") && !part.Form.Faces.empty())
                EXPECT_NEAR(part.Form.Low().y, 0, 0.02f) << design.Name << ' ' << part.Name;
        EXPECT_GT(WreckOf(design, 4).Parts.size(), 3u) << design.Name;
    }
}

TEST(Foes, AreWholeAndSimplerFromAfar) {
    for (const FoeDesign& design : FoeDesigns()) {
        // Equal counts are allowed here, unlike for the vehicles, so a foe may look the same at
        // both levels.
        EXPECT_LE(TrianglesOf(design.Make(DetailLevel::Middle)), TrianglesOf(design.Make(DetailLevel::Near)))
            << design.Name;
        // Opened after the two counts above and closed at the end of the round, so it holds for
        // the Far build alone.
        const modelling::DetailScope scope(DetailLevel::Far);
        EXPECT_EQ(design.Make(DetailLevel::Far).Mesh().Fault(), "") << design.Name;
    }
    Model infant;
    foes::Infant(infant);
    for (const char* plate : foes::InfantPlates) EXPECT_GE(infant.Find(plate), 0) << plate;
}

}  // namespace
}  // namespace content
