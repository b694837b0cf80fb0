/*
 * Tells the renderer which boxes hide what lies behind them, chosen anew before each picture of
 * the main camera. Gather collects one box for each house nearby and runs again only after the eye
 * has moved far enough. Choose ranks these boxes by how large they look and hands over the best
 * few. Below the streets, one wide slab takes the place of all houses.
 */
#include "content/city/HidingHouses.h"

#include "content/city/Buildings.h"
#include "engine/render/Camera.h"
#include "game/city/drawing/BuildingRenderer.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"

#include <algorithm>

namespace content {

using engine::Camera, engine::Occluders;

void HidingHouses::OnEnabled() { Camera::OnBeforeRender.Add(this, &HidingHouses::Choose); }
// The boxes outlive this component, so they are cleared, or the last ones would go on hiding
// things.
void HidingHouses::OnDisabled() {
    Camera::OnBeforeRender.Remove(this, &HidingHouses::Choose);
    Occluders::Set({});
}

/// Rooms lie so far below the streets that the ground hides all of the city.
static Occluders::Box GroundAbove(Vec3 eye) {
    constexpr float Lowest = -10, Wide = 1e4f;  // metres; no street and no shore reaches that deep
    // Half sides, one for each column: the slab is 1 m thick and reaches 10 km to each side of the
    // eye.
    return {{eye.x, Lowest, eye.z}, engine::Mat3(Wide, 0, 0, 0, 0.5f, 0, 0, 0, Wide)};
}

void HidingHouses::Choose(Camera& camera) {
    constexpr float Stride = 40, Highest = 150;  // metres: from above everything is seen
    constexpr size_t Most = 12;
    if (!camera.IsMain) return;
    const Vec3 eye = camera.Object()->Position(), ahead = camera.Object()->Forward();
    // The slab ends at -10.5 m and the eye must be below -11 m, so it is never inside.
    if (const Occluders::Box ground = GroundAbove(eye); eye.y < ground.Center.y - 1)
        return Occluders::Set({&ground, 1});
    // Static to keep its memory from frame to frame. It points into _houses, so it is filled only
    // after Gather.
    static std::vector<std::pair<float, const House*>> ranked;
    ranked.clear();
    if (eye.y < Highest) {
        if (engine::Distance(eye, _gatheredAround) > Stride) Gather(eye);
        for (const House& house : _houses) {
            // One sees through holes.
            if (!house.Building || house.Building->isDestroyed() || !house.Building->Tunnels().empty()) continue;
            const Vec3 way = house.Box.Center - eye;
            // At least half the diagonal of the footprint, so a house beside the eye stays in
            // though its middle lies a little behind.
            const float reach = glm::length(house.Box.HalfSides[0]) + glm::length(house.Box.HalfSides[2]);
            if (glm::dot(way, ahead) < -reach) continue;
            // Area over squared distance stands for the size in the picture: 600 square metres at
            // 20 m give 1.5 and beat 2400 at 60 m with 0.67. The lower bound of 1 avoids a
            // division by 0.
            ranked.emplace_back(house.Size / std::max(engine::SquaredLength(way), 1.f), &house);
        }
    }
    const size_t count = std::min(ranked.size(), Most);
    // Only the first `count` have to be in order, the largest first. With no houses this sets an
    // empty list.
    std::ranges::partial_sort(ranked, ranked.begin() + ptrdiff_t(count), std::greater());
    std::array<Occluders::Box, Most> boxes;
    std::ranges::transform(ranked.begin(), ranked.begin() + ptrdiff_t(count), boxes.begin(),
                           [](const auto& entry) { return entry.second->Box; });
    Occluders::Set(std::span(boxes).first(count));
}

void HidingHouses::Gather(Vec3 around) {
    constexpr float Inward = 1.2f;  // metres: shop windows and balconies are set back
    constexpr float Below = 5;      // hidden things may reach into the ground
    _gatheredAround = around;
    _houses.clear();
    const auto renderers = game::CityRenderers::Instance();
    if (!renderers || !renderers->BuildingRenderer) return;
    for (const engine::Int2 index : game::TavroChunksGlobal::GetChunksInRing(around, 0, 2, false)) {
        const engine::Ref<game::SingleChunk> chunk = game::TavroChunksGlobal::GetChunkAt(index);
        if (!chunk) continue;
        for (const engine::Ref<game::SingleBuilding>& building : chunk->BuildingsData) {
            const int design = building ? renderers->BuildingRenderer->GetBuildingIndex(*building->Object()) : -1;
            if (design < 0) continue;
            // The larger upright face. A spire counts as 0, since it doesn't fill its box and
            // would hide what is seen beside it.
            const auto areaOf = [](const BuildingDesign::Box& box) {
                const Vec3 size = box.High - box.Low;
                return box.IsSpire ? 0 : std::max(size.x, size.z) * size.y;
            };
            const BuildingDesign::Box& box = std::ranges::max(BuildingDesigns()[size_t(design)].Outline(), {}, areaOf);
            // Only a box that starts at the ground is drawn downwards; one higher up keeps its
            // lower edge. A width of 12 m becomes 9.6 m.
            const Vec3 low = box.Low + Vec3(Inward, box.Low.y < 1 ? -Below : 0, Inward),
                       high = box.High - Vec3(Inward, Inward, Inward), half = (high - low) / 2.f;
            // Boxes up to 2.4 m wide have nothing left after this.
            if (std::min({half.x, half.y, half.z}) <= 0) continue;
            const engine::Mat4& place = building->Object()->ToWorldMatrix();
            // The middle is moved as a point, the half sides as directions, so they take on the
            // building's turn but not its place.
            _houses.push_back({building,
                               {engine::TransformPoint(place, (low + high) / 2.f),
                                engine::Mat3(engine::TransformVector(place, {half.x, 0, 0}),
                                             engine::TransformVector(place, {0, half.y, 0}),
                                             engine::TransformVector(place, {0, 0, half.z}))},
                               areaOf(box)});
        }
    }
}

}  // namespace content
