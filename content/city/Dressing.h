#pragma once
#include "content/city/CityPlan.h"
#include "engine/core/Random.h"

namespace content {

/// Puts trees, benches, parasols and containers onto landmarks and shores, and the rails onto their pillars.
class Dressing {
public:
    explicit Dressing(CityPlan& plan) : _plan(plan), _chance(21) {}

    void DressAll();
    /// Where a station's stairs reach the pavement.
    static bool IsUnderStation(Vec2 place);

private:
    void DressPark();
    void LightParkPaths();
    void DressHospital();
    void DressGraveyard();
    void DressHill();
    void DressBeach();
    void DressHarbour();
    void DressCapes();
    void DressEastIsland();
    void DressStatue();
    void LayRails();

    void Put(game::StaticRendererType kind, Vec3 at, float turn = 0, float scale = 1) {
        _plan.Props.push_back({kind, at, turn, scale});
    }
    void PlantTree(Vec3 at, float smallest, float largest) {
        Put(game::StaticRendererType::Tree, at, _chance.Range(0.f, 360.f), _chance.Range(smallest, largest));
    }
    Vec3 RandomIn(float reach) { return {_chance.Range(-reach, reach), 0, _chance.Range(-reach, reach)}; }

    CityPlan& _plan;
    engine::RandomSource _chance;
};

}  // namespace content
