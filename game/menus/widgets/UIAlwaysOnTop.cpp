/*
 * Puts the element last among its siblings and gives it a canvas with a sorting order of its own,
 * again each time it is enabled.
 */
#include "game/menus/widgets/UIAlwaysOnTop.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

#include <limits>

namespace game {

void UIAlwaysOnTop::Apply() {
    if (MoveToLastSibling) Object()->SetSiblingIndex(std::numeric_limits<int>::max());
    const Ref<Canvas> canvas = Object()->GetOrAdd<Canvas>();
    canvas->HasOwnOrder = true;
    canvas->Order = SortingOrder;
    if (!KeepRaycastable) Object()->GetOrAdd<CanvasGroup>()->BlocksPointers = false;
}

}  // namespace game
