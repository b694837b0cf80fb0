/*
 * Keeps a list of stones and measures at intervals how deep the hero stands in them. CheckLoop
 * starts with the component and calls CheckStones, which rebuilds the public results from nothing
 * and hands the greatest depth to the hero's state. The pulse of the shared material runs apart
 * from this, in UpdateMe.
 */
#include "game/hero/nullite/NulliteManager.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>

namespace game {

void NulliteManager::OnCreated() {
    if (IsSurplus()) Destroy(Object());
}

void NulliteManager::OnStarted() {
    if (const Ref<VyrnController> hero = GameManager::Instance()->VyrnController) _heroTransform = hero->Object();
    _heroState = VyrnState::Instance();
    StartRoutine(CheckLoop());
}

void NulliteManager::UnregisterStone(Ref<NulliteStone> stone) {
    const auto found = std::ranges::find(_allStones, stone);
    if (found != _allStones.end()) _allStones.erase(found);
}

Routine NulliteManager::CheckLoop() {
    const double pause = double(checkInterval);
    for (;;) {
        if (_heroTransform) CheckStones();
        co_await Seconds(pause);
    }
}

/// The deepest one counts.
void NulliteManager::CheckStones() {
    isPlayerInAnyStone = false;
    currentStones.clear();
    DeepestStone = nullptr;
    float influence = 0;
    const Vec3 here = _heroTransform->Position();
    for (const Ref<NulliteStone>& stone : _allStones) {
        if (!stone) continue;
        const float away = SquaredDistance(here, stone->CachedPosition());
        if (away > stone->SqrRadius()) continue;
        currentStones.push_back(stone);
        isPlayerInAnyStone = true;
        // Depth is 1 at the centre and 0 at the rim: with radius 5 and the hero 3 metres away, 1 -
        // sqrt(9 / 25) = 0.4. A radius of 0 would divide by zero, so it counts as full depth.
        const float depth = stone->SqrRadius() > 0 ? 1 - std::sqrt(away / stone->SqrRadius()) : 1;
        if (depth < influence) continue;
        influence = depth;
        DeepestStone = stone;
    }
    _heroState->NulliteStateInfluence = Clamp01(influence);
}

void NulliteManager::UpdateMe() {
    if (!NulliteMaterial) return;
    const double phase = Time::Now() * double(nightAlphaPingPongSpeed);
    // A triangle wave: 1 at phase 0, 1.5 at phase 0.5, and back to 1.
    NulliteMaterial->Set(ShaderIds::_NightAlpha, 1.5f - std::abs(float(phase - std::floor(phase)) - 0.5f));
}

}  // namespace game
