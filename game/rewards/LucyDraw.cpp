#include "game/rewards/LucyDraw.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "game/hero/suits/SuitData.h"
#include "game/session/progress/ProgressStore.h"

#include <cmath>

namespace game {

// Shares of the way from which on the light takes its time.
constexpr float Slows = 0.5f, Hesitates = 0.85f;

float LucyDraw::ChanceOf(int credits) const {
    int all = 0, these = 0;
    for (const RewardInstance& reward : Rewards) {
        all += reward.Weight;
        if (reward.Credits == credits) these += reward.Weight;
    }
    return all ? float(these) / float(all) : 0;
}

int LucyDraw::ChoosePrize() {
    if (_draws++ < GrandPrizeColdDraws) return Random::Range(1, int(Rewards.size()));
    int total = 0;
    for (const RewardInstance& reward : Rewards) total += reward.Weight;
    int drawn = Random::Range(0, total), prize = 0;
    while (drawn >= Rewards[size_t(prize)].Weight) drawn -= Rewards[size_t(prize++)].Weight;
    return prize;
}

void LucyDraw::Draw() {
    if (!IsDrawing()) StartRoutine(_draw, Hop());
}

Routine LucyDraw::Hop() {
    const int prize = ChoosePrize(), hops = Random::Range(MinHops, MaxHops + 1), count = int(Rewards.size());
    int lit = 0;
    for (int hop = 0; hop < hops; ++hop) {
        lit = (lit + Random::Range(1, count)) % count;  // any but the one before
        OnHop(lit, float(hop) / float(hops));
        const bool slows = float(hop) > std::nearbyint(float(hops) * Slows);
        const bool hesitates = float(hop) > std::nearbyint(float(hops) * Hesitates);
        co_await Seconds(HopInterval * (hesitates ? 4.f : slows ? 2.f : 1.f));
    }
    OnLanded(prize);
    co_await Seconds(LandingHold);
    HasFreeDraw = false;
    const RewardInstance& won = Rewards[size_t(prize)];
    if (won.Suit && !won.Suit->isUnlocked())
        won.Suit->Unlock();
    else
        ProgressStore::AddCredits(won.Credits ? won.Credits : won.DuplicateCredits);
    OnWon(prize);
}

}  // namespace game
