#pragma once
#include "engine/scene/Component.h"
#include "game/cinematics/commands/DynamicMethodMarker.h"

namespace game {

/// Does what the commands of a sequence ask for. Belongs on the object that their track is bound to; beside the
/// `Director`, if it is bound to none.
class DynamicSignalReceiver : public Component, public MarkerReceiver {
public:
    void OnMarker(const Marker& marker, Director& director) override;
};

}  // namespace game
