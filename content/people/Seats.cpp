/*
 * Gathers the places to sit around a point from two sources: café chairs, worked out once from the
 * city plan, and benches, read anew from the chunk under the point. Both pass through the same
 * filter, which drops a seat that is too far off or has no walkable ground before it.
 */
#include "content/people/Seats.h"

#include "content/city/CityPlan.h"
#include "content/props/Furnishings.h"
#include "engine/navigation/Navigation.h"
#include "game/city/grid/TavroChunksGlobal.h"

namespace content {

using engine::Pose;

namespace {

constexpr float BenchHeight = 0.49f, ChairHeight = 0.52f;

/// Two on a bench, not quite at its ends.
constexpr Vec3 OnBench[] = {{-0.5f, BenchHeight, 0.02f}, {0.52f, BenchHeight, 0.02f}};

struct Chair {
    Pose At;
    Vec3 Table;
};
std::vector<Chair> CafeChairs() {
    std::vector<Chair> chairs;
    for (const CityPlan::Furnishing& thing : CityPlan::Whole().Furniture) {
        if (thing.Kind != Furniture::CafeTable) continue;
        // One chair on either side, turned to the table: side 1 stands at x = 0.93 and turns by
        // -90 degrees, so it looks back along -x.
        for (const float side : {-1.f, 1.f})
            chairs.push_back({{thing.Pose().ToWorld({side * 0.93f, ChairHeight, 0.35f}),
                               engine::AngleAxis(thing.Turn - side * 90, engine::Up)},
                              thing.Place});
    }
    return chairs;
}

}  // namespace

std::vector<Seat> SeatsNear(Vec3 place, float reach) {
    static const std::vector<Chair> chairs = CafeChairs();
    constexpr float Step = 1.3f;  // metres from a seat to free ground
    std::vector<Seat> seats;
    const auto add = [&](const Pose& at) {
        if (engine::Distance(at.Position, place) > reach) return;
        // Half a metre ahead and down to the ground, so that he comes to the seat from its front.
        const Vec3 ahead = at.Position + at.Rotation * engine::Forward * 0.5f;
        if (const auto ground = engine::Navigation::NearestPoint(ahead - engine::Up * BenchHeight, Step))
            seats.push_back({at, *ground});
    };
    // The table is measured first with a metre to spare, as its chairs stand beside it; `add` then
    // measures the chair itself.
    if (const engine::Ref<Furnishings> furniture = Furnishings::Instance())
        for (const Chair& chair : chairs)
            if (engine::Distance(chair.Table, place) < reach + 1 && furniture->Stands(chair.Table)) add(chair.At);
    const engine::Ref<game::SingleChunk> chunk = game::TavroChunksGlobal::GetChunkAt(place);
    if (!chunk) return seats;
    const game::StaticRendererEntity& benches = chunk->GetEntity(game::StaticRendererType::Bench);
    for (size_t i = 0; i < benches.points.size(); ++i) {
        // The list of culled benches may be shorter than that of the benches; one beyond its end
        // counts as standing.
        if (i < benches.pointsCull.size() && benches.pointsCull[i]) continue;
        const engine::Mat4& bench = benches.points[i];
        for (const Vec3& seat : OnBench)
            add({Vec3(bench * engine::Vec4(seat, 1)), engine::LookRotation(Vec3(bench[2]))});
    }
    return seats;
}

}  // namespace content
