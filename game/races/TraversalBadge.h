#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace game {

/// What the button of a level shows of the best time on it.
class TraversalBadge : public Component {
public:
    Ref<Text> Time;
    bool HasRecord = false;
};

}  // namespace game
