#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// One setting of each kind that `ToStringBoxAttribute` can show.
class ToStringBoxExample : public Component {
public:
    int exampleInt = 42;
    float exampleFloat = 3.14f;
    std::string exampleString = "He lands on the square";
    Ref<SceneObject> exampleObject;
};

}  // namespace game
