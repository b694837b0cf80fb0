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

/// The people whom one sees from afar and from above: they stroll along all pavements, drawn at once and moved by their
/// shader like `DistantTraffic`. Where the population manager has real people they stay away.
class DistantWalkers : public engine::Component {
private:
    /// Where somebody begins, and from where to where there is a street.
    struct Course {
        engine::Vec3 Start, Along;
        float At, Low, High;
    };

    void OnCreated() override;
    void OnFrame() override;
    void Gather(engine::Vec3 around);
    void Place(float walked, engine::Vec4 realPeople) const;

    std::shared_ptr<engine::Material> _material;
    std::shared_ptr<engine::InstancedBatch> _batch;
    std::vector<Course> _courses;
    engine::Vec3 _gatheredAround{1e9f};
};

}  // namespace content
