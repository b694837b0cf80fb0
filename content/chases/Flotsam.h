#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace content {

/// What swims beside the way of a boat with somebody on board who is afraid: it rises out of the water and stays up, as
/// far as his fear reaches. When the boat is gone, it falls. Who keeps close flies below it, who comes later, into it.
class Flotsam : public engine::Component {
public:
    engine::Ref<engine::SceneObject> Boat;

    /// It will hang so many metres from its place, and whoever comes so near to its middle feels it.
    void Add(const engine::Ref<engine::SceneObject>& piece, engine::Vec3 hangs, float radius);
    void Rise();  ///< One after the other, the nearest first.

private:
    enum class Phase { Swims, Rises, Hangs, Falls };
    struct Piece {
        engine::Ref<engine::SceneObject> Object;
        engine::Pose Swims;
        engine::Vec3 Hangs;
        float Radius;
        float Reach;     // metres behind the boat at which it falls
        float Late = 0;  // seconds until it rises
        float Age = 0;   // since the phase began
        Phase Now = Phase::Swims;
    };

    void OnFrame() override;
    void Move(Piece& piece) const;
    bool IsLeft(const Piece& piece) const;
    void Meet(Piece& piece) const;

    engine::Fresh<std::vector<Piece>> _pieces;
};

}  // namespace content
