#pragma once
#include "engine/scene/SceneObject.h"
#include "game/destruction/props/IRemains.h"

namespace content {

/// A lamp post that has flown into something: it clatters to the ground and lies there for a while.
class BentPost : public engine::Component, public game::IRemains {
public:
    /// How the hero holds one, and what is left when it has hit something.
    static std::vector<engine::Ref<engine::SceneObject>> Templates();
    static engine::Pose Standing();  ///< As it stood in the street, from its foot.

private:
    void ComeFrom(const engine::SceneObject& whole) override;
};

}  // namespace content
