/*
 * Shows the player's credits less what is still on its way. Expect holds a sum back, Fly shares it
 * out among coins, and each coin that arrives releases its part, so the number climbs with them.
 * Expect has to come before the next frame shows the new credits, and Fly should get the same sum,
 * or _owed doesn't return to 0.
 */
#include "content/scenes/menu/gifts/Purse.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/pause/CreditsText.h"
#include "game/session/progress/ProgressStore.h"

namespace content {

using namespace engine;

constexpr int MostCoins = 12;
constexpr float FlightTime = 0.72f, Apart = 0.05f, JumpTime = 0.16f;  // seconds

Ref<Purse> Purse::Put(const Panel& screen) {
    const Panel coins = screen.Group("Coins", {});
    const Panel row = screen.Row("Credits", {TR, 64, 50, Fit, 60}, {.Padding = {26, 30}, .Spacing = 14});
    row.Add<Plate>()->Color = Glass;
    const Ref<Purse> purse = coins.Add<Purse>();
    purse->_sign = row.Icon("Coin", {C, 0, 0, 38, 38}, "credit", Gold)->Object()->Get<RectTransform>();
    purse->_amount = row.Text("Amount", {C, 0, 0, Fit, 44}, "", type::Label);
    // Twice as many as one flight needs, so a second can start while the first is in the air.
    for (int i = 0; i < 2 * MostCoins; ++i) {
        const Ref<Image> coin = coins.Icon("Coin", {BL, 0, 0, 44, 44}, "credit", Gold);
        coin->Object()->SetActive(false);
        coin->Object()->Get<RectTransform>()->SetPivot(Vec2(0.5f));
        purse->_coins.push_back({.Shown = coin->Object()->Get<RectTransform>()});
    }
    return purse;
}

void Purse::Fly(int credits, Vec2 from) {
    // One coin for 30 credits, within limits: 90 credits send 4 coins, 600 send 12.
    const int count = std::clamp(credits / 30, 4, MostCoins);
    const Ref<RectTransform> area = Object()->Get<RectTransform>();
    const Vec2 start = area->FromScreen(from) - area->Area().Min;
    int left = credits, sent = 0;
    for (Coin& coin : _coins) {
        // A coin with a worth is still flying and is left alone.
        if (coin.Worth || sent == count) continue;
        const float turn = Radians(Random::Range(-70.f, 70.f));
        coin.From = start;
        // Within 70 degrees of straight up.
        coin.Aside = Vec2(std::sin(turn), std::cos(turn)) * Random::Range(220.f, 460.f);
        // The third coin starts at -0.1 s and so leaves 0.1 s after the first.
        coin.Time = -Apart * float(sent);
        // Dividing what is left by the coins left loses nothing to rounding: 130 credits on 4
        // coins make 32, 32, 33 and 33.
        coin.Worth = left / (count - sent);
        left -= coin.Worth;
        ++sent;
    }
}

void Purse::Arrive(Coin& coin) {
    _owed -= std::exchange(coin.Worth, 0);
    coin.Shown->Object()->SetActive(false);
    _jump = 1;
    // Each coin sounds a semitone higher than the last, up to an octave. Show starts the scale
    // again when nothing is owed.
    const float pitch = std::exp2(float(std::min(_arrived++, 12)) / 12);
    game::AudioPlayer::PlayAudio("Interface", "Gift", 2, 0.5f, pitch);
}

void Purse::Show() {
    const int credits = game::ProgressStore::Credits() - _owed;
    // _shown starts at -1, so the first amount is written even if it is 0.
    if (std::exchange(_shown, credits) != credits) _amount->Set(game::WithThousands(credits));
    if (!_owed) _arrived = 0;
    _jump = std::max(0.f, _jump - Time::UnscaledDelta() / JumpTime);
    _sign->Object()->SetLocalScale(1 + 0.35f * _jump);
}

void Purse::OnLateFrame() {
    const Ref<RectTransform> area = Object()->Get<RectTransform>();
    // Counted from the lower left corner, where the coins are anchored, and anew on each frame, as
    // the sign may move when the amount grows.
    const Vec2 goal = area->FromScreen(_sign->ScreenArea().Center()) - area->Area().Min;
    for (Coin& coin : _coins) {
        if (!coin.Worth) continue;
        coin.Time += Time::UnscaledDelta();
        if (coin.Time >= FlightTime) {
            Arrive(coin);
            continue;
        }
        if (coin.Time < 0) continue;
        coin.Shown->Object()->SetActive(true);
        // Up and out of the box, a moment of rest, and then all of them know where to go.
        const float t = coin.Time / FlightTime, out = 1 - (1 - t) * (1 - t) * (1 - t), home = t * t * t * t;
        coin.Shown->SetAnchoredPosition(Lerp(coin.From + coin.Aside * out, goal, home));
        // The cosine narrows and flips the coin as if it spun; Aside.x gives each its own phase.
        coin.Shown->Object()->SetLocalScale({std::cos(coin.Time * 14 + coin.Aside.x), 1, 1});
    }
    Show();
}

void Purse::OnDisabled() {
    // Coins under way are dropped with what they owed, so the next amount shown is the full one.
    for (Coin& coin : _coins) {
        coin.Worth = 0;
        coin.Shown->Object()->SetActive(false);
    }
    _owed = 0;
}

}  // namespace content
