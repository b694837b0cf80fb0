/*
 * Draws one of several prizes for a board and lets a light run to it. Draw uses a waiting draw or
 * asks for a film, whose end calls GrantAdDraw; both lead to Begin, which picks the prize before
 * the light moves. Hop shows the way, Take pays and uses up the draw, TellOf opens the box. From
 * Begin to Take _prize is 0 or more, and IsDrawing asks for that. Counters and marks lie in the
 * preferences under the board key.
 */
#include "game/rewards/LucyDraw.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "game/hero/suits/SuitData.h"
#include "game/pause/CreditsText.h"
#include "game/rewards/CalendarDay.h"
#include "game/rewards/RewardBox.h"
#include "game/rewards/RewardedAdProvider.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// Shares of the way from which on the light takes its time.
constexpr float Slows = 0.5f, Hesitates = 0.85f;

std::string PityKey(const std::string& board) { return Concat("LuckyDraw_Pity_", board); }
std::string ColdKey(const std::string& board) { return Concat("LuckyDraw_Cold_", board); }
/// A film was seen for it, and the light hasn't come to rest.
std::string PaidKey(const std::string& board) { return Concat("LuckyDraw_Paid_", board); }

}  // namespace

bool LucyDraw::RewardInstance::IsOwned() const { return !IsCredits && Suit && Suit->isUnlocked(); }

// ---- what he may do ----

std::string LucyDraw::LastClaimKeyFor(const std::string& boardKey) { return Concat("LuckyDraw_LastFree_", boardKey); }
// Take sets this key with a free draw; looking at the board through RefreshBoard doesn't.
bool LucyDraw::BoardSeen(const std::string& boardKey) { return Preferences::Has(LastClaimKeyFor(boardKey)); }

bool LucyDraw::HasFreeDrawFor(const std::string& boardKey) {
    if (boardKey.empty()) return false;
    const std::optional<int> last = CalendarDay::Stored(LastClaimKeyFor(boardKey));
    // With the clock set back, the stored day lies ahead and no free draw opens.
    return !last || CalendarDay::Today() > *last;
}

void LucyDraw::RefreshBoard() {
    _hasFreeDraw = (FreeDaily && HasFreeDrawFor(BoardKey)) || Preferences::Int(PaidKey(BoardKey)) > 0;
}

bool LucyDraw::CanDraw() const { return !IsDrawing() && (HasFreeDraw() || RewardedAdProvider::IsReady()); }

void LucyDraw::Draw() {
    if (IsDrawing() || Rewards.empty()) return;
    RefreshBoard();
    // A draw that was paid for earlier goes first and leaves today's free one untouched.
    if (HasFreeDraw()) return Begin(Preferences::Int(PaidKey(BoardKey)) == 0);
    if (!RewardedAdProvider::ShowRewarded(BoardKey, {this, &LucyDraw::GrantAdDraw}))
        Log::Info("no film for another draw at ", BoardKey);
}

void LucyDraw::GrantAdDraw() {
    // Written before the light starts, so a game closed on the way still owes him the draw.
    Preferences::Set(PaidKey(BoardKey), 1);
    Preferences::Flush();
    if (!IsDrawing() && !Rewards.empty()) Begin(false);
}

// ---- what he gets ----

float LucyDraw::ChanceOf(int reward) const {
    const RewardInstance& asked = Rewards[size_t(reward)];
    int all = 0, these = 0;
    for (const RewardInstance& other : Rewards) {
        const int weight = std::max(other.Weight, 0);
        all += weight;
        // All suits count as one kind, credits by their amount: weights of 100 and 50 for 100
        // credits and of 50 for 500 credits give the former 150 / 200 = 0.75.
        if (other.IsCredits == asked.IsCredits && (!asked.IsCredits || other.Credits == asked.Credits)) these += weight;
    }
    return all ? float(these) / float(all) : 0;
}

/// Counts the draws without a suit.
bool LucyDraw::IsForced() {
    if (GrandPrizePity < 1 || GrandPrizeClaimed()) return false;
    const int without = Preferences::Int(PityKey(BoardKey));
    // With a limit of 50, fifty draws without a suit bring the count to 50 and the next one is
    // forced. Asking also counts, so this may run only once for each draw.
    const bool isForced = without >= GrandPrizePity;
    Preferences::Set(PityKey(BoardKey), isForced ? 0 : without + 1);
    return isForced;
}

int LucyDraw::ChooseByWeight() const {
    int total = 0;
    for (const RewardInstance& reward : Rewards) total += std::max(reward.Weight, 0);
    const int count = int(Rewards.size());
    if (total < 1) return Random::Range(0, count);
    // Weights of 100, 50 and 50 and a drawn 120: taking off 100 leaves 20, which is below 50, so
    // place 1 wins. Weights below 0 count as 0.
    int drawn = Random::Range(0, total), prize = 0;
    while (prize < count - 1 && drawn >= std::max(Rewards[size_t(prize)].Weight, 0))
        drawn -= std::max(Rewards[size_t(prize++)].Weight, 0);
    return prize;
}

int LucyDraw::ChoosePrize() {
    // Asked first, so that the cold draws below count towards it, too.
    if (IsForced()) return 0;
    const int draws = Preferences::Int(ColdKey(BoardKey));
    // A cold draw picks evenly among all places but 0, whatever their weights. With a single
    // reward nothing would be left to pick from.
    if (Rewards.size() < 2 || draws >= GrandPrizeColdDraws) return ChooseByWeight();
    Preferences::Set(ColdKey(BoardKey), draws + 1);
    return Random::Range(1, int(Rewards.size()));
}

Prize LucyDraw::Take() {
    // Needs a draw that is under way, as _prize serves as an index; setting it back ends
    // IsDrawing.
    const RewardInstance& reward = Rewards[size_t(std::exchange(_prize, -1))];
    const Prize prize =
        reward.IsCredits ? Prize::GiveCredits(reward.Credits) : Prize::GiveSuit(reward.Suit, reward.DuplicateCredits);
    // Only a newly unlocked suit sets the count back; one that he had already arrives as credits.
    if (prize.Suit) Preferences::Set(PityKey(BoardKey), 0);
    if (!_usesFreeDraw)
        Preferences::Delete(PaidKey(BoardKey));
    else if (FreeDaily)
        CalendarDay::Store(LastClaimKeyFor(BoardKey), CalendarDay::Today());
    Preferences::Flush();
    RefreshBoard();
    return prize;
}

// ---- how it looks ----

void LucyDraw::Begin(bool usesFreeDraw) {
    if (_popup) _popup->Close();
    _usesFreeDraw = usesFreeDraw;
    _prize = ChoosePrize();
    StartRoutine(Hop());
}

Routine LucyDraw::Hop() {
    const int hops = Random::Range(std::min(MinHops, MaxHops), std::max(MinHops, MaxHops) + 1);
    // Take sets _prize back to -1, but OnWon still needs the place afterwards.
    const int count = int(Rewards.size()), prize = _prize;
    int lit = 0;
    for (int hop = 0; hop < hops; ++hop) {
        if (count > 1) lit = (lit + Random::Range(1, count)) % count;  // any but the one before
        OnHop(lit, float(hop) / float(hops));
        // Of 28 hops at 0.1 s, 0 to 14 take that long, 15 to 24 twice and 25 to 27 four times as
        // long: 4.7 s in all.
        const bool slows = float(hop) > std::nearbyint(float(hops) * Slows);
        const bool hesitates = float(hop) > std::nearbyint(float(hops) * Hesitates);
        co_await Seconds(HopInterval * (hesitates ? 4.f : slows ? 2.f : 1.f));
    }
    // The hops were random, so this is where the light gets to the prize.
    OnLanded(prize);
    co_await Seconds(LandingHold);
    const Prize won = Take();
    if (OnWon) co_await Ended(OnWon(prize, won));
    TellOf(won);
    OnDrawFinished();
}

void LucyDraw::TellOf(const Prize& prize) {
    _popup = prize.Suit ? RewardBox::ShowCopy(SuitPopup, SuitWonSentence, prize.Name, {}, prize.Icon)
                        : RewardBox::ShowCopy(RewardPopup, CreditsWonSentence, CreditsSentence,
                                              WithThousands(prize.Credits), prize.Icon);
    const auto putOut = [this] {
        // Asked when the box closes, as another draw may have begun by then.
        if (!IsDrawing()) OnPopupClosed();  // else the next light is on its way
    };
    if (_popup)
        _popup->OnClose.Add(this, putOut);
    else
        putOut();
}

void LucyDraw::OnDisabled() {
    // Pays without OnWon and without a box.
    if (IsDrawing()) Take();
}

}  // namespace game
