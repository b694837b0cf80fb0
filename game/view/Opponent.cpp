/*
 * Goes through the roster of enabled opponents and keeps the closest one whose own Distance
 * reaches the hero; of two equally near, the first stays.
 */
#include "game/view/Opponent.h"

namespace game {

Ref<Opponent> Opponent::Nearest(Vec3 hero) {
    Ref<Opponent> nearest;
    float least = 0;
    All.ForEach("being looked for", [&](Opponent& one) {
        const float away = engine::Distance(one.Object()->Position(), hero);
        if (away > one.Distance || (nearest && away >= least)) return;
        nearest = &one;
        least = away;
    });
    return nearest;
}

}  // namespace game
