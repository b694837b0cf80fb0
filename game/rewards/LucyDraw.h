#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/rewards/Prize.h"

#include <string>
#include <vector>

namespace game {

class RewardBox;

/// One prize out of several. A light hops from one to the next, slows down and stays. Once a day that is free; further
/// draws cost a short film. What the light has begun is never lost: who switches it off gets the prize at once, and a
/// draw that was paid for waits until the next start.
class LucyDraw : public Component, public OnlyOne<LucyDraw> {
public:
    struct RewardInstance {
        bool IsCredits = true;
        int Credits = 100;
        std::shared_ptr<SuitData> Suit;
        int DuplicateCredits = 500;  ///< Instead of a suit that he has already.
        int Weight = 100;            ///< Its share of all.

        bool IsOwned() const;
    };
    static constexpr const char* DefaultBoardKey = "Street";
    std::string BoardKey = DefaultBoardKey;  ///< Under it his draws are remembered; also the place of its films.
    std::vector<RewardInstance> Rewards;     ///< The first one is the grand prize.
    bool FreeDaily = true;
    int GrandPrizeColdDraws = 3;  ///< So many cannot give it at first.
    int GrandPrizePity = 50;      ///< After so many without a suit it comes for sure; 0: never.
    int MinHops = 25, MaxHops = 30;
    float HopInterval = 0.1f, LandingHold = 0.35f;  ///< Seconds of game time.
    Ref<SceneObject> RewardPopup, SuitPopup;        ///< A hidden `RewardBox` for credits, and one for suits.
    std::shared_ptr<Sentence> CreditsWonSentence, CreditsSentence, SuitWonSentence;

    void RefreshBoard();  ///< Looks at the calendar.
    bool HasFreeDraw() const { return _hasFreeDraw; }
    bool CanDraw() const;  ///< Free, or for a film.
    bool IsDrawing() const { return _prize >= 0; }
    bool GrandPrizeClaimed() const { return !Rewards.empty() && Rewards.front().IsOwned(); }
    float ChanceOf(int reward) const;  ///< 0..1, of all that are worth the same.

    void Draw();
    void GrantAdDraw();  ///< He has seen the film.

    Event<int, float> OnHop;  ///< What is lit now, and how much of the way is done.
    Event<int> OnLanded;      ///< The light stays; a moment later it is his.
    /// It is his. What this starts is over before a box tells what it is.
    Delegate<RoutineHandle(int, Prize)> OnWon;
    Event<> OnDrawFinished;
    Event<> OnPopupClosed;  ///< The light may go out.

    static bool HasFreeDrawFor(const std::string& boardKey);
    static bool BoardSeen(const std::string& boardKey);
    static std::string LastClaimKeyFor(const std::string& boardKey);

private:
    void OnStarted() override { RefreshBoard(); }
    void OnEnabled() override { RefreshBoard(); }
    void OnDisabled() override;

    int ChoosePrize();
    bool IsForced();
    int ChooseByWeight() const;
    void Begin(bool usesFreeDraw);
    Routine Hop();
    Prize Take();
    void TellOf(const Prize& prize);

    int _prize = -1;  // the one that the light will stay at
    bool _hasFreeDraw = false, _usesFreeDraw = false;
    Ref<RewardBox> _popup;
};

}  // namespace game
