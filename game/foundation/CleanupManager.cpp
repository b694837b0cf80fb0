/*
 * Keeps a list of objects with a time limit and a greatest distance, and goes round it a few
 * entries a frame. Those that are due leave the list and are handed to their callback or, without
 * one, destroyed. Nothing is checked until there is a main camera.
 */
#include "game/foundation/CleanupManager.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/foundation/tables/GameConstants.h"

namespace game {

Ref<CleanupManager> CleanupManager::Instance() { return KeptAcrossScenes<CleanupManager>("Cleanup"); }

void CleanupManager::RegisterTarget(Ref<SceneObject> obj, float distance, float maxLifetime,
                                    Delegate<void()> onCleanup) {
    _targets.push_back({obj, distance * distance, std::move(onCleanup), Time::Now() + maxLifetime});
}

void CleanupManager::UpdateMe() {
    if (_targets.empty()) return;
    if (!_camera) {
        _camera = Camera::Main();
        return;
    }
    // Only entries that stay use up the limit, so several due ones in a row all go in one frame.
    for (int kept = 0; kept < maxChecksPerFrame && !_targets.empty();) {
        if (_cursor >= _targets.size()) _cursor = 0;
        CleanupTarget& target = _targets[_cursor];
        if (target.gameObject && !IsDue(target)) {
            ++_cursor;
            ++kept;
            continue;
        }
        const CleanupTarget due = std::move(target);  // its call may register others
        // The cursor stays, as the next entry has slid into this place.
        _targets.erase(_targets.begin() + long(_cursor));
        // An object already gone is dropped without its callback.
        if (due.gameObject) CleanUp(due);
    }
}

/// Also notes since when it has been out of sight.
bool CleanupManager::IsDue(CleanupTarget& target) const {
    // With 200 entries and 10 checks a frame each is seen about every 20 frames, so the time
    // behind the camera counts from the first check that finds it there.
    const Vec3 way = target.gameObject->Position() - _camera->Object()->Position();
    const bool isBehind = glm::dot(_camera->Object()->Forward(), Normalised(way)) < 0;
    const double now = Time::Now();
    if (!isBehind)
        target.offscreenStartTime = -1;
    else if (target.offscreenStartTime < 0)
        target.offscreenStartTime = now;
    return now >= target.expirationTime || SquaredLength(way) > target.sqrMaxDistance ||
           (isBehind && now - target.offscreenStartTime >= GameConstants::AUTO_DESTROY_OFFSCREEN_TIME);
}

void CleanupManager::CleanUp(const CleanupTarget& target) {
    if (target.onCleanup)
        target.onCleanup();
    else
        Destroy(target.gameObject);
}

}  // namespace game
