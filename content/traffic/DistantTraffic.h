#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace engine {
class InstancedBatch;
class Material;
}  // namespace engine

namespace content {

/// The traffic that one sees from afar and from above: cars on all avenues, drawn at once and moved by their shader.
/// They ride the green wave, at 150 m in half a round of the signals, so none ever has to stop. Where the population
/// manager has real vehicles they stay away. A few hundredths of a millisecond a frame.
class DistantTraffic : public engine::Component {
private:
    void OnCreated() override;
    void OnFrame() override;
    void Gather(engine::Vec3 around);

    std::shared_ptr<engine::Material> _material;
    std::vector<std::shared_ptr<engine::InstancedBatch>> _batches;  // one for each design
    engine::Vec3 _gatheredAround{1e9f};
};

}  // namespace content
