#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class GenericPedestrian;

/// Hears the events in the clips of people and passes them on to sounds and effects.
class GenericEventReceiver : public Component {
public:
    bool NoFootsteps = false;

    void Footstep(float pitch);  ///< 0 is as recorded.
    void Smoke();
    void OnlyPed_Photo();  ///< The phone in a pedestrian's hand flashes.
    void OnlyPed_Swims();  ///< A stroke: foam around him, and his hands are free for it.

private:
    Ref<GenericPedestrian> Pedestrian() const;
};

}  // namespace game
