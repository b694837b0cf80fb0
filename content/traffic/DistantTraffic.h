#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace engine {
class InstancedBatch;
class Material;
}  // namespace engine

namespace game {
class AISpawner;
}

namespace content {

/// Whether there is a street from one crossing to the next one north or east of it.
bool HasStreet(int avenue, int from, bool alongZ);
/// The street that a film or a fight wants to have without them: x, z, radius.
engine::Vec4 NearestCleared(const game::AISpawner& spawner, engine::Vec3 eye);

/// The traffic that one sees from afar and from above: cars on all avenues, drawn at once and moved by their shader.
/// They ride the green wave, at 150 m in half a round of the signals, so none ever has to stop. Where the population
/// manager has real vehicles they stay away. A few hundredths of a millisecond a frame.
class DistantTraffic : public engine::Component {
private:
    /// Where a car begins, and from where to where there is a street.
    struct Course {
        engine::Vec3 Start, Along;
        float At, Low, High;
    };
    struct Fleet {
        std::shared_ptr<engine::InstancedBatch> Batch;
        std::vector<Course> Courses;
    };

    void OnCreated() override;
    void OnFrame() override;
    void Gather(engine::Vec3 around);
    void Place(const Fleet& fleet, float driven, engine::Vec4 realTraffic) const;

    std::shared_ptr<engine::Material> _material;
    std::vector<Fleet> _fleets;  // one for each design
    engine::Vec3 _gatheredAround{1e9f};
};

}  // namespace content
