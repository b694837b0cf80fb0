/*
 * Polls twice a second whether the hero is in a sphere or box and raises an event when that
 * changes. During a pursuit his entry can be held back, with a message repeated while he waits.
 */
#include "game/hero/movement/VyrnInsideCheck.h"

#include "engine/core/Time.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/session/GameManager.h"

namespace game {

static constexpr float Interval = 0.5f;  // seconds between two looks
static constexpr double Again = 8;       // seconds until somebody who waits in vain is told once more

void VyrnInsideCheck::FindHero() {
    const Ref<GameManager> game = GameManager::Instance();
    if (game && game->VyrnController) _hero = game->VyrnController->Object();
}

void VyrnInsideCheck::UpdateMe() {
    _checkTimer += Time::Delta();
    if (_checkTimer < Interval) return;
    // Keeps the remainder, so that late frames don't stretch the rhythm.
    _checkTimer -= Interval;
    Check();
}

bool VyrnInsideCheck::Holds(Vec3 point) const {
    // Radius.y is the squared radius, which saves the root.
    if (!BoxShape) return SquaredDistance(Object()->Position(), point) <= Radius.y;
    return glm::all(glm::lessThanEqual(glm::abs(Object()->ToLocal(point)), BoxSize / 2.f));
}

void VyrnInsideCheck::Check() {
    if (!_hero) FindHero();
    if (!_hero) return;
    const bool inside = Holds(_hero->Position());
    const bool isKeptOut = inside && !IsInside && PursuitPrevention && VyrnState::InPursuit();
    if (!isKeptOut) _tellsAt = 0;
    if (isKeptOut && Time::Now() >= _tellsAt) {
        _tellsAt = Time::Now() + Again;
        CelebrationBox::EscapePursuitToProceed(false);
    }
    // While he is kept out the exchange doesn't run: IsInside stays false, and the next look tries
    // again.
    if (isKeptOut || std::exchange(IsInside, inside) == inside) return;
    OnInsideStateChanged(inside);
}

}  // namespace game
