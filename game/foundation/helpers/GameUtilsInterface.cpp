/*
 * Forces interface layout at once and runs two animations over frames, a fade and a scaling. The
 * fade counts unscaled time and the scaling game time, and both write the exact target at the end.
 */
#include "game/foundation/helpers/GameUtils.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"

namespace game::GameUtils {

void ForceUpdateUILayout(const Ref<RectTransform>& rect) {
    if (rect) rect->Rebuild();
}

void RefreshAllLayouts(const Ref<RectTransform>& root) {
    // `root` only decides whether this runs; the update isn't limited to it.
    if (root && root->Object()->IsActive()) Canvas::UpdateAll();
}

Routine CanvasFaderCoroutine(Ref<CanvasGroup> group, bool fade, float speed) {
    if (!group) co_return;
    const float start = group->Alpha, target = fade ? 0 : 1;
    group->Interactable = group->BlocksPointers = !fade;
    // Ends by the alpha, so a group already at its target doesn't wait a frame. `speed` must be
    // above 0 for the others to arrive.
    for (float progress = 0; !Approximately(group->Alpha, target);) {
        progress += Time::UnscaledDelta() * speed;
        group->Alpha = Lerp(start, target, progress);
        co_await NextFrame();
    }
    group->Alpha = target;
}

Routine ScaleTo(Ref<Transform> transform, Vec3 targetScale, float duration) {
    const Vec3 start = transform->LocalScale();
    for (float progress = 0; progress < 1;) {
        progress += Time::Delta() / duration;
        transform->SetLocalScale(Lerp(start, targetScale, progress));
        co_await NextFrame();
    }
    transform->SetLocalScale(targetScale);
}

}  // namespace game::GameUtils
