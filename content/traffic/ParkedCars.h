#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

namespace engine {
class InstancedBatch;
}

namespace game {
class AIRuntimeRadius;
}

namespace content {

/// Cars along the kerbs of the whole city. From afar they are pictures, drawn at once; near the player each one is a
/// vehicle that can be lifted, thrown and burnt. What he has moved or broken stays so while he is about.
class ParkedCars : public engine::Component {
private:
    struct Car {
        engine::Pose Bay;
        size_t Design;
        engine::Color Paint;
        engine::Ref<engine::SceneObject> Real;
        bool IsReal = false, IsGone = false;
        bool IsOffered = false;  // to his hands
    };

    void OnCreated() override;
    void OnFrame() override;
    bool IsNewlyCleared();
    void Gather(engine::Vec3 around);
    void Show(size_t design);
    void MakeReal(Car& car);
    static void OfferToLift(Car& car, engine::Vec3 eye);

    std::vector<Car> _all;
    std::vector<Car*> _near;
    std::vector<std::shared_ptr<engine::InstancedBatch>> _batches;  // for each design from close by, then from afar
    engine::Vec3 _gatheredAround{1e9f};
    std::vector<engine::Ref<game::AIRuntimeRadius>> _cleared;  // places without cars, as it last knew them
};

}  // namespace content
