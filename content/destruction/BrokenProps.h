#pragma once
#include "content/props/Furniture.h"
#include "content/props/Props.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <variant>

namespace content {

/// What stands in the streets and breaks.
using StreetThing = std::variant<StaticRendererType, Furniture>;

/// What comes in the place of a thing that breaks: its own pieces. Some things burst, tall ones topple, and each has a
/// sound and something that flies, spurts or glows.
class BrokenProp : public engine::Component {
public:
    StreetThing Kind;
    int Way = 0;  ///< To which side it falls.

    /// Lets a thing's collider break. All its kind breaks like it.
    static void MakeBreakable(engine::SceneObject& collider, StreetThing kind);
    /// Several, which fall to different sides. The first call begins to work out all kinds beside the game.
    static std::vector<engine::Ref<engine::SceneObject>> TemplatesOf(StreetThing kind);

private:
    void OnCreated() override;
    void OnStarted() override;
    void ShowEffect(engine::Vec3 at);
    engine::Routine HitGround();
    engine::Routine Hiss(float seconds);
    engine::Routine FallWithRoof();
    engine::Routine TakeStackAlong();
};

}  // namespace content
