#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace engine {
struct MeshData;
}

namespace game {
class FractureCellVATAsset;
}

namespace content {

/// What bursts where a hole opens: the wall itself in pieces, dust, paper, and how the player feels it. There is one on
/// each side of a wall. Sits on what a hole spawns, beside a `FractureCellVATPlayer`.
class FlyingWall : public engine::Component {
public:
    bool IntoRoom = false;  ///< Else out of the building.

    /// Cuts a front in advance, beside the game, where somebody is about to hit it. `place` lies on it.
    static void Prepare(const engine::Ref<engine::SceneObject>& building, engine::Vec3 place, engine::Vec3 out);
    static void MakeInnerWall();

private:
    void OnStarted() override;
    void Throw(const std::shared_ptr<game::FractureCellVATAsset>& pieces, engine::Color wall);
    void AddEffect(std::string_view name, float seconds);
    void ShakeView() const;
};

}  // namespace content
