#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/foundation/tables/StaticRendererType.h"

namespace game {

/// What can be broken and is no building. It stands for its own object, or for all props of one kind.
class PropDestruction : public Component {
public:
    StaticRendererType staticEntityType{};  ///< The kind that it stands for.

    /// Hits the prop that stands there. Negative damage breaks it at once. False when nothing happened.
    bool DamageStaticRenderer(Vec3 position, Quat rotation, float damage) { return false; }
    void DestroyProp(Vec3 from, bool useCooldown) {}
    void DestroyPropInstant(Vec3 from) {}
    void TouchDamage(Vec3 from) {}      ///< Only what breaks at a touch.
    static void ClearStaticHealth() {}  ///< All damage is forgotten.
};

}  // namespace game
