#pragma once
#include "engine/scene/SceneObject.h"

namespace game {

/// On what comes in the place of something that broke: it hears what that was, while it is still there.
class IRemains {
public:
    virtual ~IRemains() = default;
    virtual void ComeFrom(const engine::SceneObject& whole) = 0;
};

}  // namespace game
