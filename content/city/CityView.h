#pragma once
#include "content/city/CityPlan.h"
#include "engine/core/Fresh.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"

namespace content {

/// How far everything reaches, in metres from the camera.
struct CityDetail {
    float NearHouses = 320, FarHouses = 900, Houses = 3000;
    float Props = 1;  ///< Factor for all distances of small things.
    bool WindowFrames = true;

    static const CityDetail Lowest;
};
inline constexpr CityDetail CityDetail::Lowest{120, 350, 1000, 0.4f, false};

/// Shows the whole city from wherever the main camera is: near houses in full, far ones simpler, beyond them one
/// skyline mesh for each chunk; around it sea, hills, clouds and sky. Needs nothing else in the scene but a camera and
/// a sun.
class CityView : public engine::Component {
public:
    CityDetail Detail;
    void Refresh() { _isStale = true; }  ///< After a change of it.

private:
    void OnCreated() override;
    void OnLateFrame() override;

    struct Forms;
    void Sort(engine::Vec3 eye);

    engine::Fresh<std::shared_ptr<Forms>> _forms;
    engine::Vec3 _eye{0};
    bool _isStale = true;
};

/// Buildings as one sees them from afar: a few boxes for each, in its own colours.
engine::MeshData SkylineOf(std::span<const CityPlan::Building> buildings);

}  // namespace content
