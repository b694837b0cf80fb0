#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"

namespace content {

/// A building of the city that comes down. It leans, gives way at one height, and what is above stays one heavy piece
/// that starts slowly, tilts, and breaks while it goes down into its own dust.
class FallingBuilding : public engine::Component {
public:
    int Design = 0;  ///< Its place in `BuildingDesigns`.

    /// How a design falls. The first call begins to work out all of them beside the game.
    static const engine::Ref<engine::SceneObject>& TemplateOf(int design);

private:
    void OnCreated() override;
    void OnStarted() override;
    engine::Routine FallDown();
    engine::Routine BreakOpen();
    engine::Routine CarryRoof();
    void RaiseDust() const;
};

}  // namespace content
