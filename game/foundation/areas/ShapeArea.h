#pragma once
#include "game/foundation/areas/ShapeAreaBase.h"

#include <span>

namespace game {

/// A region in which something happens: quests begin, planes fly, rules change.
class ShapeArea : public ShapeAreaBase {
public:
    float falloffDistance = 0;               ///< Metres over which its weight rises from the outline inward.
    bool limitByHeight = false;              ///< Only what is about as high as the outline lies inside:
    float heightAbove = 5, heightBelow = 5;  ///< metres.

    float FalloffDistance() const override { return falloffDistance; }
    bool IsInsideLocal(Vec3 localPoint) const override;

    bool CheckIsInside(Vec3 worldPoint) const { return IsInside(worldPoint); }
    bool CheckIsInside(const Ref<Transform>& transform) const { return transform && IsInside(transform->Position()); }

    /// Fills the list from its front; how many places it found.
    int GetRandomPositions(std::span<Vec3> results, int maxAttemptsPerPoint = 30) const;
};

}  // namespace game
