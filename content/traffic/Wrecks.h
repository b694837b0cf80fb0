#pragma once
#include "content/vehicles/Vehicles.h"
#include "engine/scene/SceneObject.h"
#include "game/destruction/props/IRemains.h"

namespace content {

/// What comes in the place of a vehicle that bursts: a flash, its burning shell, doors and lids that fly. It goes on as
/// the vehicle moved.
class Wreck : public engine::Component, public game::IRemains {
public:
    engine::Ref<engine::SceneObject> Shell;

    /// `chunks` as for `WreckOf`; `mass` in kg.
    static engine::Ref<engine::SceneObject> MakeTemplate(const VehicleDesign& design, int chunks, float mass);
    /// Those of the city's vehicles, one in each call: together they take a second. False: all are there.
    static bool MakeNext();

private:
    void OnCreated() override;
    void ComeFrom(const engine::SceneObject& vehicle) override;
    void MeetHero(bool meets);
    void StandInHisWay() { MeetHero(true); }
};

}  // namespace content
