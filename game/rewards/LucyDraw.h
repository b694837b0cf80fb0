#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <vector>

namespace game {

class SuitData;

/// One prize out of several. A light hops from one to the next, slows down and stays.
class LucyDraw : public Component, public OnlyOne<LucyDraw> {
public:
    struct RewardInstance {
        int Credits = 100;  ///< 0: a suit.
        std::shared_ptr<SuitData> Suit;
        int DuplicateCredits = 500;  ///< Instead of a suit that he has already.
        int Weight = 100;            ///< Its share of all.
    };
    std::vector<RewardInstance> Rewards;  ///< The first one is the grand prize.
    int GrandPrizeColdDraws = 3;          ///< So many cannot give it at first.
    int MinHops = 25, MaxHops = 30;
    float HopInterval = 0.1f, LandingHold = 0.35f;  ///< Seconds of game time.

    bool HasFreeDraw = true;

    bool IsDrawing() const { return bool(_draw); }
    float ChanceOf(int credits) const;  ///< 0..1, of all prizes that are worth so much.
    void Draw();

    Event<int, float> OnHop;     ///< What is lit now, and how much of the way is done.
    Event<int> OnLanded, OnWon;  ///< The light stays; a moment later it is his.

private:
    int ChoosePrize();
    Routine Hop();

    int _draws = 0;
    RoutineHandle _draw;
};

}  // namespace game
