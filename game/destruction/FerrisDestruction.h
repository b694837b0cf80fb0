#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/ICustomCull.h"

namespace game {

class PropDestruction;

/// The wheel on the pier, which goes down as a whole.
class FerrisDestruction : public Component, public ICustomCull {
public:
    bool Destroyed = false;
    Ref<game::PropDestruction> PropDestruction;  ///< What can be hit.
    Ref<engine::Collider> Collider;
    Ref<MeshRenderer> Mesh;

    static void ResetAll();   ///< Every wheel is whole again.
    void ResetDestruction();  ///< This one.
    void Cull(bool cull);     ///< With the city.
    void DestroyProp();

private:
    void OnEnabled() override;
    void OnDisabled() override;

    void SinkCopy();
    Routine Creak();

    static inline std::vector<Ref<FerrisDestruction>> liveFerrisWheels;
};

}  // namespace game
