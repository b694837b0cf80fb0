/*
 * Sets a canvas group's alpha, alone or with its two switches for input; `LerpTo` leaves the
 * switches as they are, so a group faded out by it goes on blocking pointers if it did before.
 */
#pragma once
#include "engine/ui/Canvas.h"
#include "game/Game.h"

namespace game {

namespace CanvasGroupExtensions {

inline void SetAlphaX(CanvasGroup& group, float alpha, bool interactable, bool blocksRaycasts) {
    group.Alpha = alpha;
    group.Interactable = interactable;
    group.BlocksPointers = blocksRaycasts;
}
inline void SetVisibleX(CanvasGroup& group, bool visible) { SetAlphaX(group, visible ? 1 : 0, visible, visible); }
inline void LerpTo(CanvasGroup& group, float target, float t) {
    group.Alpha = LerpUnclamped(group.Alpha, target, Clamp01(t));
}

}  // namespace CanvasGroupExtensions

using namespace CanvasGroupExtensions;

}  // namespace game
